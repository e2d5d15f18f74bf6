namespace Velmora.Game;

/// <summary>Everything that can be said about a gem: what it gives, what awakes in it, and what is told of it.</summary>
public abstract class GemSheetPage : UIBasePage
{
    const string list = "ImgFrame/ImgDetailBG/Mask/List/";
    static readonly Colour awake = new(0.16f, 0.10f, 0.02f), asleep = new(0.42f, 0.37f, 0.30f);

    [Widget("ImgFrame/GrpTreasure/Name")] readonly Label lblName = null!;
    [Widget("ImgFrame/GrpTreasure/ImgTreasure")] readonly Picture picture = null!;
    [Widget(list + "Story/GrpStory/Text")] readonly Label lblStory = null!;

    Cells<int> attributes = null!, extras = null!;
    private protected GemItem Gem { get; set; } = null!;
    /// <summary>It is somebody's, and not only a kind of gem.</summary>
    private protected abstract bool IsReal { get; }

    protected override void InitializePage()
    {
        base.InitializePage();
        attributes = Cells<int>(list + "Attribute/GrpAttribute", id => id, (cell, id) =>
        {
            cell.Text("Kind", PlayerActorUtil.GetAttrName(id));
            cell.Text("LblProperty", PlayerActorUtil.GetAttrValueDes(id, Gem.GetAttr(id), 0));
        });
        extras = Cells<int>(list + "Intensify/GrpIntensify", level => level, (cell, level) =>
        {
            cell.Text("Level", KeywordsMgr.T("MSG_GEM_ACTIVE_LEVEL").Fill(level));
            cell.Text("LblProperty", Gem.GetExtraAttrDes(level));
            foreach (var name in (string[])["Level", "LblProperty"])
                cell[name]?.Get<Label>()?.Colour = IsReal && Gem.Level >= level ? awake : asleep;
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillGemInfo();
        Show();
    }

    private protected virtual void FillGemInfo()
    {
        lblName.Text = Quality.Coloured(Gem);
        Looks.Put(picture, "ui/treasure", Gem.LargeIconName);
        attributes.Show([Gem.MainAttrType, Gem.FightAttrType]);
        extras.Show(Gem.ExtraAttrStar);
        lblStory.Text = Gem.Description;
    }
}

/// <summary>What a gem is, wherever it or a part of it is shown.</summary>
[Page(PAGE_ID_PUBLIC_GEM_INFO, "ui/commprefab:PublicTreasureInfoUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UITipsPublicGemInfoPage : GemSheetPage
{
    [Opened("gemId")] readonly GemItem? held;
    [Opened("itemId")] readonly int id;

    private protected override bool IsReal => Gem.GemID != 0;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        var whole = VirtualItem.GetItemType(id) == (int)EItemType.GEM_FRAGMENT ? Player.GemMgr.GetGemByGemFragmentID(id) : id;
        if (held is null && DataTableMgr.Instance.GetItemTable(whole) is null) Close(); else Gem = held ?? new(whole, 0, 0);
    }

    [Click("ImgFrame/BtnClose")] void OnBtnCloseClick() => Close();

    public override int Close(JsonValue? parameter = null)
    {
        UIMessage.Instance.BShowing = false;
        return base.Close(parameter);
    }
}

/// <summary>The gem that somebody in a line-up wears, and what can be done with it.</summary>
[Page(PAGE_ID_GEM_INFO, "ui/dungeon:TeamTreasureUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIGemInfoPage : GemSheetPage
{
    [Opened("gem")] readonly GemItem openedGem = null!;
    [Opened("isOtherPlayer")] readonly bool mIsOtherPlayer;

    const string buttons = "ImgFrame/GrpFunctionButton";

    [Widget(buttons)] readonly Node grpButtons = null!;
    private protected override bool IsReal => true;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Gem = openedGem;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_EQUIP_GEM_SUCCESS, e => { if (e.Code == 0) Close(); });
    }

    private protected override void FillGemInfo()
    {
        base.FillGemInfo();
        grpButtons.Active = !mIsOtherPlayer;
        if (mIsOtherPlayer) return;
        RedPointMgr.Put(grpButtons.Find("BtnStrengthening"), ERD_TREASURE_LIST_GREW, Gem.GemID, place: ERD_TEAM_GEM_AWAKE);
        RedPointMgr.Put(grpButtons.Find("BtnChange"), ERD_TEAM_GEM_CHANGE, Gem.GemID);
    }

    void OpenGem(int tab) => Pages.OpenPage(PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = Gem.GemID, ["opentype"] = tab });
    [Click(buttons + "/BtnStrengthening")] void OnClickStrngthGem() => OpenGem(UIGemDetailInfo.TypeQualityUp);
    [Click(buttons + "/Blessing")] void OnClickBlessGem() => OpenGem(UIGemDetailInfo.TypeBless);
    [Click(buttons + "/BtnDisembarking")]
    void OnClickUnEquipGem() { if (Gem.Equiped) Ask(() => Player.FightTeamData.SwitchActorGem(Gem.WearFellow, 0, Gem.GemID)); }
    [Click("ImgFrame/BtnClose")] void OnBtnCloseClick() => Close();

    [Click(buttons + "/BtnChange")]
    void OnClickChangeGem()
    {
        var wanted = new JsonValue { ["overlap"] = true, ["actorid"] = Gem.WearFellow };
        Close();
        Pages.OpenWhenIdle(PAGE_ID_CHANGE_GEM_LIST, wanted);
    }
}
