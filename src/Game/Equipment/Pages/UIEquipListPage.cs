using System.Collections;

namespace Velmora.Game;

/// <summary>The furnace of the smithy: up to ten pieces at a time are melted for what went into them.</summary>
[Page(PID_EQUIP_LIST, "ui/equipment:ResolveUIPart", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIEquipListPage : UIBasePage
{
    const int most = 10, firstPrecious = 4;
    const string effect = "fx_decomposition_prefab";

    // From green to purple, each with a check that takes its choice back.
    static readonly string[] colours = ["BtnGreen", "BtnBlue", "BtnPurple"];

    [Widget("GrpButton/EquipAmount/Amount")] readonly Label lblAmount = null!;
    [Widget("GrpButton/LblChosen")] readonly Label lblChosen = null!;
    [Widget("GrpButton/BtnGo")] readonly Button btnGo = null!;
    [Widget("GrpResolveDetail")] readonly Node grpResolveDetail = null!;
    [Widget("GrpResolveDetail/ImgFrame/BtnGo")] readonly Button mDecideMeltBtn = null!;

    Cells<EquipItemNew> candidates = null!, melting = null!;
    Cells<VirtualItem> output = null!;
    readonly List<EquipItemNew> mMeltList = [];
    List<VirtualItem> mMaterial = [];

    static EquipDataNew Store => Player.Equip;

    protected override void InitializePage()
    {
        base.InitializePage();
        candidates = Cells<EquipItemNew>("GrpEquipment/ScrollRectContent", piece => piece.EquipID, (cell, piece) =>
        {
            GearCell.Fill(cell["ImgEquipment"], piece, () => Choose(piece));
            cell.Text("LblName", piece.FullName);
            cell.Text("GrpFight/LblFight", piece.EquipFight);
            cell.Show("BtnChoose/Nike", mMeltList.Contains(piece));
            cell.Show("ImgLight", mMeltList.Contains(piece));
            cell.Tap(() => Choose(piece));
        });
        melting = Cells<EquipItemNew>("GrpResolveDetail/ImgFrame/GrpResolve", piece => piece.EquipID,
            (cell, piece) => GearCell.Fill(cell.Node, piece, () => TakeOut(piece)));
        output = Cells<VirtualItem>("GrpResolveDetail/ImgFrame/GrpOutput", item => item.ID, (cell, item) =>
        {
            ItemCell.Fill(cell["Item"], item, "");
            cell.Text("LblNum", ShortNumber.Thousands(item.Count));
        });
        Listen(this, EID_EQUIP_LIST_INFO, e => { if (e.Code == 0) Refill(this, FillList); });
        // What is chosen stays.
        Refills(FillSelect);
        Listen(this, EID_EQUIP_MELT_SUCCESS, OnMelted);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Show();
        if (Store.IsGotEquipItemList) FillList(); else Ask(Store.RequestEquipItemList);
    }

    /// <summary>Begins anew with what is there now. Without anything to melt there is nothing to do here.</summary>
    void FillList()
    {
        mMeltList.Clear();
        var pieces = Store.SortEquipItemListToMelt(Store.AllEquipItem);
        lblAmount.Text = $"{pieces.Count}/{EquipDataNew.EQUIP_MAX_COUNT}";
        grpResolveDetail.Active = false;
        foreach (var name in colours) Checked(name).Active = false;
        if (pieces.Count == 0)
        {
            Close();
            Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_NOTHING_MELT"));
            return;
        }
        candidates.Show(pieces);
        FillSelect();
    }
    Node Checked(string button) => Template.Find($"GrpButton/GrpQuality/{button}/ImgNike")!;

    void FillSelect()
    {
        candidates.Refresh();
        lblChosen.Text = KeywordsMgr.T("MSG_EQUIP_CHOSEN_TO_MELT").Fill(mMeltList.Count, most);
        btnGo.Node.Get<Picture>()?.Grey = mMeltList.Count == 0;
    }

    bool Add(EquipItemNew piece)
    {
        if (mMeltList.Count < most) { mMeltList.Add(piece); return true; }
        Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_HAVE_MAX_MELT"));
        return false;
    }

    void Choose(EquipItemNew piece)
    {
        if (!mMeltList.Remove(piece)) Add(piece);
        FillSelect();
    }

    [Click("GrpButton/GrpQuality/BtnGreen")] void ChooseGreen() => ChooseByQuality(2);
    [Click("GrpButton/GrpQuality/BtnBlue")] void ChooseBlue() => ChooseByQuality(3);
    [Click("GrpButton/GrpQuality/BtnPurple")] void ChoosePurple() => ChooseByQuality(4);

    void ChooseByQuality(int quality)
    {
        var check = Checked(colours[quality - 2]);
        if (check.Active) mMeltList.RemoveAll(piece => piece.Quality == quality);
        else
        {
            var before = mMeltList.Count;
            var full = candidates.Items.Where(piece => piece.Quality == quality && !mMeltList.Contains(piece)).Any(piece => !Add(piece));
            if (mMeltList.Count == before)
            {
                if (!full) Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_NOTHING_SUIT"));
                return;
            }
        }
        check.Active = !check.Active;
        FillSelect();
    }

    [Click("GrpButton/BtnCancel")] void OnClickReturnList() => FillList();

    [Click("GrpButton/BtnGo")]
    void OnClickToMelt()
    {
        if (mMeltList.Count == 0) { Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_NOTHING_SELECT_MELT")); return; }
        FillMeltGet();
        grpResolveDetail.Active = mDecideMeltBtn.Interactable = true;
    }

    void FillMeltGet()
    {
        melting.Show(mMeltList);
        mMaterial = Store.GetMeltMeterials(mMeltList);
        output.Show(mMaterial);
    }

    void TakeOut(EquipItemNew piece)
    {
        // Once the fire burns it is too late.
        if (!mMeltList.Remove(piece)) return;
        if (mMeltList.Count > 0) { FillMeltGet(); return; }
        foreach (var name in colours) Checked(name).Active = false;
        OnCloseMeltGet();
    }

    [Click("GrpResolveDetail/ImgFrame/BtnClose")]
    void OnCloseMeltGet()
    {
        // What burns has been melted already.
        if (burning is { Ended: false }) { burning.Stop(); OnBurnt(); return; }
        FillSelect();
        grpResolveDetail.Active = false;
    }

    [Click("GrpResolveDetail/ImgFrame/BtnGo")]
    void OnClickDecideMelt()
    {
        void LetMelt() => Player.FightTeamData.LetGo(mMeltList, Melt);
        if (!mMeltList.Exists(piece => piece.EquipQuality >= firstPrecious)) LetMelt();
        else Pages.Confirm(KeywordsMgr.T("MSG_EQUIP_PURPLE_MELT"), LetMelt);
    }

    // While the last things from the furnace are still being told, nothing is sent.
    void Melt() => mDecideMeltBtn.Interactable = Ask(() => Store.RequestEquipItemMelt(mMeltList, mMaterial)) != 0;

    void OnMelted(CoreEvent e)
    {
        if (e.Code != 0) { mDecideMeltBtn.Interactable = true; return; }
        mMeltList.Clear();
        if (grpResolveDetail.Active) burning = Run(ShowEffect()); else FillList();
    }

    Routine? burning;
    IEnumerator ShowEffect()
    {
        for (var i = 0; i < melting.Items.Count; i++)
        {
            if (melting.CellOf(i) is not { } cell) continue;
            ShowEffect(effect, cell, 0.6f);
            foreach (var part in cell.Children) if (part.Name != effect) VisibleGO(part, false);
            yield return Wait.Seconds(0.1f);
        }
        yield return Wait.Seconds(0.5f);
        OnBurnt();
    }

    void OnBurnt()
    {
        foreach (var cell in Enumerable.Range(0, melting.Items.Count).Select(melting.CellOf).OfType<Node>())
            foreach (var part in cell.Children) VisibleGO(part, true);
        FillList();
    }
}
