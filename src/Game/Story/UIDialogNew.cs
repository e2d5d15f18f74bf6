using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Plays a dialogue line by line: the speaker comes on, the stage makes room for him, his bubble opens, and what he says is typed. A touch
/// shows the whole text, the next one goes on.
/// </summary>
[Scripted]
public sealed partial class UIDialogNew : Component
{
    readonly DialogConfig config = new();
    TalkData[] talkDatas = [];
    int nextTalk;
    bool autoPlayNextOne;
    float autoNextTime;

    /// <summary>The line that is being played.</summary>
    TalkData? talking;
    TextShowController? typing;
    // That of the present line.
    Node? bubble;
    DialogMode lastMode;

    /// <summary>Outside its page a dialogue begins anew after its end.</summary>
    public static bool test_mode { get; set; } = true;

    /// <summary>A new number brings its lines; they wait for a touch.</summary>
    public int DialogID
    {
        get;
        set
        {
            field = value;
            talkDatas = TalkData.Dialogue(value);
            Reset();
        }
    }
    /// <summary>The last one that has begun, from 0.</summary>
    public int Line => nextTalk - 1;
    public bool IsEnd => talkDatas.Length == 0 || nextTalk > talkDatas.Length;

    public void PlayDialog(int id)
    {
        DialogID = id;
        autoPlayNextOne = true;
    }

    public void Reset()
    {
        StopRoutines();
        ClearStage();
        (talking, typing, nextTalk, lastMode) = (null, null, 0, DialogMode.None);
        (autoPlayNextOne, autoNextTime) = (false, 0);
    }

    /// <summary>Nobody wants to hear the rest. The pictures behind it change all the same, for whoever talks next.</summary>
    public void Skip()
    {
        StopRoutines();
        foreach (var line in talkDatas.Skip(nextTalk)) UpdateBackground(line);
        (talking, typing, nextTalk) = (null, null, talkDatas.Length + 1);
    }

    /// <summary>The reader's touch.</summary>
    public void OnClick()
    {
        if (talking is null)
        {
            if (test_mode && IsEnd) nextTalk = 0;
            PlayNext();
        }
        else if (typing is { IsEnd: false } text) text.ShowImmediately();
    }

    protected override void OnFrame()
    {
        Nod();
        if (talking is not null || IsEnd) return;
        if (autoPlayNextOne) PlayNext();
        else if (config.autoNextTime > 0 && (autoNextTime -= Clock.Delta) < 0) autoPlayNextOne = true;
    }

    void PlayNext()
    {
        autoPlayNextOne = false;
        FinishMoves();
        Run(DoTalk(nextTalk++));
    }

    IEnumerator DoTalk(int idx)
    {
        if (idx >= talkDatas.Length) yield break;
        var line = talking = talkDatas[idx];
        if (line.CheckOpt("clear_roles") || line.Mode != lastMode) ClearAllRoles();
        lastMode = line.Mode;
        if (!line.CheckOpt("keep_bubble")) CloseBubbles();
        yield return DoInitRole(line);
        UpdateBackground(line);
        UpdateSide(line);
        yield return DoUpdateRole(line);
        yield return DoBeforeTalkEvent(line);
        bubble = null;
        if (line.Mode != DialogMode.Story) yield return DoInitBubble(line);
        if ((line.Mode == DialogMode.Story ? storyNode : bubble) is { } words && line.content.Length > 0)
            yield return DoShowTalkContent(line, words);
        yield return DoPostTalkEvent(line);
        (talking, autoNextTime) = (null, config.autoNextTime);
    }

    IEnumerator DoShowTalkContent(TalkData line, Node words)
    {
        var story = line.Mode == DialogMode.Story;
        UIUtility.FillText(words, story ? "Title" : "TextTitle", !story && line.title == NameOf(line) ? "" : line.title);
        if (words.Find(story ? "Content" : "TextContent") is not { } place) yield break;
        typing = place.Need<TextShowController>();
        typing.Type(line.Words);
        speaker.IfAlive()?.Get<TalkRole>()?.DoTalk();
        while (!typing.IsEnd) yield return null;
        speaker.IfAlive()?.Get<TalkRole>()?.StopTalk();
        typing = null;
    }

    IEnumerator DoBeforeTalkEvent(TalkData line)
    {
        if (line.GetStrOpt("music") is { Length: > 0 } music) MusicMgr.Instance?.PlayBGMusic(music);
        if (line.GetStrOpt("sound") is { Length: > 0 } sound) PlaySound(sound);
        Routine?[] moves =
        [
            line.GetStrOpt("effect") is { Length: > 0 } effect ? Run(DoPlayEffect(effect)) : null,
            line.CheckOpt("shake") ? Run(DoShake(speaker, line, "shake")) : null,
            line.HasOpt("move_to") ? Run(DoMove(line.GetIntOpt("move_to"), line.GetIntOpt("move_speed"))) : null,
            line.HasOpt("scale_to") ? Run(DoScale(line.GetIntOpt("scale_to") / 10000f, line.GetIntOpt("scale_speed") / 10000f)) : null,
        ];
        foreach (var move in moves) while (move is { Ended: false }) yield return null;
    }

    IEnumerator DoPostTalkEvent(TalkData line)
    {
        if (line.GetStrOpt("post_music") is { Length: > 0 } music) MusicMgr.Instance?.PlayBGMusic(music);
        if (line.GetStrOpt("post_sound") is { Length: > 0 } sound) MusicMgr.Instance?.PlaySound(sound);
        if (line.CheckOpt("bubble_shake")) yield return DoShake(bubble, line, "bubble_shake");
        if (line.CheckOpt("auto_next")) autoPlayNextOne = true;
    }

    /// <summary>"package:sound", or a sound alone.</summary>
    internal static void PlaySound(string name)
    {
        if (name.Split(':') is [var package, var sound, ..])
            MusicMgr.Instance?.PlaySound(package, sound);
        else MusicMgr.Instance?.PlaySound(name);
    }

    /// <summary>The words wait until it is there, not until it has gone.</summary>
    IEnumerator DoPlayEffect(string name)
    {
        var (package, asset) = name.Split(':') is [var before, var after] ? (before, after) : ("effect-ui", name);
        yield return Bring(package, asset, Node, made =>
        {
            // Rain falls on those who talk, not behind them.
            made.Need<SyncRenderSortingOrderWithCanvas>();
            made.Active = true;
            weather.Add(made);
        });
    }
}
