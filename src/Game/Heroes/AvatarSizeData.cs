/*
 * Reads a JSON table of sizes, places and angles once and applies it to the models that pages
 * show. The static setters go through Instance, look up the entry by page and model name, and
 * write it to the node if that is still alive. Size and place depend on the page, while the angle
 * belongs to the model on every page. Until the table can be loaded, an empty one answers with
 * neutral values.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// How large, where and which way round each page shows a hero's model. "default" stands for all models that are not named.
/// </summary>
[Scripted]
public sealed class AvatarSizeData
{
    public readonly record struct stAvatarData(Vector3 scale, Vector3 offsetPos);

    /// <summary>
    /// Set only after a successful load, so the empty stand-by table is never kept here.
    /// </summary>
    static AvatarSizeData? instance;

    readonly Dictionary<int, Dictionary<string, stAvatarData>> mAvatarSizeDict = [];
    readonly Dictionary<string, int> mAvatarRotation = [];

    // One that is not there yet is looked for again.
    public static AvatarSizeData Instance => instance ?? (ResMgr.Instance?.LoadTextAsset("config", "avatarsize.bytes") is { } file
        ? instance = new(JsonText.Read(file.Bytes, "avatarsize")) : none);
    static readonly AvatarSizeData none = new(JsonValue.Map());

    internal AvatarSizeData(JsonValue pages)
    {
        // Keys that aren't whole numbers are passed over, which keeps "rotation" out of the pages;
        // it is read separately below.
        foreach (var (page, models) in pages.Pairs)
            if (int.TryParse(page, out var id))
                mAvatarSizeDict[id] = models.Pairs.ToDictionary(model => model.Key,
                    model => Read(model.Value.Kind == JsonKind.Text ? model.Value.Text() : ""));
        foreach (var (model, angle) in pages["rotation"].Pairs) if (angle.IsNumber) mAvatarRotation[model] = angle.Int();

        // "1,1,1|0,0.2,0": size, then place.
        static stAvatarData Read(string text) => text.Split('|') is var parts
            ? new(StringUtil.convertVector3(parts[0]), parts.Length > 1 ? StringUtil.convertVector3(parts[1]) : default) : default;
    }

    /// <summary>
    /// The model's own entry wins over "default", and it replaces it whole: an own "2,2,2" without
    /// a second half gets place zero, not the default's place. Null means that neither exists.
    /// </summary>
    stAvatarData? Of(int page, string model) =>
        !mAvatarSizeDict.TryGetValue(page, out var models) ? null
            : models.TryGetValue(model, out var own) || models.TryGetValue("default", out own) ? own : null;

    /// <summary>
    /// Falls back to one, not zero, since a zero scale would make an unlisted model vanish.
    /// </summary>
    public Vector3 GetAvatarSize(int pageId, string avatarName) => Of(pageId, avatarName)?.scale ?? Vector3.One;
    public Vector3 GetAvatarOffsetPos(int pageId, string avatarName) => Of(pageId, avatarName)?.offsetPos ?? default;
    /// <summary>
    /// Doesn't go through Of, because a page without "platform" must not take the place meant for
    /// its "default" model.
    /// </summary>
    public Vector3 GetPlatformPos(int pageId) =>
        mAvatarSizeDict.TryGetValue(pageId, out var models) && models.TryGetValue("platform", out var platform)
            ? platform.offsetPos : default;

    public static void SetAvatarScale(int pageId, string avatarName, Node? avatar)
    {
        // On these two pages the hero grows with the platform.
        var grown = pageId is PAGE_ID_FELLOW_DETAIL or PAGE_ID_DUNGEON_SELECT_TEAM ? UIGameObjectPool.s_HeroShowPlatSize : 1;
        // With a size of 1.2 and a platform size of 1.5 the hero gets 1.8 on those two pages and
        // 1.2 elsewhere.
        avatar.IfAlive()?.LocalScale = Instance.GetAvatarSize(pageId, avatarName) * grown;
    }

    /// <summary>Places the model, and the platform where the page says so.</summary>
    public static void SetAvatarOffsetPosition(int pageId, string avatarName, Node? avatar)
    {
        if (!avatar.IsAlive()) return;
        avatar.LocalPosition = Instance.GetAvatarOffsetPos(pageId, avatarName);
        // Zero counts as "no place given", so the shared platform then stays where it is.
        if (Instance.GetPlatformPos(pageId) is var place && place != default)
            UIGameObjectPool.s_HeroShowPlatform.IfAlive()?.LocalPosition = place;
    }

    public static void SetAvatarRotation(string avatarName, Node? avatar)
    {
        var turns = Instance.mAvatarRotation;
        var angle = turns.TryGetValue(avatarName, out var own) || turns.TryGetValue("default", out own) ? own : 0;
        // Turns about the upright axis only and sets the other two angles to 0.
        avatar.IfAlive()?.Angles = new(0, angle, 0);
    }
}
