namespace Velmora.Game;

/// <summary>Lets the button beside it end the game, without a question.</summary>
public sealed class ExampleScene : Component
{
    protected override void OnStart() => Node.Get<Button>()?.Clicked.Add(quit);
    public void quit() => World.Quit();
}
