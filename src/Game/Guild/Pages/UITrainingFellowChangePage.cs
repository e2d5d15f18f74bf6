namespace Velmora.Game;

/// <summary>Who trains with whom: heroes on the left, the partner on his ring at the right.</summary>
[Page(PAGE_ID_TRAINING_FELLOW_CHANGE, "ui/guild:GuildChangeUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UITrainingFellowChangePage : GuildRoomPage
{
    [Opened("idx")] readonly int mIdx;

    const string part = "GrpFellow/", sweep = "EFX_GuildChangeUIPage_saoguang_prefab";
    const int stars = 6, swept = 3;

    [Widget("ImgFrame/Right")] readonly Node right = null!;
    Cells<PlayerActor> heroes = null!;
    int mSwept;

    static GuildTrainingData? Yard => Guild?.TrainingData;
    GuildTrainingInfo? Ring => Yard?.Ring(mIdx);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (Ring is null) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        heroes = Cells<PlayerActor>("ImgFrame/Mask", hero => hero.ID, FillHero, "Item");
        Listen(this, EID_REFRESH_TRAINING_CAMP, e =>
        {
            if (e.Code is GuildTrainingData.ChangeNpc or GuildTrainingData.GetState or GuildTrainingData.StartTraining)
            {
                mSwept = 0;
                Refill(this, Fill);
            }
            // Those who beat the new partner stand at the top.
            if (e.Code == GuildTrainingData.ChangeNpc && heroes.Items is [var first, ..]) heroes.ScrollTo(first.ID);
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Fill();
        Show();
    }

    void Fill()
    {
        if (Ring is not { TrainingState: GuildTrainingData.State_Before_Training } ring) { Close(); return; }
        // Those who beat the partner come first.
        heroes.Show(Player.FellowInventory.GetAllFellow().Where(hero => !Yard!.IsTraining(hero))
            .OrderByDescending(hero => hero.FellowCampID == ring.RestraintType)
            .ThenByDescending(hero => hero.Quality).ThenByDescending(hero => hero.Level).ThenBy(hero => hero.ID));
        var partner = ring.NPCFellow;
        UIUtility.FillFellowMark(partner, right.Find<Picture>("GrpTitle/Image"));
        FillText(right, "GrpTitle/Text", partner?.Name);
        HeroCard.Fill(right.Find("HeroHeard"), partner);
        FillText(right, "BtnChoose/Cost/Amount", Toned.Price(ring.RefreshCost.Count, Player.Credit));
    }

    void FillHero(Cell cell, PlayerActor hero)
    {
        UIUtility.FillFellowMainCamp(hero, cell[part + "GrpKind/Image"]?.Get<Picture>());
        UIUtility.FillFellowMainCampTextWithColor(hero, cell[part + "GrpKindName/Text"]?.Get<Label>());
        UIUtility.FillFellowMark(hero, cell[part + "ImgInfo/Image"]?.Get<Picture>());
        UIUtility.FillFellowName(hero, cell[part + "ImgInfo/Name"]?.Get<Label>());
        Looks.Icon(cell[part + "ImgFellow"]?.Get<Picture>(), hero);
        Looks.Frame(cell[part + "ImgFrame"]?.Get<Picture>(), hero);
        Looks.Stars(Enumerable.Range(0, stars).Select(star => cell[$"{part}ImgFellow/GrpStar/Star{star}"]), hero.Star);
        cell.Text(part + "ImgFellow/Level", hero.Level);
        cell.Show(part + "Beat", hero.FellowCampID == Ring?.RestraintType);
        cell.Tap("GrpFellow", () =>
        {
            Ring?.MyFellow = hero;
            Close();
            GuildTrainingData.Changed(GuildTrainingData.SelectHero);
        });
        if (mSwept >= swept || cell.Index >= swept) return;
        mSwept++;
        ShowEffect(sweep, cell.Node, 1);
    }

    [Click("ImgFrame/Right/BtnChoose")]
    void OnClickChangeNPC()
    {
        if (Ring is not { } ring) return;
        if (Player.Credit < ring.RefreshCost.Count) UITipsMgr.Instance.OfferGlints();
        else if (ring.TipsLimit > 0 && ring.NPCFellow is { } partner && partner.RoleMark >= ring.TipsLimit)
            Pages.Confirm(KeywordsMgr.T("MSG_GUILD_TRAIN_CONFIRM_CHANGE_NPC").Fill(partner.Name, ColorInfo.red, partner.RoleMarkStr),
                () => Ask(ring.RequestGetTrainingNPC));
        else Ask(ring.RequestGetTrainingNPC);
    }
    [Click("ImgFrame/Right/Sparring")] void OnClickOpenView() => Pages.OpenOverlapPage(PAGE_ID_GUILD_TRAINER_VIEW);
}

/// <summary>Everybody who lends a hand in the yard, by the level that brings them.</summary>
[Page(PAGE_ID_GUILD_TRAINER_VIEW, "ui/guild:TrainViewUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildTrainerViewPage : GuildRoomPage
{
    protected override void FillContent()
    {
        base.FillContent();
        var guild = Guild!;
        var level = guild.BuildingData.GetBuild(GuildBuildingItem.Building_TrainingCamp)?.Level ?? 1;
        var list = Template.Find("ImgFrame/Mask/List")!;
        var template = list.Find("GrpLock")!;
        foreach (var (needed, partners) in guild.TrainingData.TrainerIDs)
        {
            if (list.Find($"Item{needed}") is not { } group) (group = template.Copy(list)).Name = $"Item{needed}";
            group.Active = true;
            FillText(group, "GrpTitle/Text", KeywordsMgr.T("MSG_GUILD_TRAIN_VIEW_UNLOCK_LEVEL").Fill(needed));
            var row = group.Find("ItemList")!;
            var cell = row.Children.First();
            HideChild(row);
            foreach (var (place, partner) in partners.OrderByDescending(PlayerActorUtil.GetRoleMarkById).Index())
            {
                var item = row.Children.ElementAtOrDefault(place) ?? cell.Copy(row);
                item.Active = true;
                var (icon, frame) = (item.Find<Picture>("GrpFellow/ImgIcon"), item.Find<Picture>("GrpFellow/ImgFrame"));
                Looks.Icon(icon, partner);
                UIUtility.FillHeroFrameByID(partner, frame);
                UIUtility.FillFellowMark(partner, item.Find<Picture>("GrpFellow/SAB"));
                icon?.Grey = level < needed;
                frame?.Grey = level < needed;
            }
        }
        template.Active = false;
        Show();
    }
}
