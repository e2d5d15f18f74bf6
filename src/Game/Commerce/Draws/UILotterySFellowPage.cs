namespace Velmora.Game;

/// <summary>For enough favour the player chooses what comes.</summary>
public abstract class ChoicePage : UIBasePage
{
    [Widget("ImgFrame/Choose/Available")] readonly Label mAvailableImg = null!;
    [Widget("ImgFrame/Choose/NotAvailable")] readonly Label mUnAvailableImg = null!;
    [Widget("ImgFrame/GrpButton/BtnGet")] readonly Picture mBtnGet = null!;

    Cells<VirtualItem> cells = null!;
    int mNeedFavourable;

    protected abstract int Favour { get; }
    protected abstract int Threshold(int favour);
    protected abstract IEnumerable<VirtualItem> Choices(int favour);
    /// <summary>What a press says while there is too little favour.</summary>
    protected virtual string TooLittle => "LOTTERY_FAVOURABLE_COUNT_GET_FELLOW";
    /// <summary>What stands below the choices on the way there.</summary>
    protected virtual string OnTheWay(int needed) => KeywordsMgr.T(TooLittle).Fill(needed);
    /// <summary>And what stands there when there is enough; else what the template says.</summary>
    protected virtual string? Ready => null;
    /// <summary>Whom or what the player has touched.</summary>
    protected int Chosen => cells.Selected is int id ? id : 0;
    protected virtual string? Title => null;
    /// <summary>What the buttons say, when it isn't somebody who is called.</summary>
    protected virtual (string View, string Get)? Buttons => null;
    /// <summary>What the tables offer for a threshold: heroes may come as their souls, equipment as its patterns.</summary>
    protected abstract ItemData[] Offered(int threshold);
    protected abstract int Request(int id, int threshold);
    protected abstract ProtoItemInfo[] Reward { get; }

    bool Enough => mNeedFavourable > 0 && Favour >= mNeedFavourable;

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("ImgFrame/Global/GrpSFellow", choice => choice.ID, Fill);
        Listen(this, EID_LOTTERY_FAVOURABLE_REWARD, OnLotteryFavourableReward);
    }

    protected override void FillContent()
    {
        base.FillContent();
        mNeedFavourable = Threshold(Favour);
        mAvailableImg.Node.Active = Enough;
        if (Title is { } title) FillText(Template, "ImgFrame/Ribbon/Text", title);
        if (Buttons is { } buttons)
        {
            FillText(Template, "ImgFrame/GrpButton/BtnView/Text", KeywordsMgr.T(buttons.View));
            FillText(Template, "ImgFrame/GrpButton/BtnGet/Text", KeywordsMgr.T(buttons.Get));
        }
        mUnAvailableImg.Node.Active = !Enough;
        mBtnGet.Grey = !Enough;
        VirtualItem[] choices = [.. Choices(Favour)];
        cells.Show(choices, selected: cells.Selected ?? choices.FirstOrDefault()?.ID);
        FillLine(Enough, mNeedFavourable);
        Show();
    }

    /// <summary>What stands below the choices.</summary>
    protected virtual void FillLine(bool enough, int needed)
    {
        if (Ready is { } text) mAvailableImg.Text = text;
        mUnAvailableImg.Text = OnTheWay(needed);
    }

    void Fill(Cell cell, VirtualItem choice)
    {
        cell.Show("GrpFellow", choice is PlayerActor);
        cell.Show("GrpEquip", choice is EquipItemNew);
        if (choice is PlayerActor hero)
        {
            cell.Text("GrpFellow/Name", hero.Name);
            Looks.Put(cell["GrpFellow/HeroPaint"]?.Get<Picture>(), "res/heropaint", $"role-{hero.ID}");
            UIUtility.FillFellowMainType(hero, cell["GrpFellow/Kind"]?.Get<Picture>());
            Looks.Stars(cell["GrpFellow/GrpStar"], hero.Star);
            // Of whoever is aboard already keepsakes come.
            cell.Show("GrpFellow/Aboard", Player.FellowInventory.ContainsID(hero.ID));
            cell.Text("GrpFellow/Aboard", KeywordsMgr.T("LOTTERY_CHOICE_ABOARD").Fill(Intake.Stones(hero.ID)));
        }
        else if (choice is EquipItemNew piece)
        {
            cell.Text("GrpEquip/Name", Quality.Coloured(piece));
            Looks.Put(cell["GrpEquip/EquipPaint"]?.Get<Picture>(), "res/bigequips", piece.ImageName);
        }
        cell.Show("Select", cell.Chosen);
        cell.Tap(() =>
        {
            cells.Select(choice.ID);
            FillLine(Enough, mNeedFavourable);
        });
    }

    [Click("ImgFrame/GrpButton/BtnView")]
    void OnBtnViewClick() { if (cells.Selected is int id) UIMessage.Instance.ShowDetailInfoByID(id, null); }

    [Click("ImgFrame/GrpButton/BtnGet")]
    void OnBtnGetClick()
    {
        if (cells.Selected is not int id) return;
        if (!Enough) { Pages.MessagePopUp(KeywordsMgr.T(TooLittle).Fill(mNeedFavourable)); return; }
        // Souls and patterns are numbered alike, that much above what they become.
        if (Offered(mNeedFavourable) is [{ Type: (int)EItemType.SOUL or (int)EItemType.EQUIP_CONBINE_SCROLL }, ..])
            id += PlayerActorUtil.SoulOffset;
        AskAndWait(() => Request(id, mNeedFavourable));
    }

    void OnLotteryFavourableReward(CoreEvent e)
    {
        if (e.Code != 0 || !IsShow) return;
        var reward = Reward;
        Close();
        RewardProcess.ShowReward(RewardFrom.Lottery, reward);
    }
}

