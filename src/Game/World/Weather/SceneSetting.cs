namespace Velmora.Game;

public enum SceneSettingEventType { SceneSettingEventEx_Audio }

/// <summary>What a scene wants besides its look, such as a sound by its name.</summary>
public sealed record SceneSettingEventEx(SceneSettingEventType eventType, string strData = "", int intData = 0, float floatData = 0);

/// <summary>
/// Gives its scene another look for as long as it is there. Of several the latest counts, and one passes into the other;
/// the last one to go leaves the scene as it was.
/// </summary>
public partial class SceneSetting : Component
{
    // In the order of their coming. Tints lie over all others, however late those come.
    static readonly List<SceneSetting> SceneSettingList = [];

    public static SceneSetting? Instance => SceneSettingList.FindLast(setting => setting is not PrefabSceneSetting);
    static SceneSetting? Top => SceneSettingList.LastOrDefault();

    /// <summary>Its own look; none for that of the scene without it.</summary>
    public SceneRenderSettings? renderSettings { get; set { field = value; stale = true; } }
    /// <summary>How much of the light clouds take, up to 1.</summary>
    public float Clouds { get; set; }
    /// <summary>The seconds in which it takes over from another one.</summary>
    public float Passing { get; set; }
    /// <summary>What happens in the scene by itself: the effects that stand beside it.</summary>
    public IEnumerable<GlobalEffect> globalEffects => Node.Components.OfType<GlobalEffect>();

    /// <summary>Lightning, up to 1.</summary>
    internal static float Flash { get; set { field = value; stale = true; } }

    static SceneRenderSettings from = new();
    static float passed, length;
    static bool stale;
    static Air? shown;

    SceneLook scene = null!;

    /// <summary>The look of the scene without it.</summary>
    public SceneRenderSettings Beneath
    {
        get
        {
            var place = SceneSettingList.IndexOf(this);
            var below = place > 0 ? SceneSettingList.FindLastIndex(place - 1, other => other.scene == scene) : -1;
            return below < 0 ? scene.Original : SceneSettingList[below].Look;
        }
    }
    protected virtual SceneRenderSettings Look => (renderSettings ?? Beneath).Under(Clouds);

    protected override void OnEnabled()
    {
        var known = SceneSettingList.Find(other => other.scene.Scene == Node.Scene);
        scene = known?.scene ?? new(Node.Scene!);
        SceneSettingList.Insert(this is PrefabSceneSetting ? SceneSettingList.Count : SceneSettingList.IndexOf(Instance!) + 1, this);
        Pass(known is null ? 0 : Passing);
    }

    protected override void OnDisabled()
    {
        var last = Top == this;
        SceneSettingList.Remove(this);
        // Another scene may have brought its own air already.
        if (!SceneSettingList.Exists(other => other.scene == scene) && World.Drawing.Air == shown) scene.Show(scene.Original);
        if (last) Top?.Pass(Passing);
        stale = true;
    }

    void Pass(float seconds)
    {
        (from, passed, length) = (scene.Now, 0, seconds);
        Top!.SetCurrentRenderSettings();
    }

    /// <summary>Shows what counts now at once, instead of with the next picture.</summary>
    /// <param name="whole">Nothing passes into it any more.</param>
    internal static void Refresh(bool whole = false)
    {
        if (whole) passed = length;
        Top?.SetCurrentRenderSettings();
    }

    /// <summary>Shows what counts now.</summary>
    public void SetCurrentRenderSettings()
    {
        stale = false;
        var look = passed >= length ? Look : SceneRenderSettings.Between(from, Look, passed / length);
        if (Flash > 0) look = look.Lit(Flash);
        scene.Show(look);
        Instance?.PutLightMaps();
        shown = look.Air;
    }

    protected override void OnFixedStep()
    {
        // Of several on one node only one counts the time of the effects beside them.
        if (Node.Components.OfType<SceneSetting>().First(setting => setting.Enabled) == this)
            foreach (var effect in globalEffects.ToArray()) effect.Play(this, Clock.Delta);
        while (PopEvent() is { } due)
            if (due.eventType == SceneSettingEventType.SceneSettingEventEx_Audio) MusicMgr.Instance?.PlaySound(due.strData);
    }

    readonly Queue<SceneSettingEventEx> events = [];
    /// <summary>Asks for something that happens beside the picture, with the next step.</summary>
    public void PushEvent(SceneSettingEventEx e) => events.Enqueue(e);
    public SceneSettingEventEx? PopEvent() => events.TryDequeue(out var first) ? first : null;

    protected override void OnFrame()
    {
        if (Top != this) return;
        var passing = passed < length;
        if (passing) passed += Clock.Delta;
        if (passing || stale) SetCurrentRenderSettings();
    }
}
