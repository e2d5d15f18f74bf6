namespace Velmora.Game;

/// <summary>Lets shouts fly over its tracks, each as soon as the one before has passed.</summary>
public sealed class DanmuPlayer : Component
{
    const string flying = "playing_item";

    sealed class TrackInfo(Node node) { public Node Node => node; public float Wait = World.Current.Platform.Random.Next(1, 11) / 10f; }

    TrackInfo[] tracks = [];
    int mDungeonId;

    static DanmuDataManager Shouts => DanmuDataManager.Instance;

    protected override void OnCreated() => tracks = [.. Enumerable.Range(1, Node.Children.Count)
        .Select(number => Node.Find($"pos{number}")).TakeWhile(node => node is not null).Select(node => new TrackInfo(node!))];

    public void StartPlay(int dungeonId) { if (mDungeonId == 0) mDungeonId = dungeonId; }

    public void StopPlay()
    {
        mDungeonId = 0;
        foreach (var track in tracks)
            foreach (var shout in track.Node.Children.Where(child => child.Name == flying).ToArray()) shout.Destroy();
    }
    protected override void OnDisabled() => StopPlay();

    protected override void OnFrame()
    {
        if (mDungeonId == 0 || Shouts.GetCount(mDungeonId) == 0) return;
        foreach (var track in tracks)
            if ((track.Wait -= Clock.Delta) <= 0 && HasRoom(track.Node) && Shouts.Pop(mDungeonId) is { } shout)
                track.Wait = PlayDanmu(shout, track.Node);
    }

    /// <summary>The last shout has come in whole, also when it was held up.</summary>
    static bool HasRoom(Node track) =>
        track.Children.LastOrDefault(child => child.Name == flying) is not { } last || last.Get<RuntimeMoveUIElement>() is not { } flight
        || last.NeedBox().Place.X + (last.Find("bg")?.NeedBox().Width ?? 0) < flight.start.X;

    /// <returns>Seconds until the next one may follow.</returns>
    public static float PlayDanmu(DanmuData data, Node track)
    {
        if (track.Find("item")?.Copy(track) is not { } line) return 0;
        var wait = 0f;
        line.Name = flying;
        UIUtility.SyncSetImage(line.Find<Picture>("head"), "ui/comm/herolib", $"picon-{data.head}");
        var flight = line.Get<RuntimeMoveUIElement>();
        if (line.Find<Label>("text") is { } text)
        {
            text.Colour = data.color;
            text.Text = KeywordsMgr.T("{0}：{1}").Fill(PlayerText.Defuse(data.nickname), PlayerText.Defuse(Masked(data.text)));
            var width = text.WantedWidth;
            if (flight is { time: > 0 }) wait = Math.Abs(width / ((flight.end.X - flight.start.X) / flight.time)) + 1;
            const int end = 20;
            var words = text.Node.NeedBox();
            if (line.Find("bg")?.NeedBox() is { } ground)
                ground.PlaceAt(0, 0, words.Place.X - words.Width / 2 + width + end, ground.Height);
        }
        // It moves from the next frame on. Until then it would lie where the template does, over those that fly.
        flight?.Reset();
        line.Active = true;
        if (flight is not null) World.Current.Run(Land(line, flight.time));
        return wait;
    }

    // Without the words that nobody may write, all are let through.
    static string Masked(string text) => FilterKeyWords.IsReady ? FilterKeyWords.ReplaceKeywords(text)! : text;

    static System.Collections.IEnumerator Land(Node line, float seconds)
    {
        yield return Engine.Wait.Seconds(seconds);
        line.IfAlive()?.Destroy();
    }
}
