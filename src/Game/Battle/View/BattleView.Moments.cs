using System.Collections;

namespace Velmora.Game;

// What borrows the screen from the fight.
partial class BattleView
{
    ScreenLoans? loans;

    /// <summary>Whatever wants the screen for a while takes it here; see <see cref="Borrowed"/>.</summary>
    public ScreenLoans Loans => loans ??= new(Share);
    /// <summary>The player has stopped the fight; what has the screen waits too.</summary>
    public bool IsPausedByPlayer { get; private set; }

    /// <summary>Runs a moment that has the screen from its first step to its last, however it ends.</summary>
    public ScreenLoan Perform(string name, Borrowed what, float most, IEnumerator course, Action? ended = null, Fighter? of = null)
    {
        Routine? running = null;
        var loan = Loans.Lend(name, what, most, null, End, of);
        running = Run(Course());
        if (loan.IsOver) running.Stop();
        return loan;

        IEnumerator Course() { using (loan) yield return course; }
        void End()
        {
            running?.Stop();
            ended?.Invoke();
        }
    }

    /// <summary>A page for such a moment, over the battle screen and below all others. It is hidden at first.</summary>
    internal static Node Place(Template template)
    {
        const int order = 5;
        var page = template.Root.Copy(null, active: false);
        (page.LocalScale, page.NeedBox().Size) = (new(1 / Drawing.UnitsPerWorld), new(Drawing.Width, Drawing.Height));
        var surface = page.Need<Surface>();
        (surface.Override, surface.SortOrder) = (true, order);
        page.Need<GraphicRaycaster>();
        return page;
    }

    public void DoPause(bool pause)
    {
        IsPausedByPlayer = pause;
        Share();
    }

    /// <summary>Brings fight, camera and effects in line with what is lent.</summary>
    protected virtual void Share()
    {
        TimeScaleManager.Instance.DoPause(IsPausedByPlayer || Loans.Has(Borrowed.Time));
        if (Battle is not { } battle) return;
        battle.IsPaused = IsPausedByPlayer || Loans.Has(Borrowed.Fight | Borrowed.Time);
        BattleLayers.Effects = battle.IsShowToRenderTexture ? BattleLayers.InPage
            : Loans.Has(Borrowed.Effects) ? BattleLayers.Fighters : BattleLayers.Usual;
        if (Camera is not { } camera) return;
        camera.Enabled = !Loans.Has(Borrowed.Steering | Borrowed.Picture);
        camera.RealCamera.Enabled = !Loans.Has(Borrowed.Picture);
    }

    void IBattleListener.OnSoloMode(Fighter? fighter)
    {
        const float longest = 20, rush = 0.35f;
        solo?.End();
        solo = fighter is null ? null
            : Loans.Lend("an ultimate skill", Borrowed.Panels | Borrowed.Effects, longest, ended: () => Camera?.StopBlur());
        if (fighter is null || Camera is not { } camera) return;
        camera.StartBlur();
        Later(rush, () => { if (camera.IsAlive) camera.StopBlur(); });
    }
    ScreenLoan? solo;
}
