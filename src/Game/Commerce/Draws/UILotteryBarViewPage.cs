namespace Velmora.Game;

/// <summary>What a draw may bring, the best first, and how likely each thing is.</summary>
public abstract class PoolPage : UIBasePage
{
    static readonly (int Tab, EItemType[] Types)[] kinds =
    [
        (0, [EItemType.FELLOW]), (2, [EItemType.EQUIP]), (3, [EItemType.SOUL]), (4, [EItemType.EQUIP_CONBINE_SCROLL]),
        (5, [EItemType.CONSUMABLE, EItemType.EQUIP_UP_MATERAIL, EItemType.GOLD_ITEM, EItemType.EXP_ITEM]),
    ];

    [Widget("ImgFrame/Title/Text")] readonly Label mTextTitle = null!;
    [Widget("ImgFrame/GrpTap")] readonly Node mGoTap = null!;
    [Widget("ImgFrame/Mask/List/GrpTitle{i}", Count = 6)] readonly Node[] titles = [];

    Cells<VirtualItem> cells = null!;
    List<VirtualItem> pool = [];

    protected PoolPage() => FillsOnce = true;

    protected abstract string Title { get; }
    protected abstract List<VirtualItem> Pool { get; }
    /// <summary>Of all draws the share that brings this thing.</summary>
    protected abstract double Chance(int id);

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("ImgFrame/Mask", item => item.ID, (cell, item) =>
            ItemCell.Fill(cell.Node, item, Percent(Chance(item.ID))));
        pool = Pool;
        mTextTitle.Text = KeywordsMgr.T(Title);
        foreach (var (tab, types) in kinds)
        {
            if (mGoTap.Find<Toggle>($"Tab{tab}") is not { } toggle) continue;
            toggle.Node.Active = pool.Exists(item => Is(item, types));
            SetToggleEventListener(toggle, on => { if (on) FillCurrentInfo(types); });
        }
    }

    protected override void FillContent()
    {
        base.FillContent();
        var (tab, first) = kinds.FirstOrDefault(kind => pool.Exists(item => Is(item, kind.Types)), kinds[0]);
        mGoTap.Find<Toggle>($"Tab{tab}")?.IsOn = true;
        FillCurrentInfo(first);
        Show();
    }

    internal static string Percent(double share) => FormattableString.Invariant($"{share * 100:0.##}%");
    static bool Is(VirtualItem item, EItemType[] types) => types.Contains((EItemType)item.Type);

    /// <summary>Heroes and their souls stand below their mark, equipment below its colour.</summary>
    void FillCurrentInfo(EItemType[] types)
    {
        Func<VirtualItem, int> part = types[0] switch
        {
            EItemType.FELLOW or EItemType.SOUL => item => PlayerActorUtil.GetRoleMarkById(item.ID % PlayerActorUtil.SoulOffset),
            EItemType.EQUIP or EItemType.EQUIP_CONBINE_SCROLL => item => item.Quality,
            _ => _ => 0,
        };
        var parts = pool.Where(item => Is(item, types)).OrderByDescending(Rank).GroupBy(part)
            .OrderByDescending(group => group.Key).Take(titles.Length).ToArray();
        foreach (var (place, title) in titles.Index())
        {
            title.Active = place < parts.Length;
            if (title.Active)
                FillText(title, "Text", $"{Heading(types[0], parts[place].Key)} · {Percent(parts[place].Sum(item => Chance(item.ID)))}");
        }
        cells.Show([.. parts.Select((group, place) => ((IEnumerable<VirtualItem>)group, (Node?)titles[place]))]);
    }

    /// <summary>Among heroes those of the line-up come first, then the stronger.</summary>
    static (bool, int) Rank(VirtualItem item) => item.Type == (int)EItemType.FELLOW
        ? (Player.FellowInventory.GetFellow(item.ID)?.PrepareFight == true, PlayerActor.CreatePlayerActor(item.ID).CompareCombatPower)
        : (false, item.Quality);

    static string Heading(EItemType type, int part) => type switch
    {
        EItemType.FELLOW or EItemType.SOUL => PlayerActorUtil.GetMark(part),
        EItemType.EQUIP => KeywordsMgr.T("LOTTERY_VIEW_EQUIP"),
        EItemType.EQUIP_CONBINE_SCROLL => Quality.Coloured(part switch
        {
            3 => KeywordsMgr.T("LOTTERY_VIEW_BLUE_FRAMEMENT"), 4 => KeywordsMgr.T("LOTTERY_VIEW_PURPLE_FRAMEMENT"),
                5 => KeywordsMgr.T("LOTTERY_VIEW_ORANGE_FRAMEMENT"), _ => "",
        }, part),
        _ => KeywordsMgr.T("LOTTERY_VIEW_MATERIAL"),
    };
}

/// <summary>An order at the tavern.</summary>
[Page(PAGE_ID_LOTTERY_BAR_VIEW, "ui/pages:BarViewUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UILotteryBarViewPage : PoolPage
{
    Dictionary<int, double> odds = [];
    [Opened("boxType")] readonly int BoxType = -1;

    protected override string Title => BoxType == LotteryData.TypeDiamondTen ? "LOTTERY_ADVANCED_PREVIEW" : "LOTTERY_COMMON_PREVIEW";
    protected override List<VirtualItem> Pool => Player.Lottery.GetAllItemsByType(BoxType);
    protected override double Chance(int id) => odds.GetValueOrDefault(id);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (Player.Lottery.GetLotteryGroupItemByType(BoxType) is { } offer) odds = DataTableMgr.Instance.Odds(offer);
    }
}

public abstract class RoomPoolPage : PoolPage
{
    protected abstract RoomLotteryData Data { get; }
    protected override List<VirtualItem> Pool => Data.GetAllItemsByType();
    protected override double Chance(int id) => Data.Room?.Chance(thing => thing.ID == id) ?? 0;
}

/// <summary>The Back Room.</summary>
[Page(PAGE_ID_ACTIVITY_LOTTERY_BAR_VIEW, "ui/pages:BarViewUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIActivityLotteryBarViewPage : RoomPoolPage
{
    protected override RoomLotteryData Data => Player.ActivityLottery;
    protected override string Title => "LOTTERY_ROOM_PREVIEW";
}

/// <summary>The Pattern Room.</summary>
[Page(PAGE_ID_EQUIP_LOTTERY_BAR_VIEW, "ui/pages:BarViewUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIEquipLotteryBarViewPage : RoomPoolPage
{
    protected override RoomLotteryData Data => Player.EquipLottery;
    protected override string Title => "LOTTERY_EQUIP";
}
