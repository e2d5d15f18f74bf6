using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Pages ask whether the story has something to say; the table "story_config" knows.
/// What has been said is kept by the server, so that nobody hears it twice.
/// </summary>
[Scripted]
public sealed partial class StoryTeller : IDisposable
{
    const string chapter = "STORY_MAINCHAPTER", fight = "STORY_BATTLERESULT", box = "STORY_BOX", dialogue = "dialog", plot = "plot";
    const int speaks = 0, silent = 1;

    [Owned(66)] public static partial StoryTeller Instance { get; }

    readonly HashSet<int> said = [];
    readonly Queue<int> due = [];
    Routine? telling;

    /// <summary>Dialogues that the player has heard already.</summary>
    [Push("story_said")]
    internal static void Said(JsonValue ids) => Instance.said.UnionWith(ids.Elements().Select(id => id.Int()));

    /// <summary>Whoever leaves the game hears no more.</summary>
    public void Dispose()
    {
        telling?.Stop();
        if (UIDialogController.Instance is not { } talk) return;
        talk.ResetDialog();
        talk.Hide();
    }

    public bool HasSaid(int id) => said.Contains(id);
    /// <summary>All that was said is news again.</summary>
    internal void Forget() => said.Clear();

    public StoryTeller() => Listen(this, EID_STORY_QUERY, e => Answer(e.Data as JsonValue));

    void Answer(JsonValue? question)
    {
        var told = question is null ? [] : Rows(question.Text("funcKey"), question.Has("paramStr") ? question["paramStr"] : new())
            .Where(id => !said.Contains(id) && !due.Contains(id)).Take(1).ToArray();
        foreach (var id in told) due.Enqueue(id);
        if (told.Length > 0 && telling is not { Ended: false }) telling = UIManager.Instance.Run(Tell());
        EventMgr.Raise(EID_STORY_DOING, told.Length > 0 ? speaks : silent);
    }

    /// <summary>The dialogues that fit, in the order of the table.</summary>
    static IEnumerable<int> Rows(string question, JsonValue about)
    {
        var (place, stage) = (about.Int("chapter", 0), about.Int("dungeon", 0));
        foreach (var row in DataTableMgr.Instance.Rows<StoryConfigTable>()
            .Where(row => row.Param1 == question && row.Param2 is dialogue or plot))
        {
            var here = row.Param4 == 0 || row.Param4 == place;
            var fits = question switch
            {
                fight => row.Param3 == (about["won"] is { Kind: JsonKind.Bool } won && won.Bool() ? "won" : "lost")
                    && (row.Param5 == 0 || row.Param5 == stage),
                chapter or box => Passed(row.Param5),
                _ => false,
            };
            if (here && fits) yield return row.Param0;
        }
    }

    /// <summary>0 is passed from the start.</summary>
    static bool Passed(int stage) =>
        stage == 0 || GameMgr.Player.SceneMgr.GetSceneItem(1, stage / 100)?.GetDungeonItem(stage) is { HasPassed: 1 };

    IEnumerator Tell()
    {
        // Other pages come first, and all questions of this moment are heard.
        yield return null;
        while (due.TryDequeue(out var id))
        {
            // Nobody talks across a new level.
            while (UIManager.Instance.HasNews || UIManager.Instance.IsOpening) yield return null;
            Keep(id);
            if (IsPlot(id)) yield return Play(id);
            else
            {
                UIManager.Instance.PerformDialog(id);
                do yield return null; while (UIManager.Instance.IsDoingDialog);
            }
        }
        EventMgr.Raise(EID_STORY_DOING, silent);
    }

    static bool IsPlot(int id) => DataTableMgr.Instance.GetStoryConfigTable(id) is { Param2: plot };

    /// <summary>A scene in space takes the place of the page that asked.</summary>
    static IEnumerator Play(int id)
    {
        if (DialogManager.Silent) yield break;
        UIBasePage? page = null;
        yield return Wait.Until(() => (page = UIManager.Instance.OpenPageWithRet(PAGE_ID_PLOT, new() { ["plot"] = id })) is not null, 20);
        while (page is { IsDisposed: false } && (page.Opening is not null || page.IsOpened)) yield return null;
    }

    /// <summary>
    /// It counts as said when it begins, but the server hears of it at its end: whoever closes the game in the middle hears it again.
    /// </summary>
    public void Keep(int id) { if (said.Add(id)) UIManager.Instance.Run(Remember(id)); }

    static IEnumerator Remember(int id)
    {
        do yield return null;
        while (UIManager.Instance.IsDoingDialog || UIDialogController.Instance is { IsDialogEnd: false }
            || UIManager.Instance.FindPage(PAGE_ID_PLOT));
        Client.Instance.Send(new("story_heard", Velmora.Wire.BodyMode.Des, id) { Callback = _ => { }, InPassing = true });
    }
}
