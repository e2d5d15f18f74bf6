namespace Velmora.Game;

// Small things that are kept for the scripts.
partial class GameMgr
{
    static readonly Stored<bool> openedArena = new("IsFirstOpenGlobalArenaPage", false), agreed = new("AgreeProtocal", false);
    static readonly Stored<string> rainBegan = new("BeginRainTime", ""), rainStopped = new("StopRainTime", "");
    List<string>? userAgreement;

    /// <summary>True until it has been set once.</summary>
    public bool IsFirstOpenGlobalArenaPage { get => !openedArena.Exists; set => openedArena.Value = value; }
    public bool AgreeProtocal { get => agreed.Value; set => agreed.Value = value; }
    public long BeginRainTime { get => Number(rainBegan.Value); set => rainBegan.Value = $"{value}"; }
    public long StopRainTime { get => Number(rainStopped.Value); set => rainStopped.Value = $"{value}"; }
    static long Number(string text) => long.TryParse(text, out var number) ? number : 0;

    public bool CheckGameNoticeReadState(string key) => World.Platform.Preferences.Has(key);
    public void SetGameNoticeReadState(string key, string value) => World.Platform.Preferences.Set(key, value);

    /// <summary>The pages of the user agreement; none without one.</summary>
    public List<string> GetUserProtocal()
    {
        if (userAgreement is not null) return userAgreement;
        userAgreement = [];
        if (ResMgr.Instance?.LoadTextAsset("config", "user_agreement.bytes") is { } file && JsonText.TryRead(file.Text, out var pages))
            userAgreement.AddRange(pages.Where(page => page[0].Kind == JsonKind.Text).Select(page => page.Text(0)));
        return userAgreement;
    }
}
