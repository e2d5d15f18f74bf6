using System.Collections;

namespace Velmora.Game;

// Up to ten gems that nobody wears go into the fire together.
partial class UIGemListPage
{
    const int most = 10, awake = 4, plain = 3;
    const string effect = "fx_decomposition_prefab", bar = middle + "GrpBtn/", fire = "GrpResolveDetail/ImgFrame/",
        really = "GrpResolveConfirm/ImgFrame/";

    // Each button with the quality that it chooses.
    static readonly (string Button, int Quality)[] colours = [("BtnGreen", 3), ("BtnBlue", 4), ("BtnPurple", 5)];

    [Widget("GrpResolveDetail")] readonly Node grpResolveDetail = null!;
    [Widget("GrpResolveConfirm")] readonly Node grpResolveConfirm = null!;
    [Widget(fire + "BtnGo")] readonly Button mDecideMeltBtn = null!;

    readonly List<GemItem> mMeltList = [];
    // Qualities that were chosen as a whole.
    readonly HashSet<int> ticked = [];
    Cells<GemItem> melting = null!, woken = null!;
    Cells<VirtualItem> output = null!;

    void PrepareMelting()
    {
        melting = Cells<GemItem>(fire + "GrpResolve/Mask/List", gem => gem.GemID, (cell, gem) =>
        {
            ItemCell.Fill(cell["GrpAnimation"], gem, "", () => TakeOut(gem));
            cell.Text("GrpAnimation/LblLv", gem.Plus);
            cell.Tap("GrpAnimation/BtnClear", () => TakeOut(gem));
        });
        output = Cells<VirtualItem>(fire + "GrpOutput/Mask/List", item => item.ID, (cell, item) =>
        {
            ItemCell.Fill(cell.Node, item, "");
            cell.Text("LblNum", ShortNumber.Thousands(item.Count));
        });
        woken = Cells<GemItem>(really + "GrpOutput/Mask/List", gem => gem.GemID, (cell, gem) =>
        {
            ItemCell.Fill(cell.Node, gem, "");
            cell.Text("LblNum", gem.Plus);
        });
        foreach (var (button, quality) in colours)
            SetButtonEventListener(Template.Find<Button>(bar + button), () => ChooseByQuality(quality));
        Listen(this, EID_GEM_MELT_SUCCESS, OnMelted);
    }

    /// <summary>The least precious first.</summary>
    static List<GemItem> MeltOrder() => [.. Store.GetAllGemsNotWear().OrderBy(gem => (gem.GemQuality, gem.Level, gem.GemID))];
    /// <summary>Too much has gone into it.</summary>
    static bool IsLocked(GemItem gem) => gem.Level >= awake && gem.Quality != plain;

    void FillChoice()
    {
        ticked.RemoveWhere(quality => !mMeltList.Exists(gem => gem.Quality == quality));
        foreach (var (button, quality) in colours) Template.Find($"{bar}{button}/ImgNike")?.Active = ticked.Contains(quality);
        Template.Find<Picture>(bar + "BtnGo")?.Grey = mMeltList.Count == 0;
    }

    bool Add(GemItem gem)
    {
        if (mMeltList.Count < most) { mMeltList.Add(gem); return true; }
        Pages.MessagePopUp(KeywordsMgr.T("MSG_GEM_HAVE_MAX_MELT"));
        return false;
    }

    void Choose(GemItem gem)
    {
        if (IsLocked(gem) || !mMeltList.Remove(gem) && !Add(gem)) return;
        gems.Refresh(gem);
        FillChoice();
    }

    void ChooseByQuality(int quality)
    {
        if (ticked.Remove(quality)) mMeltList.RemoveAll(gem => gem.Quality == quality);
        else
        {
            var suited = gems.Items.Where(gem => gem.Quality == quality && !mMeltList.Contains(gem)).ToArray();
            if (suited.Length == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_GEM_NOTHING_SUIT"));
            foreach (var gem in suited.Where(gem => !IsLocked(gem)))
            {
                if (!Add(gem)) break;
                ticked.Add(quality);
            }
        }
        gems.Refresh();
        FillChoice();
    }

    [Click(bar + "BtnCancel")]
    void OnClickReturnList()
    {
        mMeltList.Clear();
        FillAllGemInfo();
    }

    /// <summary>Whatever has woken already is shown once more.</summary>
    [Click(bar + "BtnGo")]
    void OnClickToMelt()
    {
        var improved = mMeltList.FindAll(gem => gem.Level > 0);
        if (mMeltList.Count == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_GEM_NOTHING_SELECT_MELT"));
        else if (improved.Count == 0) FillMeltGet();
        else
        {
            woken.Show(improved);
            FillText(Template, really + "Text", KeywordsMgr.T("MSG_GEM_MELT_CONFIRM").Fill(ColorInfo.red, improved.Count));
            grpResolveConfirm.Active = true;
        }
    }
    [Click(really + "BtnClose")] void OnCloseConfirm() => grpResolveConfirm.Active = false;
    [Click(really + "BtnGo")]
    void OnClickDecideConfirm()
    {
        OnCloseConfirm();
        FillMeltGet();
    }

    void FillMeltGet()
    {
        melting.Show(mMeltList);
        output.Show(Store.GetMeltMeterials(mMeltList));
        grpResolveDetail.Active = mDecideMeltBtn.Interactable = true;
    }

    void TakeOut(GemItem gem)
    {
        // Once the fire burns it is too late.
        if (!mMeltList.Remove(gem)) return;
        if (mMeltList.Count > 0) FillMeltGet(); else OnCloseMeltGet();
    }

    [Click(fire + "BtnClose")]
    void OnCloseMeltGet()
    {
        burning?.Stop();
        grpResolveDetail.Active = false;
        FillAllGemInfo();
    }

    [Click(fire + "BtnGo")]
    void OnClickDecideMelt() => Player.FightTeamData.LetGo(mMeltList, Melt);
    void Melt() =>
        mDecideMeltBtn.Interactable = Ask(() => Store.RequestGemItemMelt([.. mMeltList.Select(gem => gem.GemID)])) != RPCCallRecord.Sent;

    void OnMelted(CoreEvent e)
    {
        if (e.Code != 0) { mDecideMeltBtn.Interactable = true; return; }
        mMeltList.Clear();
        if (grpResolveDetail.Active) burning = Run(Burn()); else FillAllGemInfo();
    }
    Routine? burning;

    IEnumerator Burn()
    {
        Node[] gone = [.. Enumerable.Range(0, melting.Items.Count).Select(melting.CellOf).OfType<Node>()];
        try
        {
            foreach (var cell in gone)
            {
                ShowEffect(effect, cell, 0.6f);
                VisibleGO(cell.Find("GrpAnimation"), false);
                yield return Wait.Seconds(0.1f);
            }
            yield return Wait.Seconds(0.5f);
        }
        finally { foreach (var cell in gone) VisibleGO(cell.Find("GrpAnimation"), true); }
        OnCloseMeltGet();
    }
}
