using System.Collections;

namespace Velmora.Game;

/// <summary>Plays the dialogues that anybody asks for, one after the other.</summary>
public sealed partial class DialogManager : IDisposable
{
    /// <summary>Seconds for which a page that can't be opened is asked for.</summary>
    const double patience = 20;

    [Owned(65, Relogin.Drop)] public static partial DialogManager Instance { get; }

    /// <summary>Nobody listens: whoever plays by himself, to test or to show the game.</summary>
    [Scripted] public static bool Silent { get; set; }

    sealed record PlayDialogInfo(int Id, Action<int>? Ended);

    readonly Queue<PlayDialogInfo> mArrangedDialogs = [];
    UIDialogNewPage? mDialogPage;
    Routine? talking;

    /// <summary>How often all talk has been ended; who has waited for his turn since then has lost it.</summary>
    internal int Stops { get; private set; }
    public bool IsDoingDialog { get; private set; }

    /// <param name="cb">Called with the id once the dialogue is over.</param>
    public void PlayDialog(int dialogId, Action<int>? cb = null)
    {
        if (Silent)
        {
            cb?.Invoke(dialogId);
            return;
        }
        mArrangedDialogs.Enqueue(new(dialogId, cb));
        if (IsDoingDialog) return;
        IsDoingDialog = true;
        talking = UIManager.Instance.Run(Play());
    }

    IEnumerator Play()
    {
        var before = Stops;
        while (mArrangedDialogs.TryDequeue(out var next))
        {
            // Scenes may close the picture with dark lines, and so does a dialogue.
            var line = UIManager.Instance.Node.Find("StoryBlackLine") is { IsActive: true } dark ? dark : null;
            line?.Active = false;
            var waited = World.Current.Clock.Seen;
            // Another page may be on its way, or the player hears about his connection.
            while ((mDialogPage = Open(next.Id)) is null && World.Current.Clock.Seen - waited < patience) yield return null;
            while (mDialogPage is { IsDisposed: false, IsWanted: true } page && (!page.IsOpened || page.IsPlaying)) yield return null;
            End();
            line.IfAlive()?.Active = true;
            try { next.Ended?.Invoke(next.Id); }
            catch (Exception problem) { Journal.Exception(problem, $"After dialogue {next.Id}"); }
            // Whoever was called may have ended all talk and begun another.
            if (Stops != before) yield break;
        }
        IsDoingDialog = false;
    }

    static UIDialogNewPage? Open(int id) =>
        UIManager.Instance.OpenPageWithRet(PAGE_ID_DIALOG_NEW, new() { ["dialog_id"] = id, ["overlap"] = true }) as UIDialogNewPage;

    void End()
    {
        var page = mDialogPage;
        mDialogPage = null;
        if (page is { IsDisposed: false }) page.Close();
    }

    /// <summary>Nobody says anything any more, and nobody is called back.</summary>
    public void StopDialog()
    {
        Stops++;
        talking?.Stop();
        mArrangedDialogs.Clear();
        IsDoingDialog = false;
        End();
    }

    public void Dispose() => StopDialog();
}
