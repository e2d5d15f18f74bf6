using System.Collections;

namespace Velmora.Game;

/// <summary>A scene between two chapters, played by people in space. A touch shows all that is said, the next one goes on.</summary>
[Page(PAGE_ID_PLOT, "ui/dialog:PlotUIPage", Enter.Fade, IsTop = true, IsShow3DBackground = false, FillsOnce = true)]
public sealed class UIPlotPage : UIBasePage
{
    [Opened("plot")] readonly int scenario;

    const float walk = 1.1f, titleTime = 2.2f, fade = 0.4f;
    const double patience = 20;

    [Widget("Curtain")] readonly Group curtain = null!;
    [Widget("GrpTitle")] readonly Group title = null!;
    [Widget("LeftName")] readonly Node leftName = null!;
    [Widget("RightName")] readonly Node rightName = null!;
    [Widget("LblContent")] readonly Label content = null!;

    bool ready, inPlace, next;
    PlotStage? stage;
    readonly Hush hush = new();
    TextShowController? typing;

    protected override void InitializePage()
    {
        base.InitializePage();
        typing = content.Node.Need<TextShowController>();
        Listen(this, EID_Dialogue_ActionEnd, _ => inPlace = true);
    }

    protected override void FillContent()
    {
        base.FillContent();
        foreach (var part in new[] { leftName, rightName, content.Node }) part.Active = false;
        (curtain.Alpha, title.Alpha) = (1, 0);
        FillText(title.Node, "LblChapter", KeywordsMgr.T("PLOT_CHAPTER").Fill(scenario));
        FillText(title.Node, "LblTitle", Player.SceneMgr.GetSceneItem(1, SceneData.FirstChapter + scenario - 1)?.Name ?? "");
        Show();
        hush.Begin();
        Run(Play());
    }

    IEnumerator Play()
    {
        var lines = DataMgr.Instance.DialogueData.GetPlotDialogueItemsId(scenario);
        if (lines.Count > 0)
        {
            stage = PlotStage.Take(this, lines[0].Show2D, () => ready = true);
            yield return Wait.Until(() => ready, patience);
        }
        if (stage?.Manager is not { } people) { Close(); yield break; }
        people.m_fLastTime = walk;
        people.onDialogStart(scenario);
        yield return Wait.Until(() => people.IsReady, patience);
        if (lines[0].Music.Length > 0) MusicMgr.Instance?.PlayBGMusic(lines[0].Music);
        yield return Tween.Run(this, fade, share => (curtain.Alpha, title.Alpha) = (1 - share, share));
        yield return Wait.Until(() => next, titleTime);
        yield return Tween.Run(this, fade, share => title.Alpha = 1 - share);
        for (var i = 0; i < lines.Count; i++) yield return Say(lines, i);
        yield return Leave(people);
    }

    IEnumerator Say(List<PlotDialogueItem> lines, int at)
    {
        var line = lines[at];
        (inPlace, next) = (false, false);
        DataMgr.Instance.DialogueData.CurSequence = at + 1;
        stage!.Cut(View(lines, at));
        EventMgr.Raise(at == 0 ? EID_PlotUILoaded : EID_NextDialogue, 0);
        yield return Wait.Until(() => inPlace, patience);
        var isLeft = line.DialogRoleLocation == 0;
        (leftName.Active, rightName.Active) = (isLeft, !isLeft);
        FillText(isLeft ? leftName : rightName, "Text", KeywordsMgr.T(DataTableMgr.Instance.GetRoleTable(line.Role)?.Name ?? ""));
        if (line.DialogAction.Length > 0) stage.Manager?.Speaker(isLeft ? 0 : 1)?.Animator?.Play(line.DialogAction);
        content.Node.Active = true;
        typing!.Type(KeywordsMgr.T(line.Dialog));
        next = false;
        while (!next) yield return null;
        content.Node.Active = false;
    }

    /// <summary>Whoever comes is seen with the place, who answers alone, who goes on over the other's shoulder.</summary>
    static int View(List<PlotDialogueItem> lines, int at)
    {
        var (line, isLeft) = (lines[at], lines[at].DialogRoleLocation == 0);
        if (line.Area > 0) return line.Area;
        if (lines.FindIndex(other => other.Config == line.Config) == at) return at == 0 ? PlotStage.Wide : PlotStage.Both;
        if (at == lines.Count - 1) return PlotStage.Both;
        return at % 2 == 0 ? isLeft ? PlotStage.Left : PlotStage.Right : isLeft ? PlotStage.OverRight : PlotStage.OverLeft;
    }

    IEnumerator Leave(PlotDialogueMgr people)
    {
        (leftName.Active, rightName.Active) = (false, false);
        stage!.Cut(PlotStage.Wide);
        people.Leave();
        yield return Wait.Seconds(walk - fade);
        yield return Tween.Run(this, fade, share => curtain.Alpha = share);
        Close();
    }

    public override int Close(JsonValue? parameter = null)
    {
        if (stage is not null)
        {
            EventMgr.Raise(EID_CurSceneDialogueEnd, 0);
            stage = null;
        }
        hush.End(this);
        return base.Close(parameter);
    }

    [Click("BtnNext")]
    void OnClickNext()
    {
        if (typing is { IsEnd: false } text && text.Node.IsActive) text.ShowImmediately(); else next = true;
    }
}
