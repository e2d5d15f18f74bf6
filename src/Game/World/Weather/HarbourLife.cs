namespace Velmora.Game;

/// <summary>
/// What belongs to the harbour beside its people: houses that open when they are touched, smoke, fish, and shadows that follow the sun.
/// </summary>
[Scripted]
public static class HarbourLife
{
    const string package = "harbour";
    const float from = 2.4f, arrives = 1;

    /// <summary>What belongs to the first picture is at hand by then: it comes while the way there is still seen.</summary>
    internal static void Expect()
    {
        foreach (var part in (string[])["Houses", "Life"]) Load.Asset<Template>(package, part).For(null);
        if (Forecast.At(TimeSync.LocalDateTime) is { Length: > 0 } weather) Load.Asset<Template>("weather", weather).For(null);
    }

    /// <summary>Once for each visit, before anybody comes who throws a shadow.</summary>
    public static void Open()
    {
        WickLight.Tend();
        var place = new Node("Harbour");
        var sun = place.Add<RealTimeShadowManager>().light;
        Load.One(package, "Houses", under: place).For(place, _ => { });
        Arrive();
        Boyancy.Here?.Node.Need<SimpleSpecularLighting>().specularLight = sun?.Node;
        Load.One(package, "Life", under: place).For(place, life =>
        {
            bunting = life?.Find("Bunting");
            Decorate();
        });
        // Its rain comes before all who take long to dress, and finds the smoke that it puts out.
        place.Add(new TimeOfDay { Lamps = [(new(3.9f, 3.05f, 0.9f), 1.6f), (new(-0.4f, 3.05f, 0.9f), 1.6f)] });
    }

    static Node? bunting;
    /// <summary>Festivals also begin and end while somebody stands there.</summary>
    public static void Decorate() => bunting.IfAlive()?.Active = DataTableMgr.Instance.GetCurrentFestivalEntry() is not null;

    /// <summary>Whoever comes home takes the last steps to the quay.</summary>
    static void Arrive()
    {
        if (LookForCamera.Viewer?.Node is not { } eye || eye.Get<CameraController>() is not null) return;
        var (end, start) = (eye.LocalPosition, eye.LocalPosition - eye.Forward * from);
        eye.Add(new MotionPlayer
        {
            PlaysByItself = false,
            Motions = [new("Arrive", 1) { Tracks = [new ValueTrack("", "LocalPosition", new(0, new(start, 0)), new(1, new(end, 0)))] }],
        });
        var steps = eye.Add<CameraController>();
        steps.ChangePosition(0, 1);
        GameMgr.Instance.PlayingMainCityOnAnim = true;
        GameMgr.Instance.Later(arrives, () => GameMgr.Instance.PlayingMainCityOnAnim = false);
    }
}
