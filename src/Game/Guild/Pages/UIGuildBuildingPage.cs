namespace Velmora.Game;

/// <summary>Six buildings on their piece of the cove. A gift makes one of them grow, and the captain a little better known.</summary>
[Page(PAGE_ID_GUILD_BUILDING, "ui/guild:GuildBulidUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildBuildingPage : GuildRoomPage
{
    const string info = "InfoPart/ImgFrame/", gifts = "DonatePart/ImgFrame/";

    [Widget("InfoPart")] readonly Node InfoPart = null!;
    [Widget("DonatePart")] readonly Node DonatePart = null!;
    Cells<GuildBuildingItem> buildings = null!;
    int chosen;
    // What the panel tells of: the building, or one of its other levels.
    GuildBuildingItem? shown;

    static GuildContrabuteData? Data => Guild?.BuildingData;

    protected override void InitializePage()
    {
        base.InitializePage();
        buildings = Cells<GuildBuildingItem>("AnimeMidRect/ImgFrame/Mask/List", building => building.ID, FillBuilding, "Building");
        InfoPart.Active = DonatePart.Active = false;
        Refills(Fill, EID_Get_Building_Info, EID_Guild_Info, EID_SERVER_TIME_NOTIFY);
        Listen(this, EID_Guild_Donate_Result, OnDonated);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(() => Data!.RequestBuildingInfo());
        Fill();
        Show();
    }

    /// <summary>More knots are had here and nowhere else.</summary>
    public override void FillMenu(Node? topMenu)
    {
        base.FillMenu(topMenu);
        topMenu?.Find("GrpCurrency/GrpGuild/ButAdd")?.Active = false;
    }

    void Fill()
    {
        if (Data is not { } data) return;
        buildings.Show(data.Buildings);
        if (DonatePart.Active) FillDonatePart();
    }

    static bool MayGive => Data is { DonateCount: > 0 };
    static Sprite? GivingLook => Sprites.Find(MayGive ? "btn_yellow" : "btn_grey");

    void FillBuilding(Cell cell, GuildBuildingItem building)
    {
        Looks.Put(cell["Image"]?.Get<Picture>(), GuildIconItem.Package, building.IconName, null);
        // The finer the building, the finer the pennants at its sides.
        foreach (var side in (string[])["Left", "Right"])
            Looks.Put(cell["GrpTitle/" + side]?.Get<Picture>(), GuildIconItem.Package, $"Guild_BuildingName{building.Level}",
                "Guild_BuildingName1");
        cell.Text("GrpTitle/LblTitle", building.Name);
        cell.Text("GrpTitle/Image/Text", building.Level);
        cell.Show("GrpLock", !building.UnLocked);
        cell.Show("GrpUnlock", building.UnLocked);
        cell.Text("GrpLock/Image/LblLevel", building.LockDes);
        cell.Show("GrpUnlock/ Full level", building.IsLevelMax);
        cell.Show("GrpUnlock/ Not full level", !building.IsLevelMax);
        const string growing = "GrpUnlock/ Not full level/", stores = "GrpUnlock/BtnStores";
        cell.Text(growing + "arrow/Before", $"Lv.{building.Level}");
        cell.Text(growing + "arrow/After", $"Lv.{building.Level + 1}");
        FillSlider(cell[growing + "Progress"]?.Get<Slider>(),
            building.NextNeedContribution > 0 ? (float)building.ContributionValue / building.NextNeedContribution : 1);
        cell.Text(growing + "Progress/text", $"{building.ContributionValue}/{building.NextNeedContribution}");
        foreach (var path in (string[])["GrpUnlock/BtnCheck", "GrpLock/BtnCheck"]) cell.Tap(path, () => Tell(building));
        cell.Show(stores, Data is { IsFinished: true });
        foreach (var path in (string[])[growing + "BtnDonate", stores])
        {
            cell[path]?.Get<Picture>()?.Sprite = GivingLook;
            cell.Tap(path, () => OnClickGive(building));
        }
    }

    void OnClickGive(GuildBuildingItem building)
    {
        if (!MayGive) { Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_DONATE_COUNT_N_ENOUGH")); return; }
        chosen = building.ID;
        // Whoever has no chair any more is told so before he chooses.
        Ask(building.RequestContributeInfo);
        FillDonatePart();
    }

    void Tell(GuildBuildingItem building)
    {
        shown = building;
        InfoPart.Active = true;
        FillText(InfoPart, "ImgFrame/Scroll/LblDetail", building.Des);
        FillText(InfoPart, "ImgFrame/LblName", building.Name);
        Looks.Put(InfoPart.Find<Picture>("ImgFrame/Image"), GuildIconItem.Package, building.IconName, null);
        FillText(InfoPart, "ImgFrame/LblLevel", $"Lv.{building.Level}");
        FillText(InfoPart, "ImgFrame/LblLock", building.LockDes);
        InfoPart.Find("ImgFrame/LblLevel")?.Active = building.UnLocked;
        InfoPart.Find("ImgFrame/LblLock")?.Active = !building.UnLocked;
        InfoPart.Find("ImgFrame/BtnBack")?.Active = building.Level > 1;
        InfoPart.Find("ImgFrame/BtnNext")?.Active = !building.IsLevelMax;
    }
    [Click(info + "BtnBack")] void OnClickBefore() => Tell(new(shown!.ID, shown.Level - 1));
    [Click(info + "BtnNext")] void OnClickNext() => Tell(new(shown!.ID, shown.Level + 1));
    [Click(info + "BtnClose")] void OnClickCloseInfo() => InfoPart.Active = false;

    void FillDonatePart()
    {
        if (Data?.GetBuild(chosen) is not { } building || building.IsLevelMax && !Data.IsFinished) { DonatePart.Active = false; return; }
        DonatePart.Active = true;
        FillText(DonatePart, "ImgFrame/LblTimes", KeywordsMgr.T("MSG_GUILD_REMAIN_DONATE_COUNT").Fill(Math.Max(Data.DonateCount, 0)));
        // Each has its own picture in the template; a new one looks like the first.
        var list = DonatePart.Find("ImgFrame/Mask/List")!;
        HideChild(list);
        foreach (var (place, gift) in building.Materials.Index())
        {
            if (list.Find($"item{place}") is not { } cell) (cell = list.Find("item0")!.Copy(list)).Name = $"item{place}";
            cell.Active = true;
            FillGift(cell, place, gift);
        }
    }
    [Click(gifts + "BtnClose")] void OnClickCloseGifts() => DonatePart.Active = false;

    void FillGift(Node cell, int place, ContributeItem gift)
    {
        FillText(cell, "Donate/Amount", gift.ContributeValue);
        FillText(cell, "Contribution/Amount", gift.HonorNum);
        FillText(cell, "badge/Amount (1)", gift.GuildCoinGot);
        if (gift.Cost is [var price, ..])
        {
            var paid = VirtualItem.Creator(price);
            UIUtility.FillCurrency(paid, cell.Find<Picture>("BtnDonate/Image"), cell.Find<Label>("BtnDonate/Text"));
            FillText(cell, "Image/Amount ", paid.Name + KeywordsMgr.T("MSG_DONATE"));
        }
        cell.Find<Picture>("BtnDonate")?.Sprite = GivingLook;
        SetButtonEventListener(cell.Find<Button>("BtnDonate"), () => OnClickDonate(place, gift));
    }

    void OnClickDonate(int place, ContributeItem gift)
    {
        if (Data?.GetBuild(chosen) is not { } building || gift.Cost is not [var price, ..]) return;
        if (!MayGive) Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_DONATE_COUNT_N_ENOUGH"));
        else if (Costs.Held(price.ID, price.Type) is var held && held < price.Count)
            new Costs.Lack(price.ID, price.Type, held, price.Count).Offer();
        else Ask(() => building.RequestDonate(place));
    }

    void OnDonated(CoreEvent e)
    {
        if (e.Data is null) return;
        if (e.Code == GuildBuildingItem.AlreadyBuilt)
        {
            DonatePart.Active = false;
            Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_BUIDING_HAS_BUILD"));
            Ask(() => Data?.RequestBuildingInfo());
        }
        if (e.Code == 0 && Data?.GetBuild(chosen) is { } building)
        {
            Pages.MessagePopUp(building.LevelChanged ? KeywordsMgr.T("MSG_GUILD_LEVEL_UP_TO").Fill(building.Name, building.Level)
                : building.DonateDes);
            if (building.LevelChanged)
            {
                DonatePart.Active = false;
                buildings.CellOf(Data.Buildings.IndexOf(building))?.Get<Animator>()?.Trigger("Show");
            }
        }
        Fill();
    }
}
