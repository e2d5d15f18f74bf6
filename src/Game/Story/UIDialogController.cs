using System.Collections;
using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// The talk that a scene brings along: speakers slide into a row at their side, the words stand below; lines
/// without a speaker are told over a picture. A touch shows the whole text, the next one goes on.
/// </summary>
[Scripted]
public sealed partial class UIDialogController : Component, IClicked
{
    const float halfBodyMoveTime = 0.2f, halfBodyGridInterval = 100, halfBodyGridStart = 200, defaultFadeBgTime = 0.4f, entrance = 400;
    static readonly Colour silent = new(0.5f, 0.5f, 0.5f);

    /// <summary>The one of the present scene.</summary>
    public static UIDialogController? Instance { get; private set; }

    TalkData[] talkInfos = [];
    int nextTalk;
    readonly List<Node> leftRoles = [], rightRoles = [];
    Vector2 storyContentOffset;
    int moveCount;

    public bool autoHide { get; set; } = true;
    public bool IsDialogEnd { get; private set; } = true;
    public bool IsDoingCurrentTalk { get; private set; }

    Node? Story => Node.Find("Story");
    Node? Bottom => Node.Find("Bottom");
    Node Body => Node.Find("Body") ?? Node;

    protected override void OnCreated()
    {
        Instance = this;
        Node.NeedBox().Fill();
        if (Story?.Find("txtContent") is { } text) storyContentOffset = text.NeedBox().Place;
        // Nobody talks yet.
        Node.Active = false;
    }
    protected override void OnDisabled() => ResetDialog();
    protected override void OnDestroyed() { if (Instance == this) Instance = null; }

    /// <summary>False when nobody has written it, or while the player hears about his connection.</summary>
    public bool StartDialog(int dialogId)
    {
        if (UIManager.Instance.IsNetworkWarningPopup) return false;
        if (!IsDialogEnd) ResetDialog();
        if (DataTableMgr.Instance.GetDialogTable(dialogId) is null) return false;
        talkInfos = TalkData.Dialogue(dialogId);
        Node.Active = true;
        Node.MoveToLast();
        Story?.Active = false;
        Bottom?.Active = false;
        (IsDoingCurrentTalk, IsDialogEnd, nextTalk) = (false, false, 0);
        NextTalk();
        return true;
    }

    public void NextTalk()
    {
        if (IsDialogEnd) return;
        if (nextTalk > 0) Play(talkInfos[nextTalk - 1], "post_");
        if (nextTalk >= talkInfos.Length)
        {
            IsDialogEnd = true;
            if (autoHide) Hide();
            return;
        }
        StopRoutines();
        (IsDoingCurrentTalk, moveCount) = (false, 0);
        Run(PerformTalk(talkInfos[nextTalk++]));
    }

    static void Play(TalkData line, string when)
    {
        if (line.GetStrOpt(when + "music") is { Length: > 0 } music) MusicMgr.Instance?.PlayBGMusic(music);
        if (line.GetStrOpt(when + "sound") is { Length: > 0 } sound) MusicMgr.Instance?.PlaySound(sound);
    }

    public void OnClick() { if (IsDoingCurrentTalk) EndCurrentTalk(); else NextTalk(); }
    void IClicked.Click(PointerEvent touch) => OnClick();

    public void EndCurrentTalk()
    {
        foreach (var panel in new[] { Bottom, Story })
            if (panel?.Find("txtContent") is { IsActive: true } text) text.Get<TextShowController>()?.ShowImmediately();
    }

    public void ResetDialog()
    {
        StopRoutines();
        ClearTalkAssets();
        (talkInfos, nextTalk, moveCount, IsDialogEnd, IsDoingCurrentTalk) = ([], 0, 0, true, false);
    }

    public void ClearTalkAssets()
    {
        foreach (var role in leftRoles.Concat(rightRoles)) role.Destroy();
        leftRoles.Clear();
        rightRoles.Clear();
    }

    public void Hide()
    {
        Node.Active = false;
        autoHide = true;
    }

    IEnumerator PerformTalk(TalkData line)
    {
        IsDoingCurrentTalk = true;
        // Scenes may close the picture with dark lines.
        UIManager.Instance.UIRoot.Find("StoryBlackLine")?.Active = false;
        Story?.Active = false;
        Play(line, "");
        if (line.roleid > 0) yield return Speak(line); else yield return Tell(line);
        IsDoingCurrentTalk = false;
    }

    IEnumerator Speak(TalkData line)
    {
        if (Bottom is not { } panel) yield break;
        var name = $"{line.roleid}talk";
        var person = leftRoles.Concat(rightRoles).FirstOrDefault(known => known.Name == name);
        if (person is null) yield return Bring(name, made => person = made);
        panel.Active = true;
        UIUtility.FillText(panel, "txtTitle",
            line.title.Length > 0 ? line.title : KeywordsMgr.T(DataTableMgr.Instance.GetRoleTable(line.roleid)?.Name ?? ""));
        UIUtility.FillText(panel, "txtContent", "");
        var role = person?.Need<TalkRole>();
        if (person is not null)
        {
            yield return DoHalfBodyTranslate(person, line.side);
            foreach (var other in leftRoles.Concat(rightRoles))
                foreach (var picture in other.Below<Picture>(inactive: true)) picture.Colour = other == person ? Colour.White : silent;
        }
        role?.Expression = line.expression;
        role?.DoTalk();
        yield return Type(panel, line);
        role?.StopTalk();
    }

    IEnumerator Tell(TalkData line)
    {
        if (Story is not { } panel) yield break;
        panel.Active = true;
        foreach (var text in (string[])["txtTitle", "txtContent"]) UIUtility.FillText(panel, text, "");
        panel.Find("bg")?.Active = false;
        if (line.GetStrOpt("bg").Split(':') is [var package, var picture] && panel.Find<Picture>("bg") is { } ground)
            yield return DoFadeinStoryBg(ground, package, picture, line);
        panel.Find("txtContent")?.NeedBox().Place = line.HasOpt("contentx") && line.HasOpt("contenty")
            ? new(line.GetIntOpt("contentx"), line.GetIntOpt("contenty")) : storyContentOffset;
        UIUtility.FillText(panel, "txtTitle", line.title);
        yield return Type(panel, line);
    }

    static IEnumerator Type(Node panel, TalkData line)
    {
        if (panel.Find("txtContent") is not { } place) yield break;
        var typing = place.Need<TextShowController>();
        typing.Type(line.Words);
        while (!typing.IsEnd) yield return null;
    }
}
