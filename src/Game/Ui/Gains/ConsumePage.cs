namespace Velmora.Game;

/// <summary>
/// Which things of a kind are used up so that another rises. "Best" chooses those that are worth least, and none that were improved.
/// </summary>
public abstract class ConsumePage<T> : UIBasePage where T : VirtualItem
{
    [Opened("needCount")] readonly int needCount;

    private protected List<T> Free { get; set; } = [];
    private protected List<T> Chosen { get; set; } = [];
    private protected int Needed { get; private set; }

    private protected Cells<T?> slots = null!;
    private protected Cells<T> candidates = null!;

    private protected abstract void Fill(Cell cell, T? item, Action tap);
    private protected abstract bool Improved(T item);
    private protected abstract (int, int, int) Worth(T item);
    /// <summary>The player means it.</summary>
    private protected abstract void Take(List<T> items);
    private protected virtual void Sure(T item, Action take) => take();
    private protected virtual (string Slots, string Candidates) Lists => ("ImgFrame/GrpResolve", "ImgFrame/GrpOutput");

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Needed = needCount;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        slots = Cells<T?>(Lists.Slots, item => item ?? (object)"", (cell, item) => Fill(cell, item, () =>
        {
            if (item is not null) Move(item, Chosen, Free);
        }));
        candidates = Cells<T>(Lists.Candidates, item => item, (cell, item) => Fill(cell, item, () =>
        {
            if (Chosen.Count >= Needed)
                Pages.MessagePopUp(KeywordsMgr.T("MSG_GEM_CHOOSE_MAX"));
            else Sure(item, () => Move(item, Free, Chosen));
        }));
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillLists();
        Show();
    }

    void Move(T item, List<T> from, List<T> to)
    {
        if (from.Remove(item)) to.Add(item);
        FillLists();
    }

    void FillLists()
    {
        slots.Show([.. Chosen, .. new T?[Math.Max(Needed - Chosen.Count, 0)]]);
        candidates.Show(Free);
    }

    [Click("ImgFrame/BtnBest")]
    void OnClickBest()
    {
        var best = Free.Where(item => !Improved(item) && Player.FightTeamData.Keeper(item) is null)
            .OrderBy(Worth).Take(Needed - Chosen.Count).ToArray();
        if (best.Length == 0) Pages.MessagePopUp(KeywordsMgr.T(Chosen.Count >= Needed ? "MSG_GEM_CHOOSE_MAX" : "MSG_NOTHING_TO_CHOOSE"));
        foreach (var item in best) Move(item, Free, Chosen);
    }

    [Click("ImgFrame/BtnGo")] private protected virtual void OnClickGo() => Player.FightTeamData.LetGo(Chosen, () => End(Chosen));
    [Click("ImgFrame/BtnClose")] void OnClickClose() => End([]);

    private protected void End(List<T> items)
    {
        Take(items);
        Close();
    }
}
