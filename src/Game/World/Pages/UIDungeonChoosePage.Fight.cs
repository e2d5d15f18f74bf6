namespace Velmora.Game;

// The chosen stage: who waits there, what it brings, and what the player can do about it.
partial class UIDungeonChoosePage
{
    const int manyRuns = 10;

    [Widget("GrpChapterDetail/GrpEnemyInfo")] readonly Node info = null!;
    [Widget("GrpChapterDetail/GrpEnemyInfo/GrpDrops/MultiGet")] readonly Button multiple = null!;
    [Widget("GrpChapterDetail/GrpEnemyInfo/BtnTeam")] readonly Button btnTeam = null!;
    [Widget("GrpChapterDetail/GrpEnemyInfo/GrpSweep")] readonly Node sweeps = null!;
    [Widget("GrpChapterDetail/GrpEnemyInfo/GrpLeftTimes")] readonly Node tries = null!;
    [Widget("GrpChapterDetail/GrpEnemyInfo/BtnBattleBegainAnime")] readonly Node fight = null!;
    [Widget("GrpChapterDetail/GrpEnemyInfo/GrpView/ImgView")] readonly Picture imgView = null!;
    Cells<(int Npc, bool IsBoss)> enemies = null!;
    Cells<ItemData> drops = null!;
    /// <summary>A fight begins: the choice stays.</summary>
    static bool IsFighting => Player.BattleStartEndMgr.IsStarting;
    internal override bool IsServing => base.IsServing || IsFighting || mIsCheckingGuide;

    DungeonItem? Chosen => CurScene.CurrentDungeon;
    /// <summary>The stage that the player has before him.</summary>
    DungeonItem? standing;
    static int Left(DungeonItem stage) => Math.Max(stage.RushMax - stage.Rushed, 0);
    static int Resets => DataTableMgr.Instance.GetRoleVipLevelTable(Player.VIPLv)?.RefreshEliteCnt ?? 0;

    void PrepareInfo()
    {
        enemies = Cells<(int Npc, bool IsBoss)>("GrpChapterDetail/GrpEnemyInfo/GrpEnemy/Mask/List", enemy => enemy, (cell, enemy) =>
        {
            var npc = new NpcBaseData(enemy.Npc);
            HeroCard.Fill(cell.Node, HeroLook.Of(npc.fellowId, npc.quality, npc.star, npc.level) with { Icon = $"icon-{npc.fellowId}" });
            cell.Show("Boss", enemy.IsBoss);
            cell.Show("Kind", enemy.IsBoss);
            cell.Tap(() => UIMessage.Instance.ShowEnemyInfo(enemy.Npc, cell.Node, 1, enemy.IsBoss));
        }, "Enemy");
        drops = Cells<ItemData>("GrpChapterDetail/GrpEnemyInfo/GrpDrops/Mask/List", drop => drop,
            (cell, drop) => ItemCell.Fill(cell.Node, VirtualItem.Creator(drop), drop.Count > 1 ? ShortNumber.Thousands(drop.Count) : ""),
            "drop");
        ShowEffect("fx_kaizhansaoguang_prefab", info.Find("BtnBattleBegainAnime/BtnBattleBegain"));
        SetButtonEventListener(multiple, () => FestivalNews.Read(multiple.Node));
    }

    void FillEnemyInfo()
    {
        standing = Chosen;
        info.Active = Chosen is not null;
        if (Chosen is not { } stage) return;
        FillText(info, "ImgBar/LblNumber", $"{mSceneId % 100}-{CurScene.GetCurDungeonIndex() + 1}");
        FillText(info, "ImgBar/LblName", stage.Name);
        FillText(info, "LblDescribe", stage.Describe);
        FillDungeonTitleImg(stage);
        for (var star = 0; star < StageRules.FullStars; star++)
            info.Find<Picture>($"GrpStar/StarBG{star}/ImgStar")?.Grey = star >= stage.Star;

        enemies.Show([.. stage.ShowEnemyBoss.Select(npc => (npc, true)), .. stage.ShowEnemyMonster.Select(npc => (npc, false))]);
        FillText(info, "GrpDrops/Text/Text", KeywordsMgr.T(stage.HasPassed == 0 && stage.FirstDropList.Length > 0
            ? "MSG_DUNGEONCHOOSE_MUST_DROP" : "MSG_DUNGEONCHOOSE_MAY_DROP"));
        drops.Show(stage.CurDropList);
        // What the first win brings is promised, and the same on any day.
        Looks.Multiple(multiple.Node.Get<Picture>(), stage.HasPassed == 0 ? 0 : Player.CheckMultiGetState(mSceneType, false));
        RedPointMgr.Put(multiple.Node, ERD_EMBED_ACTIVITY_TYPE_TAB, Player.FunctionOpen.GetFunctionID(mSceneType));

        var (storm, left) = (mSceneType == elite, Left(stage));
        tries.Active = storm;
        FillText(tries, "NubLeftTimes", $"{left}/{stage.RushMax}");
        tries.Find("BuyCnt")?.Active = left == 0;
        fight.Active = !storm || left > 0;
        info.Find("LblAgain")?.Active = !fight.Active;
        FillText(fight, "BtnBattleBegain/LblCurrencyNum", Toned.Price(stage.Stamina, Player.CurrentStamina));
        sweeps.Active = stage.Star == StageRules.FullStars;
        sweeps.Find("BtnSweepFive")?.Active = !storm || left > 1;
        FillText(sweeps, "BtnSweepFive/Text", KeywordsMgr.T("MSG_SWEEP_NUMBER").Fill(storm ? left : manyRuns));
    }

