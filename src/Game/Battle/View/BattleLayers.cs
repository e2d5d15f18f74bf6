namespace Velmora.Game;

/// <summary>The layers by which cameras tell apart what a battle shows.</summary>
static class BattleLayers
{
    public const string Fighters = "Fighter", Usual = "FX", Back = "BackScreenEffect", Hidden = "Disable", InPage = "BattleShow";

    /// <summary>Where new effects are drawn.</summary>
    public static string Effects { get; set; } = Usual;

    static BattleLayers()
    {
        var free = 20;
        foreach (var name in (string[])[Fighters, Usual, Back, Hidden, InPage]) if (Layers.Number(name) < 0) Layers.Name(free++, name);
    }
}
