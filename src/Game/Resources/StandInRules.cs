namespace Velmora.Game;

/// <summary>What stands in for models, effects and sounds that nobody has made yet, while the game is being developed.</summary>
public static class StandInRules
{
    static readonly string[] states =
    [
        "Idle", "Showidle", "Run", "Sprint", "Jump", "Victory", "Vertigo", "Attack1", "Attack2", "Attack3", "Attack4", "Attack5",
        "Attack6", "BeHit1", "SBeHit1", "Down", "DownIdle", "BeHitDown", "Die", "Resurrection",
    ];

    public static void Use()
    {
        StandIns.Add("monster/", name => new Template(StandIns.Figure(name, states)));
        StandIns.Add("fight-effect", name => new Template(Effects.StandIn(name)));
        // Pages are measured in canvas units.
        StandIns.Add("effect-ui", name => new Template(Effects.StandIn(name, 100)));
        StandIns.Add("res/", _ => StandIns.Tone());
    }
}
