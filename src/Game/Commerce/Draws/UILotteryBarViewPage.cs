namespace Velmora.Game;

/// <summary>What an order at the tavern may bring, the best first.</summary>
[Page(PAGE_ID_LOTTERY_BAR_VIEW, "ui/pages:BarViewUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UILotteryBarViewPage : UIBasePage
{
    static readonly (int Tab, EItemType[] Types)[] kinds =
    [
        (0, [EItemType.FELLOW]), (3, [EItemType.SOUL]), (4, [EItemType.EQUIP_CONBINE_SCROLL]), (5, [EItemType.CONSUMABLE, EItemType.EQUIP_UP_MATERAIL, EItemType.GOLD_ITEM, EItemType.EXP_ITEM]),
    ];

    [Widget("ImgFrame/Title/Text")] readonly Label mTextTitle = null!;
    [Widget("ImgFrame/GrpTap")] readonly Node mGoTap = null!;
    [Widget("ImgFrame/Mask/List/GrpTitle{i}", Count = 6)] readonly Node[] titles = [];

    Cells<VirtualItem> cells = null!;
    List<VirtualItem> pool = [];
    int mBoxType = -1;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mBoxType = OpenPara?.Int("boxType", -1) ?? -1;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<VirtualItem>("ImgFrame/Mask", item => item.ID, (cell, item) => ItemCell.Fill(cell.Node, item, ""));
        pool = Player.Lottery.GetAllItemsByType(mBoxType);
        mTextTitle.Text = KeywordsMgr.T(mBoxType == LotteryData.TypeDiamondTen ? "LOTTERY_ADVANCED_PREVIEW" : "LOTTERY_COMMON_PREVIEW");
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
        var (_, first) = kinds.FirstOrDefault(kind => pool.Exists(item => Is(item, kind.Types)), kinds[0]);
        FillCurrentInfo(first);
        Show();
    }

    static bool Is(VirtualItem item, EItemType[] types) => types.Contains((EItemType)item.Type);

    /// <summary>Heroes and their souls stand below their mark, patterns below their colour.</summary>
    void FillCurrentInfo(EItemType[] types)
    {
        Func<VirtualItem, int> part = types[0] switch
        {
            EItemType.FELLOW or EItemType.SOUL => item => PlayerActorUtil.GetRoleMarkById(item.ID % PlayerActorUtil.SoulOffset),
            EItemType.EQUIP_CONBINE_SCROLL => item => item.Quality,
            _ => _ => 0,
        };
        var parts = pool.Where(item => Is(item, types)).OrderByDescending(item => item.Quality).GroupBy(part).OrderByDescending(group => group.Key).Take(titles.Length).ToArray();
        foreach (var (place, title) in titles.Index())
        {
            title.Active = place < parts.Length;
            if (title.Active) FillText(title, "Text", Title(types[0], parts[place].Key));
        }
        cells.Show([.. parts.Select((group, place) => ((IEnumerable<VirtualItem>)group, (Node?)titles[place]))]);
    }

    static string Title(EItemType type, int part) => type switch
    {
        EItemType.FELLOW or EItemType.SOUL => PlayerActorUtil.GetMark(part),
        EItemType.EQUIP_CONBINE_SCROLL => Quality.Coloured(part switch
        {
            3 => KeywordsMgr.T("LOTTERY_VIEW_BLUE_FRAMEMENT"), 4 => KeywordsMgr.T("LOTTERY_VIEW_PURPLE_FRAMEMENT"), 5 => KeywordsMgr.T("LOTTERY_VIEW_ORANGE_FRAMEMENT"), _ => "",
        }, part),
        _ => KeywordsMgr.T("LOTTERY_VIEW_MATERIAL"),
    };
}