/// <summary>Who joins from the tavern.</summary>
[Page(PAGE_ID_LOTTERY_S_FELLOW_REWARD, "ui/pages:SFellowUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UILotterySFellowPage : ChoicePage
{
    static LotteryData Tavern => Player.Lottery;
    protected override int Favour => Tavern.TotalFavourableExp;
    protected override int Threshold(int favour) => Tavern.GetCurrentFavourableMaxValue(favour);
    protected override IEnumerable<VirtualItem> Choices(int favour) => Tavern.GetPlayerActorListByFavourable(favour);
    protected override ItemData[] Offered(int threshold) => DataTableMgr.Instance.GetLotteryFavourableTable(threshold)?.AddItemList ?? [];
    protected override int Request(int id, int threshold) => Tavern.RequestLotteryFavourableReward(id, threshold);
    protected override ProtoItemInfo[] Reward => Tavern.FavourableReward;

    /// <summary>Whoever could call somebody now hears whom more favour would bring.</summary>
    protected override string? Ready => LotteryData.GetNextFavourableValue(Favour) is > 0 and var next
        ? KeywordsMgr.T("LOTTERY_FAVOURABLE_NEXT").Fill(next) : null;
}

public abstract class RoomChoicePage : ChoicePage
{
    protected abstract RoomLotteryData Data { get; }
    protected override int Favour => Data.TotalFavourableExp;
    protected override int Threshold(int favour) => Data.GetCurrentFavourableMaxValue(favour);
    protected override ItemData[] Offered(int threshold) => Data.Room?.Choices[threshold]?.RewardItemList ?? [];
    protected override int Request(int id, int threshold) => Data.RequestLotteryFavourableReward(id, threshold);
    protected override ProtoItemInfo[] Reward => Data.Chosen;
}

/// <summary>Who comes out from behind the curtain.</summary>
[Page(PAGE_ID_ACTIVITY_LOTTERY_S_FELLOW_REWARD, "ui/pages:SFellowUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIActivityLotterySFellowPage : RoomChoicePage
{
    protected override RoomLotteryData Data => Player.ActivityLottery;
    protected override IEnumerable<VirtualItem> Choices(int favour) => Player.ActivityLottery.GetPlayerActorListByFavourable(favour);
    protected override string TooLittle => "MSG_ACTIVITY_PUB_FAVOURABLE_COUNT_GET_FELLOW";
    protected override void FillLine(bool enough, int needed)
    {
        var line = Template.Find("ImgFrame/Choose/GrpMark")!;
        foreach (var other in line.Parent!.Children) other.Active = other == line && Chosen != 0;
        // The names of the texts say the opposite of what they are for.
        var key = $"MSG_ACTIVITY_PUB_FAVOURABLE_{(enough ? "NOT_ENOUGH" : "ENOUGH")}_";
        FillText(line, "LblFront", KeywordsMgr.T(key + "FRONT").Fill(needed));
        FillText(line, "LblBack", Player.FellowInventory.ContainsID(Chosen) ? KeywordsMgr.T("MSG_ACTIVITY_PUB_FAVOURABLE_ABOARD")
            : KeywordsMgr.T(key + "BACK").Fill(PlayerActorUtil.GetSoulToFellow(Chosen)));
        UIUtility.FillFellowMark(Chosen, line.Find<Picture>("ImageMark"));
    }
    protected override string? Title => Choices(Favour).FirstOrDefault() is PlayerActor guest
        ? KeywordsMgr.T("MSG_ACTIVITY_PUB_FAVOURABLE_TITLE").Fill(PlayerActorUtil.GetMark(guest.RoleMark)) : null;
}

/// <summary>Which piece comes out of the crate.</summary>
[Page(PAGE_ID_EQUIP_LOTTERY_S_FELLOW_REWARD, "ui/pages:SFellowUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIEquipLotterySFellowPage : RoomChoicePage
{
    protected override RoomLotteryData Data => Player.EquipLottery;
    protected override IEnumerable<VirtualItem> Choices(int favour) => Player.EquipLottery.GetEquipListByFavourable(favour);
    protected override string TooLittle => "MSG_EQUIP_PUB_FAVOURABLE_COUNT_GET_FELLOW";
    protected override string Ready => KeywordsMgr.T("MSG_EQUIP_PUB_FAVOURABLE_NOT_ENOUGH_MID");
    protected override string OnTheWay(int needed) => KeywordsMgr.T("MSG_EQUIP_PUB_FAVOURABLE_ENOUGH_MID").Fill(needed);
    protected override string? Title => KeywordsMgr.T("MSG_EQUIP_PUB_FAVOURABLE_TITLE");
    protected override (string, string)? Buttons => ("ROOM_VIEW_PIECE", "ROOM_TAKE_PIECE");
}
