namespace Velmora.Game;

/// <summary>Lets the animator beside it begin a moment after whatever covered its page has closed.</summary>
public sealed class MovesInSight : Component
{
    const float moment = 0.3f;
    float waits;

    protected override void OnFrame()
    {
        if (Node.Get<Animator>() is not { Current.Time: < 1 } moves) return;
        var covered = Node.Above<UIBasePage>() is { IsOnTop: false };
        // The frame in which a page closes may take longer than the whole movement.
        waits = covered ? moment : waits - Math.Min(Clock.RealDelta, moment / 6);
        if (waits > 0) moves.Play(0);
        moves.Speed = waits > 0 ? 0 : 1;
    }
}
