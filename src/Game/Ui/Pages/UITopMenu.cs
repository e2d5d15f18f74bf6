namespace Velmora.Game;

/// <summary>
/// Gives a page the bar with its title, the way back and the player's money:
/// <c>&lt;UITopMenu title="Letters" shows="Gold, Diamond, Physical"/&gt;</c> in the root of its template.
/// </summary>
[Scripted]
public sealed class UITopMenu : Component
{
    public string Title { get; set; } = "";
    public bool HideTitle { get; set; }
    /// <summary>The groups that are seen, without the "Grp" of their names.</summary>
    public string[] Shows { get; set; } = ["Gold", "Diamond", "Physical"];
    /// <summary>Groups whose icon does not tell what it is.</summary>
    public string[] Silent { get; set; } = [];
}

/// <summary>Lets the bar slide in with the first page; over other pages, and when that one is seen again, it is there at once.</summary>
public sealed class TopMenuAnimState : Component
{
    public System.Numerics.Vector2 TargetPos { get; set; }

    // It is lent to one page after the other.
    protected override void OnEnabled() => ShowAnim();
    public void ShowAnim()
    {
        if (Node.Get<Animator>() is not { } animator) return;
        animator.Enabled = UIManager.Instance.PageDepth < 2 && Node.Above<UIBasePage>() is not { IsOpened: true };
        if (!animator.Enabled) Node.NeedBox().Place = TargetPos;
    }
}

/// <summary>One amount in the bar.</summary>
/// <param name="Adds">It has a button that leads to more.</param>
/// <param name="Fixed">Code cannot show or hide it.</param>
sealed record MoneyGroup(string Name, EItemID Id, bool Adds = false, bool Fixed = false)
{
    const EItemID blackMarketCoin = (EItemID)70;

    public static readonly MoneyGroup[] All =
    [
        new("Gold", EItemID.GOLD, true), new("Diamond", EItemID.DIAMOND, true), new("Physical", EItemID.STAMINA, true),
        new("Energy", EItemID.ENEGY, true),
        new("PVP", EItemID.MEDAL_OF_HONOUR), new("Guild", EItemID.PRESTIGE, true), new("GuildFight", EItemID.GuildFight, true),
        new("Treasure", EItemID.GemLowCoin), new("Treasure2", EItemID.GemHighCoin),
        new("CrossServiceArena", EItemID.CrossServiceArenaLowCoin), new("CrossServiceArena2", EItemID.CrossServiceArenaHighCoin),
        new("Expedition", EItemID.ExpeditionLowCoin), new("Expedition2", EItemID.ExpeditionHighCoin),
        new("ShipWar", EItemID.ShipActivityLegendaryScroll),
        new("Ship0", EItemID.ShipMaterial, Fixed: true), new("Ship1", EItemID.ShipMaterial1, Fixed: true),
        new("Ship2", EItemID.ShipMaterial2, Fixed: true),
        new("DrawCard", EItemID.DRAWCARDSUPPLY),
        new("Adventure", EItemID.AdventureMap), new("Fresh", EItemID.ShopRefreshItem), new("Dice", EItemID.Dice),
        new("HeroCoin", EItemID.HeroCoin, true), new("Friend", EItemID.FRIEND_POINT),
        new("BlackMarket", blackMarketCoin),
    ];

    /// <summary>There is something to say about it.</summary>
    public bool IsExplained => Id != blackMarketCoin;

    public string Amount(LocalPlayerInfoData player) => Id switch
    {
        // No more wind than this can be kept.
        EItemID.STAMINA => Toned.Short(Short(player.CurrentStamina), player.CurrentStamina >= LocalPlayerInfoData.MAX_STAMINA)
            + $"/{player.MaxStamina}",
        EItemID.ENEGY => $"{Short(player.Energy)}/{player.MaxEnergy}",
        _ => Short(Currency.Knows((int)Id) ? Currency.Held((int)Id) : player.Inventory.GetItemQuantity((int)Id)),
    };
    static string Short(int amount) => ShortNumber.Money(amount);

    public void OfferMore()
    {
        var tips = UITipsMgr.Instance;
        switch (Id)
        {
            case EItemID.GOLD: tips.ShowBuyGoldDlg(true); break;
            case EItemID.DIAMOND: tips.ShowPayDlg(1, -1, 1); break;
            case EItemID.STAMINA: tips.ShowBuyStaminaDlg(true); break;
            case EItemID.ENEGY: tips.ShowBuyEnergyDlg(true); break;
            case EItemID.Dice: tips.ShowBuyDiceDlg(true); break;
            default: tips.ShowFindPathDlg((int)Id, true); break;
        }
    }
}

partial class UIBasePage
{
    UITopMenu? marker;
    protected Button? backBtn { get; private set; }
    Group? wayBack;
    /// <summary>The bar with title, way back and money. It is lent to the page.</summary>
    public Node? TopMenu { get; private set; }
    bool lent;

