namespace Velmora.Game;

/// <summary>One gem on its cushion: the others at the left, what lets it shine more at the right.</summary>
[Page(PAGE_ID_GEM_DETAIL_INFO, "ui/treasure:TreasureDetailUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed partial class UIGemDetailInfo : UIBasePage
{
    [Opened("id")] readonly GemItem openedGem = null!;
    [Opened("opentype")] readonly int opentype = TypeQualityUp;
    [Opened("teampage")] readonly bool fromTeam;

    public const int TypeBless = 1, TypeQualityUp = 2;

    [Widget("ImgEquipment")] readonly Picture picture = null!;
    [Widget("ImgGBInfo/GrpInfo/GrpName/Text")] readonly Label lblName = null!;
    [Widget("GrpHeroUse/Text")] readonly Label lblUser = null!;
    [Widget("ImgBGFight/GrpAmount/Text")] readonly Label lblPower = null!;
    [Widget("BtnRelife")] readonly Node btnReset = null!;
    [Widget("GrpButton")] readonly Node grpButton = null!;
    [Widget("ImgFrame")] readonly Node imgFrame = null!;
    [Widget("GrpRight")] readonly Node grpRight = null!;
    [Widget("TabAll/Tab1")] readonly Toggle tabWake = null!;
    [Widget("TabAll/Tab2")] readonly Toggle tabBless = null!;

    static GemData Store => Player.GemMgr;
    Cells<GemItem> gems = null!;
    Tabs tabs = null!;
    Node? glow;

    public GemItem Gem { get; private set; } = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Gem = openedGem;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        gems = Cells<GemItem>("ImgFrame/ScrollRectContent", gem => gem.GemID, (cell, gem) =>
        {
            ItemCell.Fill(cell["ImgEquipment"], gem, gem.Plus, () => Choose(gem));
            cell.Show("ImgEquipment/ImgBar", gem.Equiped);
            cell.Show("ImgEquipment/ImgLight", gem == Gem);
            cell.Mark(ERD_TREASURE_LIST_GREW, gem.GemID);
        });
        tabs = new(this, grpRight, (tabWake, new GemWakePart(this)), (tabBless, new GemBlessPart(this)));
        PrepareChange();
        Listen(this, EID_UI_REFRESH, e => { if (e.Code == 0) Refill(this, FillGemInfo); });
        Refills(FillGemInfo, EID_GEM_CONSUME_CHANGE);
        Listen(this, EID_GEM_RESET, e =>
        {
            if (e.Code != 0) return;
            Refill(this, FillGemInfo);
            if (tabs.Panel is GemWakePart) Shine();
        });
        // Whoever has taken it off is somewhere else.
        Listen(this, EID_EQUIP_GEM_SUCCESS, e => { if (e.Code == 0) Close(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillGemInfo();
        Show();
        gems.ScrollTo(Gem.GemID);
        tabs.Open(opentype == TypeBless ? 1 : 0);
    }

    void Choose(GemItem gem)
    {
        if (Presenting || gem == Gem) return;
        Gem = gem;
        grpChange.Active = false;
        FillGemInfo();
        lblPower.Node.Get<NumTextJump>()?.Rest();
    }

    /// <summary>Everything that is shown of the gem.</summary>
    internal void FillGemInfo()
    {
        Gem.IsNew = false;
        lblName.Text = Quality.Coloured(Gem);
        lblUser.Text = Gem.Equiped ? KeywordsMgr.T("MSG_BADGE_EQUIP_BY").Fill(PlayerActorUtil.GetRoleName(Gem.WearFellow)) : "";
        btnReset.Active = Gem.Level > 0;
        lblPower.Text = $"{Gem.FightPower}";
        grpButton.Active = fromTeam && Gem.Equiped;
        imgFrame.Active = !grpButton.Active;
        Looks.Put(picture, "ui/treasure", Gem.LargeIconName);
        // The same light shines on.
        if (glow.IfAlive()?.Name != Gem.EffectName)
        {
            glow.IfAlive()?.Active = false;
            glow = Gem.EffectName.Length > 0 ? ShowEffect(Gem.EffectName, picture.Node) : null;
        }
        gems.Update(Store.AllGems);
        RedPointMgr.Put(tabWake.Node, ERD_TREASURE_LIST_GREW, Gem.GemID);
        tabs.Panel?.Refresh();
    }

    [Click("ImgGBInfo/GrpInfo/BtnContent")]
    void OnClickShowInfo() => Pages.OpenOverlapPage(PAGE_ID_PUBLIC_GEM_INFO, new() { ["gemId"] = Gem.GemID });
    [Click("BtnRelife")] void OnClickReset() => Pages.OpenOverlapPage(PAGE_ID_GEM_RESET, new() { ["id"] = Gem.GemID });
    [Click("GrpButton/BtnOff")]
    void OnClickUnEquipGem() { if (Gem.Equiped) Ask(() => Player.FightTeamData.SwitchActorGem(Gem.WearFellow, 0, Gem.GemID)); }

    [Click("GrpButton/BtnChange")]
    void OnClickChangeGem()
    {
        if (Store.HaveUnEquipedGem)
            Pages.OpenOverlapPage(PAGE_ID_CHANGE_GEM_LIST, new() { ["actorid"] = Gem.WearFellow });
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_BUILDTEAM_NO_OTHER_GEM"));
    }

    public override void ConnectionLost(int type)
    {
        base.ConnectionLost(type);
        Gem.IsRequesting = Player.FightTeamData.IsRequesting = false;
    }
}
