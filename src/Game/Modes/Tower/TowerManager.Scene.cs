using System.Numerics;

namespace Velmora.Game;

// What a landing looks like while somebody fights there. A script says how the pieces are called and where they stand.
partial class TowerManager
{
    const string layout = "TowerClimbing/TowerPosition";

    readonly Dictionary<string, Node> pieces = [];
    Dictionary<string, string> names = [];
    Dictionary<string, Vector3> places = [];
    Scene? wick;

    /// <summary>The scene with the pieces is there.</summary>
    internal void InitScene(Scene scene)
    {
        wick = scene;
        if (GameMgr.Instance.LuaMgr is not { } lua) return;
        names = lua.Stated<Dictionary<string, string>>(layout, "LuaTowerName_1") ?? [];
        places = lua.Stated<Dictionary<string, Vector3>>(layout, "LuaTowerPos_1") ?? [];
        SetCurrentTowerInfo();
        AlignScene((Current?.Level ?? 0) - 1);
    }

    /// <summary>Finds the pieces by their names.</summary>
    public void SetCurrentTowerInfo()
    {
        pieces.Clear();
        foreach (var (piece, name) in names)
            if (wick?.Roots.FirstOrDefault(root => root.Name == name) is { } node) pieces[piece] = node;
            else Journal.Warn($"The scene {wick?.Name} has no {name}");
    }

    public void HideScene() { foreach (var piece in pieces.Values) piece.IfAlive()?.Active = false; }

    /// <summary>Goes to a landing and shows it.</summary>
    /// <param name="alignLevel">From 0 on; below 0 the highest that was reached.</param>
    public void AlignScene(int alignLevel)
    {
        if (Landings.ElementAtOrDefault(alignLevel < 0 ? Reached - 1 : alignLevel) is not { } landing) return;
        CurrentTowerData.Current = landing;
        if (places.TryGetValue("TowerTriggers", out var people)) World.Current.Scenes.FindActive("Triggers")?.LocalPosition = people;
        HideScene();
        var (floor, behind) = landing.Level == Steps.Landings ? ("Top", "BgTop")
            : (landing.Level % 3) switch { 1 => ("Normal", "Bg1"), 2 => ("Normal", "Bg2"), _ => ("Broken", "Bg3") };
        foreach (var piece in new[] { floor, behind })
            if (pieces.GetValueOrDefault(piece).IfAlive() is { } node)
                (node.Active, node.LocalPosition) = (true, Place("TowerSelf") + Place(piece));
    }

    Vector3 Place(string piece) => places.GetValueOrDefault(piece);

    // Scripts mend a bridge before the player's eyes: it is broken at the start of its motions, and whole at their end.
    public void PlayRepair(Node go)
    {
        if (Mended(go) is not { } player) return;
        player.Enabled = false;
        player.Enabled = true;
        player.Play();
    }
    public void SampleReset(Node go) => Sample(go, _ => 0);
    public void SampleRepaired(Node go) => Sample(go, motion => motion.Length);

    static void Sample(Node go, Func<Motion, float> moment)
    {
        if (Mended(go) is { } player) foreach (var motion in player.Motions) player.Sample(motion.Name, moment(motion));
    }
    static MotionPlayer? Mended(Node go)
    {
        if (go.Get<MotionPlayer>() is { } player) return player;
        Log.e("The GameObject has no Animation Component!!");
        return null;
    }
}