    void TakeTopMenu()
    {
        if ((marker = Node.Below<UITopMenu>(inactive: true).FirstOrDefault()) is null) return;
        if (CacheResPoolMgr.Instance.CreateTopMenu() is { } menu) Take(menu);
        // No page without its exit.
        else Load.One("ui/commprefab", "TopMenu").For(this, loaded => { if (loaded is not null) Take(loaded); });

        void Take(Node menu)
        {
            lent = true;
            menu.Name = "TopMenu";
            menu.SetParent(marker.Node, keepWorld: false);
            menu.LocalScale = System.Numerics.Vector3.One;
            menu.NeedBox().Fill();
            menu.Active = true;
            InitMenu(menu);
            FillMenu(menu);
        }
    }

    void ReturnTopMenu()
    {
        if (!lent) return;
        lent = false;
        RemoveListeners();
        CacheResPoolMgr.Instance.GarbageTopMenu(TopMenu);
        TopMenu = null;
    }

    /// <summary>Binds the bar. A page that has its own calls this; until it says otherwise, the way back closes the page.</summary>
    public void InitMenu(Node? topMenu)
    {
        if (!topMenu.IsAlive() || TopMenu == topMenu) return;
        TopMenu = topMenu;
        BindMenu(topMenu);
        Listen(this, EID_UI_REFRESH, RefreshMenu, When.Shown);
    }

    void RefreshMenu(CoreEvent e) => FillMenu(TopMenu);

    void BindMenu(Node menu)
    {
        SetButtonEventListener(menu.Find<Button>("ImgFlag/BtnRules"),
            () => Pages.OpenPage(PAGE_ID_HELP_RULE, new() { ["overlap"] = true, ["pageID"] = PageID }));
        // Where nobody has written rules there is nothing to open.
        menu.Find("ImgFlag/BtnRules")?.Active = DataTableMgr.Instance.GetHelpInfoTable(PageID) is not null;
        var guild = PageID == PAGE_ID_GUILD;
        menu.Find("ImgFlag")?.Active = marker is not { HideTitle: true };
        foreach (var (part, on) in ((string, bool)[])[("Flag", guild), ("GuildName", guild), ("Title", !guild), ("Image", !guild)])
            menu.Find("ImgFlag/" + part)?.Active = on;
        FillText(menu, "ImgFlag/Title", marker?.Title);
        if ((backBtn = menu.Find<Button>("BtnBack")) is not null)
        {
            SetButtonEventListener(backBtn, () => { if (!IsCelebrating) Close(); });
            wayBack = backBtn.Node.Need<Group>();
            wayBack.Interactable = false;
        }
        // The bar had another page before, so every part is set.
        menu.Find("GrpCurrency")?.Active = true;
        foreach (var money in MoneyGroup.All)
        {
            if (menu.Find("GrpCurrency/Grp" + money.Name) is not { } group) continue;
            group.Active = marker is null || marker.Shows.Contains(money.Name);
            if (!group.Active) continue;
            if (group.Find<Button>("ButAdd") is { } add)
            {
                add.Node.Active = money.Adds && !(money.Id == EItemID.DIAMOND && GameMgr.Instance.Banshu);
                SetButtonEventListener(add, money.OfferMore);
            }
            if (!money.IsExplained || group.Find("ImgCurrency") is not { } icon) continue;
            icon.Need<Button>().Enabled = marker?.Silent.Contains(money.Name) != true || money.Id == EItemID.STAMINA;
            SetButtonEventListener(icon.Get<Button>(), () => UIMessage.Instance.ShowDetailInfoByID((int)money.Id, icon));
        }
    }

    /// <summary>Writes the amounts. It happens by itself whenever they change.</summary>
    public virtual void FillMenu(Node? topMenu)
    {
        if (topMenu.IfAlive()?.Find("GrpCurrency") is not { } groups || GameMgr.Instance is not { LocalPlayerInfo: { } player }) return;
        foreach (var money in MoneyGroup.All) groups.Find<Label>($"Grp{money.Name}/LblCurrencyNum")?.Text = money.Amount(player);
    }

    /// <summary>Shows or hides one amount. Of several changes only the last has to bind the bar again.</summary>
    public void ChangeTopBtnState(EItemID id, bool vis, bool mIsInitMenu)
    {
        if (marker is null || MoneyGroup.All.FirstOrDefault(group => group.Id == id) is not { Fixed: false } money) return;
        marker.Shows = [.. marker.Shows.Where(name => name != money.Name), .. vis ? (string[])[money.Name] : []];
        if (!mIsInitMenu || TopMenu is null) return;
        BindMenu(TopMenu);
        EnableGroupInteraction();
    }

    void OrderMenuEffects() => UIUtility.SetParticleSortingOrder(TopMenu, SortingOrder + 1);
}