    /// <summary>The spot of the chart where the stage lies.</summary>
    void FillDungeonTitleImg(DungeonItem stage)
    {
        Looks.Put(imgView, "res/chaptermap", CurScene.AssetPath, null);
        var (chart, view) = (imgView.Node.NeedBox(), imgView.Node.Parent!.NeedBox());
        chart.PlaceAt(Shift(stage.PosX, view.Width, chart.Width), Shift(stage.PosY, view.Height, chart.Height), chart.Width, chart.Height);

        static float Shift(float spot, float seen, float all) => Math.Clamp(seen / 2 - spot, seen - all, 0);
    }

    [Click("GrpChapterDetail/GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain")]
    void OnClickFight()
    {
        if (mIsCheckingGuide || IsFighting || Chosen is not { } stage) return;
        if (mSceneType == elite && Left(stage) == 0) UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.ENTER_COUNT_NOT_ENOUGH);
        else if (mSceneType == elite && !stage.UnLocked()) Pages.MessagePopUp(KeywordsMgr.T("MSG_DUNGEONCHOOSE_STAR_LIMITE"));
        else if (Player.CurrentStamina < stage.Stamina) UITipsMgr.Instance.OfferWind(stage.Stamina);
        else if (CheckTeam(stage)) Player.BattleStartEndMgr.StartBattle();
    }

    /// <summary>Some stages ask for more than one hero.</summary>
    static bool CheckTeam(DungeonItem stage)
    {
        var least = DataMgr.Instance.GetMapItemData(stage.Id)?.minHeroCount ?? 0;
        if (Player.FightTeamData.Shown?.TeamActors.Count(member => member is { ActorId: not 0 }) >= least) return true;
        Pages.MessagePopUp(KeywordsMgr.T("MSG_BUILDTEAM_MIN_SET_TEAM").Fill(least));
        return false;
    }

    [Click("GrpChapterDetail/GrpEnemyInfo/GrpSweep/BtnSweep")] void OnClickSweep() => Sweep(1);
    [Click("GrpChapterDetail/GrpEnemyInfo/GrpSweep/BtnSweepFive")] void OnClickSweepTen() => Sweep(manyRuns);

    void Sweep(int runs)
    {
        // The fight would take him away before he has seen what they bring.
        if (IsFighting || Chosen is not { Star: StageRules.FullStars } stage) return;
        if (mSceneType == elite)
        {
            if (Left(stage) == 0) { OfferTries(stage); return; }
            runs = Math.Min(runs, Left(stage));
        }
        if (Player.CurrentStamina < runs * stage.Stamina)
        {
            UITipsMgr.Instance.OfferWind(runs * stage.Stamina);
            return;
        }
        // The next page finds the number of runs as the number of its parameters.
        var param = new JsonValue { ["overlap"] = true };
        param.Number = runs;
        if (mFindID != 0 && (runs == 1 || stage.CurDropList.Any(drop => drop.ID == mFindID)))
            (param["findItemID"], param["needCount"]) = (mFindID, mNeedCount);
        Pages.OpenPage(PAGE_ID_DUNGEON_SWEEP, param);
    }

    static void OfferTries(DungeonItem stage)
    {
        // They are on their way, and would be paid for twice.
        if (Player.VIP.IsRequesting) return;
        if (stage.PurchaseNumber < Resets) Pages.OpenPage(PAGE_ID_BUY_DUNGEON_TIMES, new() { ["overlap"] = true });
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_MAX_BUY_TIME"));
    }

    [Click("GrpChapterDetail/GrpEnemyInfo/GrpLeftTimes/BuyCnt")]
    void OnClickBuyCnt()
    {
        if (mSceneType != elite || Chosen is not { } stage) return;
        if (Left(stage) == 0) OfferTries(stage); else Pages.MessagePopUp(KeywordsMgr.T("MSG_DUNGEONCHOOSE_DONOTNEED_BUYCNT"));
    }

    [Click("GrpChapterDetail/GrpEnemyInfo/BtnTeam")]
    void OnClickOpenTeamChange() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM, new() { ["fromDungeonChoosePage"] = true });

    void ShowRedPoint() => RedPointMgr.Put(btnTeam.Node, ERD_TEAM_TOP);
}
