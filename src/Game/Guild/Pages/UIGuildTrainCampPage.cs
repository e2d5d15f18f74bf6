namespace Velmora.Game;

/// <summary>The Training Yard: rings in the sand, a hero in each, and below them what the chosen one learns.</summary>
[Page(PAGE_ID_GUILD_TRAIN_CAMP, "ui/guild:GuildTrainUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildTrainCampPage : GuildRoomPage
{
    const string fellow = "GrpFellow/", opens = "EFX_GuidTrainUIPage_prefab";
    const int stars = 6;

    [Widget("Bottom")] readonly Node bottom = null!;
    [Widget("Bottom/Time")] readonly Label mLblTrainingTime = null!;
    Cells<GuildTrainingInfo> rings = null!;
    Cells<(VirtualItem Item, bool Certain)> drops = null!;
    int mCurrent;

    static GuildTrainingData? Yard => Guild?.TrainingData;
    GuildTrainingInfo? Chosen => Yard?.Ring(mCurrent);

    protected override void InitializePage()
    {
        base.InitializePage();
        rings = Cells<GuildTrainingInfo>("Mid/GrpSFellow/BG/Mask", ring => ring.TrainingId, FillRing, "Item");
        drops = Cells<(VirtualItem, bool)>("Bottom/GrpItem/Mask/List", drop => drop, (cell, drop) =>
        {
            Looks.Icon(cell["ImgItem"]?.Get<Picture>(), drop.Item1);
            Looks.Frame(cell["ImgFrame"]?.Get<Picture>(), drop.Item1);
            cell.Show("Must", drop.Item2);
            cell.Tap(() => UIMessage.Instance.ShowDetailInfoByID(drop.Item1.ID, cell.Node));
        }, "drop");
        foreach (var example in bottom.Find("GrpItem/Mask/List")!.Children) example.Active = false;
        Refills(Fill, EID_REFRESH_TRAINING_CAMP);
        // Somebody has helped, or the guild has grown.
        Listen(this, EID_Guild_Info, e => { if (e.Code == 0 && IsShow) Yard?.RequestTrainingState(); });
        Each(1, Countdown);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(() => Yard!.RequestTrainingState());
        Fill();
        Show();
    }

    void Fill()
    {
        if (Yard is not { } yard) return;
        if (Chosen is null || Chosen.TrainingState == GuildTrainingData.State_Lock_Training)
            mCurrent = yard.GuildTrainingInfos.Find(ring => ring.TrainingState != GuildTrainingData.State_Lock_Training)?.TrainingId ?? 0;
        foreach (var ring in yard.GuildTrainingInfos) ring.End();
        rings.Show(yard.GuildTrainingInfos, mCurrent);
        FillBottom();
    }

    void FillRing(Cell cell, GuildTrainingInfo ring)
    {
        var (locked, hero) = (ring.TrainingState == GuildTrainingData.State_Lock_Training, ring.MyFellow);
        cell.Show("Select", cell.Chosen);
        cell.Show("Lock", locked);
        cell.Show("NoHero", !locked && hero is null);
        cell.Show("GrpFellow", !locked && hero is not null);
        cell.Show("Foot", !locked);
        if (locked) cell.Text("Lock/Text", Needs(ring, "MSG_GUILD_TRAIN_LOCK_DES"));
        if (hero is not null)
        {
            cell.Text(fellow + "Name", hero.Name);
            Looks.Put(cell[fellow + "HeroPaint"]?.Get<Picture>(), "res/heropaint", $"role-{hero.ID}");
            UIUtility.FillFellowMainType(hero, cell[fellow + "Kind"]?.Get<Picture>());
            Looks.Stars(Enumerable.Range(0, stars).Select(star => cell[$"{fellow}GrpStar/Star{star}"]), hero.Star);
        }
        HeroCard.Fill(cell["Foot/HeroHeard"], ring.NPCFellow);
        cell.Text("Foot/TrainTime", Countdown(ring));
        cell.Tap(() => OnClickRing(ring));
        cell.Tap("NoHero/Plus", () => OnClickRing(ring));
        if (locked || ring.IsShowEffect) return;
        ring.IsShowEffect = true;
        ShowEffect(opens, cell.Node);
    }

    static string Needs(GuildTrainingInfo ring, string key) =>
        DataTableMgr.Instance.GetFellowTrainingFieldLimitsTable(ring.TrainingId) is { } needs
            ? KeywordsMgr.T(key).Fill(needs.NeedCropsLevel, needs.NeedBuildingLevel) : "";
    static string Countdown(GuildTrainingInfo ring) =>
        ring.Left > 0 ? TimeLeft.AsClock(ring.Left) : KeywordsMgr.T("MSG_GUILD_TRAIN_AFTER");

    void OnClickRing(GuildTrainingInfo ring)
    {
        if (ring.TrainingState == GuildTrainingData.State_Lock_Training)
        {
            Pages.MessagePopUp(Needs(ring, "MSG_GUILD_TRAIN_LOCK_TIP"));
            return;
        }
        mCurrent = ring.TrainingId;
        rings.Select(mCurrent);
        FillBottom();
        if (ring.TrainingState == GuildTrainingData.State_Before_Training)
            Pages.OpenPage(PAGE_ID_TRAINING_FELLOW_CHANGE, new() { ["overlap"] = true, ["idx"] = ring.TrainingId });
    }

    void FillBottom()
    {
        bottom.Active = Chosen is not null;
        if (Chosen is not { } ring || Yard is not { } yard) return;
        var state = ring.TrainingState;
        bottom.Find("BtnGo")?.Active = state == GuildTrainingData.State_Before_Training;
        bottom.Find("BtnGet")?.Active = state == GuildTrainingData.State_After_Training;
        FillText(bottom, "BtnGo/Cost/Amount", Toned.Price(yard.CostCoinCount(), Player.AlliCoin));
        FillText(bottom, "Text", KeywordsMgr.T(state switch
        {
            GuildTrainingData.State_After_Training => "MSG_GUILD_TRAIN_END",
            GuildTrainingData.State_Doing_Training => "MSG_GUILD_TRAIN_RUNS", _ => "MSG_GUILD_TRAIN_LASTS",
        }));
        FillText(bottom, "GrpItem/Text", KeywordsMgr.T("MSG_GUILD_TRAIN_SHOW_REWARD"));
        bottom.Find("GrpItem/DropTip")?.Active = ring.IsRestraint;
        FillText(bottom, "GrpItem/DropTip", ring.RestraintText);
        mLblTrainingTime.Text = TimeLeft.AsClock(ring.Left);
        RedPointMgr.Put(bottom.Find("BtnGet"), ERD_GUILD_TRAIN_GET_REWARD, ring.TrainingId);
        drops.Show(state switch
        {
            GuildTrainingData.State_Doing_Training => ring.NoGetItemList.Select(item => (item, true)),
            GuildTrainingData.State_After_Training => ring.HaveGetItemList.Select(item => (item, true)),
            _ => ring.DropShowList.Select(item => ((VirtualItem)item, item.IsMustDrop)),
        });
    }

    void Countdown()
    {
        if (Yard is not { } yard) return;
        if (yard.GuildTrainingInfos.Exists(ring => ring.End())) { GuildTrainingData.Changed(GuildTrainingData.RefreshMid); return; }
        foreach (var (place, ring) in yard.GuildTrainingInfos.Index()) FillText(rings.CellOf(place), "Foot/TrainTime", Countdown(ring));
        if (Chosen is { } chosen) mLblTrainingTime.Text = TimeLeft.AsClock(chosen.Left);
    }

    [Click("Bottom/BtnGo")]
    void OnClickStartTraining()
    {
        if (Chosen is not { } ring || Yard is not { } yard) return;
        if (ring.MyFellow is null) Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_TRAIN_NEED_CHOOSE_FELLOW"));
        else if (Costs.Missing([new((int)EItemID.PRESTIGE, (int)EItemType.BASE, yard.CostCoinCount())]) is { } lack) lack.Offer();
        else Ask(ring.RequestStartTraining);
    }
    [Click("Bottom/BtnGet")] void OnClickEndTraining() => Ask(() => Chosen?.RequestGetTrainingReward());
    [Click("Bottom/Speed")] void OnClickOpenAccelerated() => Pages.OpenOverlapPage(PAGE_ID_GUILD_ACCELERATED_TRAINING);
    [Click("Mid/Right/Sparring")] void OnClickOpenView() => Pages.OpenOverlapPage(PAGE_ID_GUILD_TRAINER_VIEW);

    public override int Close(JsonValue? parameter = null)
    {
        if (IsOpened) EventMgr.Raise(EID_CLOSE_GUILD_TRAINING, true);
        return base.Close(parameter);
    }
}
