namespace Velmora.Game;

/// <summary>Lets the list of rewards beside it swing only when it holds more than can be seen.</summary>
public sealed class UIReward : Component
{
    public int MoveChildCount { get; set; } = 3;
    protected override void OnFrame()
    {
        if (Node.Get<ScrollArea>() is { } area)
            area.Elastic = Node.Children is [var list, ..] && list.Children.Count(child => child.Active) > MoveChildCount;
    }
}
