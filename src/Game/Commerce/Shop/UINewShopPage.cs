namespace Velmora.Game;

/// <summary>
/// Ebb Street with all its shops. "shopType" says which one is shown first, "showTab" at which of its counters.
/// </summary>
[Page(PAGE_ID_SHOP, "ui/pages:ShopUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed partial class UINewShopPage : UIBasePage
{
    [Opened("shopType")] readonly int shopType = ShopData.TypeWholesale;
    [Opened("showTab")] readonly int shown = -1;
    [Opened("findItemID")] readonly int sought;

    const int groups = 3;

    [Widget("ContentPanel/GrpTap")] readonly Node mTabParent = null!;
    [Widget("ContentPanel/GrpTap/Tab")] readonly Node tabTemplate = null!;
    [Widget("ContentPanel/GrpTapAdventure")] readonly Node grpCounters = null!;
    [Widget("ContentPanel/GrpTapAdventure/Tab{i}", Count = 3)] readonly Toggle[] counters = [];
    [Widget("ContentPanel/ScrollRectContent")] readonly Node mScroll = null!;
    [Widget("ContentPanel/GrpGroup")] readonly Node grpGroup = null!;
    [Widget("ContentPanel/LblNothing")] readonly Node lblNothing = null!;
    [Widget("ContentPanel/GrpSay/LblSay")] readonly Label lblSay = null!;

    readonly Dictionary<int, Toggle> tabs = [];
    Cells<ShopItem> wares = null!;
    int mShopType, mCurrentShowTabIndex, mCurrentGroupID;
    IReadOnlyList<PlayerActor> mActors = [];
    Dictionary<int, int> mNeedItemDic = [];
    // Another request was on its way; a sold-out shop has been asked for more.
    bool waits, mSellRefresh;

    static ShopData Shop => Player.Shop;
    ShopKind Kind => ShopKind.Of(mShopType);
    bool Filtered => mShopType == ShopData.TypeAdventure;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mShopType = shopType;
        // Whoever looks for something finds it before him.
        if (Filtered) mCurrentShowTabIndex = shown >= 0 ? shown
            : VirtualItem.Creator(sought) is { } wanted ? IslandGoods.TabOf(wanted) : 0;
        else if (Kind.Counters.ElementAtOrDefault(shown) is > 0 and var counter) mShopType = counter;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        mActors = Player.FightTeamData.Shown?.Actors.ToArray() ?? [];
        mNeedItemDic = ShopMark.Needs(mActors);
        wares = Cells<ShopItem>("ContentPanel/ScrollRectContent", good => good, Fill);
        foreach (var shop in Shop.ShopInfoList.Where(shop => !ShopKind.Of(shop.shopType).IsCounter && ShopData.IsOpen(shop)))
        {
            var tab = tabTemplate.Copy(mTabParent);
            tab.Name = $"Tab{shop.shopType}";
            foreach (var label in tab.Below<Label>(inactive: true)) label.Text = shop.shopName;
            SetToggleEventListener(tabs[shop.shopType] = tab.Get<Toggle>()!, on =>
            {
                if (on && shop.shopType != Kind.Tab) Visit(shop.shopType);
            });
        }
        tabTemplate.Active = false;
        panel = new(this, grpSell, Buy) { Left = good => good.Left / Step(good) };
        Listen(this, EID_SHOP_LIST_INFO, OnRequestShopList, When.Shown);
        Listen(this, EID_UI_REFRESH, e => { if (e.Code == 0) Refill(this, FillPrices); }, When.Shown);
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => Refill(this, FillRefresh));
        Listen(this, EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_LIST, e => { if (e.Code == 0 && Filtered) Refill(this, wares.Refresh); });
        Refills(() =>
        {
            FillItemList();
            panel.Keep(wares.Items);
        });
        Listen(this, EID_CLOSE_GUILD, e => { if (e.Code == 0) LeaveGuild(); });
        // The Back Door has grown.
        Listen(this, EID_Guild_Info, e => { if (e.Code == 0) Refill(this, FillPrices); }, When.Shown);
        mCurrentGroupID = Math.Max(DataTableMgr.Instance.GetShopTable(Kind.Tab)?.ShowGroupId ?? 1, 1);
    }

    protected override void FillContent()
    {
        base.FillContent();
        grpGroup.Active = Enumerable.Range(1, groups).Count(group => Shop.GetShopTypesByGroupType(group).Count > 0) > 1;
        Visit(mShopType, mCurrentShowTabIndex);
        Show();
        // The sisters take what is only good for gold before they sell anything.
        if (Player.Inventory.GetAllItems().Exists(item => item.Type == (int)EItemType.GOLD_ITEM))
            Pages.OpenOverlapPage(PAGE_ID_SHOP_SELL_GOLD, null);
    }

    /// <summary>Goes to another shop or counter.</summary>
    void Visit(int shop, int filter = 0)
    {
        (mShopType, mCurrentShowTabIndex, mSellRefresh) = (shop, filter, false);
        panel.Close();
        var (kind, open) = (Kind, Shop.GetShopTypesByGroupType(mCurrentGroupID));
        foreach (var (type, tab) in tabs)
        {
            tab.Node.Active = open.Contains(type);
            tab.IsOn = type == kind.Tab;
        }
        var names = kind.Tab switch
        {
            ShopData.TypeWholesale => "COMMON",
            ShopData.TypeGuild => "GUILD",
            ShopData.TypeAdventure => "ADVENTURE",
            _ => null,
        };
        grpCounters.Active = names is not null;
        mScroll.NeedBox().PlaceAt(336, names is null ? 144 : 196, 912, names is null ? 544 : 492);
        var shown = Filtered ? filter : Array.IndexOf(kind.Counters, shop);
        foreach (var (place, counter) in counters.Index())
        {
            if (names is not null) foreach (var label in counter.Node.Below<Label>(inactive: true))
                label.Text = KeywordsMgr.T($"MSG_SHOP_{names}_TAB{place}");
            counter.IsOn = place == shown;
        }
        lblSay.Text = KeywordsMgr.T($"MSG_SHOP_SAYS{kind.Tab}");
        FillPurse();
        if (Filtered) IslandGoods.Learn();
        FillItemList();
        if (wares.Items.Count > 0) wares.ScrollTo(wares.Items[0]);
    }

    [Click("ContentPanel/GrpTapAdventure/Tab{i}", Count = 3)]
    void OnClickTab(int counter)
    {
        if (Filtered) { if (counter != mCurrentShowTabIndex) Visit(mShopType, counter); }
        else if (Kind.Counters.ElementAtOrDefault(counter) is > 0 and var shop && shop != mShopType) Visit(shop);
    }

    [Click("ContentPanel/GrpGroup/BtnArrowLeft")] void OnClickGroupBefore() => Turn(-1);
    [Click("ContentPanel/GrpGroup/BtnArrowRight")] void OnClickGroupNext() => Turn(1);
    /// <summary>To the next street that has a shop.</summary>
    void Turn(int by)
    {
        for (var group = Next(mCurrentGroupID); group != mCurrentGroupID; group = Next(group))
        {
            if (Shop.GetShopTypesByGroupType(group) is not [var first, ..]) continue;
            mCurrentGroupID = group;
            Visit(first);
            return;
        }
        int Next(int group) => (group - 1 + by + groups) % groups + 1;
    }

    void LeaveGuild()
    {
        if (tabs.TryGetValue(ShopData.TypeGuild, out var tab)) tab.Node.Active = false;
        if (Kind.Tab == ShopData.TypeGuild) Visit(ShopData.TypeWholesale);
    }

    void FillPurse()
    {
        foreach (var id in ShopKind.Purses) ChangeTopBtnState(id, Kind.Purse.Contains(id), id == ShopKind.Purses[^1]);
        // Whoever was led here from the arena is not led on.
        if (Pages.FindPage(PAGE_ID_ARENA_MAIN) && Pages.FindPage(PID_METERIAL_PATH_FIND))
            TopMenu?.Find("GrpCurrency/GrpHeroCoin/ButAdd")?.Active = false;
    }

    IEnumerable<ShopItem> GetCurrentShowList()
    {
        IEnumerable<ShopItem> all = Shop.GetShopItems(mShopType) ?? [];
        return !Filtered ? all : all.Where(good => mCurrentShowTabIndex == IslandGoods.TabOf(good));
    }

    /// <summary>Shows the goods, or asks for them.</summary>
    void FillItemList()
    {
        waits = false;
        if (!Shop.GetShopListState(mShopType) || Shop.SecondsLeft(mShopType) == 0)
        {
            wares.Clear();
            lblNothing.Active = false;
            waits = Ask(() => Shop.RequestShopList(mShopType)) == RPCCallRecord.Busy;
        }
        else FillItems();
        FillRefresh();
    }

    void FillItems()
    {
        var goods = GetCurrentShowList().ToArray();
        wares.Show(goods);
        lblNothing.Active = goods.Length == 0;
        // Whoever has bought everything is asked for more, once.
        var soldOut = goods.All(good => good.IsSold && !Filtered);
        if (soldOut && !mSellRefresh) { mSellRefresh = true; Ask(() => Shop.Reload(mShopType)); }
        else mSellRefresh = soldOut;
    }

    void FillPrices()
    {
        wares.Refresh();
        FillRefresh();
        panel.Fill();
    }

    void OnRequestShopList(CoreEvent e)
    {
        // What was sold cannot be read: ask what is left.
        if (waits || e.Code == Gate.Unreadable && wares.Items.Count > 0) Refill(this, FillItemList);
        else if (e.Code == 0 && Shop.GetShopListState(mShopType))
        {
            FillItems();
            FillRefresh();
            panel.Keep(GetCurrentShowList());
        }
    }
}
