using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Who fights, chosen hero by hero for a kind of stage, with the enemies in sight. Opened with the name of a kept team it changes that
/// one and begins no fight.
/// </summary>
[Page(PAGE_ID_DUNGEON_SELECT_TEAM_PVP, "ui/dungeon:DungeonStartPagePVP", Enter.Fade, Leave.AtOnce, IsTop = true,
    IsShow3DBackground = false)]
public sealed partial class DungeonStartPagePVP : UIBasePage
{
    [Opened("lv_limit")] readonly int lvLimit;
    [Opened("show_enemy")] readonly bool mShowEnemy;
    [Opened("test")] readonly bool mIsTest;
    [Opened("show_tip")] readonly bool showTip;
    [Opened("edit_prefab")] readonly string? editPrefabTeamName;
    [Opened("tip")] readonly string tip = "";

    const int places = 5, columns = 6, leastRows = 3;
    /// <summary>A door of the Steps through which only grown heroes go.</summary>
    const int ironDoor = 50001, grown = 25;
    const string list = "GrpHeroList/", battle = "GrpHeroListBattle/", tabs = "GrpTap/";

    [Widget(battle + "ImgHero{i}/Hero0", Count = places)] readonly Node[] slots = [];

    static BattleTeamData Teams => Player.TeamMgr;
    static FellowData Roster => Player.FellowInventory;

    Cells<PlayerActor?> heroes = null!;
    int[] teamData = new int[places];
    /// <summary>Whoever was chosen leads again when he comes back; <see cref="Leader"/> does until then.</summary>
    int captain;
    int Leader => BattleTeamData.Leader([.. Members], captain);
    int mTabPage, mLvLimit;
    bool selectCaptainMode;
    string? mTipStr;

    static SceneItem? Scene => Player.SceneMgr.CurSceneItem;
    (SceneItem? Scene, DungeonItem? Stage) place;
    protected override void TakePlace() { if (place.Scene is { } scene) Player.SceneMgr.Return(scene, place.Stage); }
    MapItemData? CurrentMapItemData =>
        editPrefabTeamName is null && Scene?.CurrentDungeon is { } stage ? DataMgr.Instance.GetMapItemData(stage.Id) : null;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        place = (Scene, Scene?.CurrentDungeon);
        (mTipStr, mLvLimit) = showTip ? (tip, lvLimit) : (null, 0);
        if (editPrefabTeamName is { } name) TakeKept(name);
        else
        {
            var type = Scene?.Type ?? 0;
            (teamData, captain) = (Teams.GetTeamByType(type), Teams.GetCaptainID(type));
            if (Scene?.Id == ironDoor)
                (mLvLimit, mTipStr) = (Math.Max(mLvLimit, grown), mTipStr ?? KeywordsMgr.T("TEAM_ONLY_GROWN").Fill(grown));
            // Until others are picked, those who sail anyway are proposed.
            if (teamData.All(id => id == 0) && Player.FightTeamData.CurrentActiveTeamPrefab is { } team)
                (teamData, captain) = ([.. TranscriptTool.GetCurrentTeam().Take(places)], team.CaptainID);
            CheckMaxHeroCount();
        }
        SortBattleTeam();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        heroes = Cells<PlayerActor?>(list + "GrpAutoArray/ScrollRectContent", hero => hero?.ID ?? (object)"", FillHeroItem);
        foreach (var (place, slot) in slots.Index()) SetButtonEventListener(slot.Get<Button>(), () => OnClickBattleHeroItem(place));
        PrepareKept();
        foreach (var (path, shown) in new[]
        {
            (battle + "BtnBattleBegain", editPrefabTeamName is null), (battle + "BtnPrefab", editPrefabTeamName is not null),
            (tabs + "BtnTyplePreset", editPrefabTeamName is null),
            (list + "GrpAutoArray/GrpLable", mTipStr is not null), ("GrpEnemyHero", mShowEnemy),
        }) Template.Find(path)?.Active = shown;
        if (mShowEnemy) return;
        // Without an enemy beside them they stand in the middle.
        foreach (var part in Template.Find("GrpHeroListBattle")!.Children
            .Where(part => part.Name is not ("BtnBattleBegain" or "BtnPrefab")))
            part.LocalPosition += new Vector3(304, 0, 0);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillHeroList();
        if (mShowEnemy) FillEnemyTeam();
        FillText(Template, list + "GrpAutoArray/GrpLable/LblDungeonLimit", mTipStr ?? "");
        FillBattleTeamList();
        Show();
    }

    // A map may allow fewer.
    void CheckMaxHeroCount()
    {
        if (CurrentMapItemData is not { maxHeroCount: > 0 and var most }) return;
        foreach (var (i, _) in teamData.Index().Where(entry => entry.Item != 0).Skip(most).ToArray()) teamData[i] = 0;
    }

    /// <summary>The front row first; whoever has left the crew or is too small for this door is left out.</summary>
    void SortBattleTeam()
    {
        var team = Members.OrderBy(hero => hero.PositionValue).Select(hero => hero.ID).ToArray();
        teamData = [.. team, .. new int[places - team.Length]];
    }
    IEnumerable<PlayerActor> Members =>
        teamData.Where(id => id != 0).Distinct().Select(Roster.GetFellow).OfType<PlayerActor>()
            .Where(hero => hero.Level >= mLvLimit).Take(places);

    bool AreThoseWhoSail => Player.FightTeamData.CurrentActiveTeamPrefab?.CaptainID == Leader
        && Members.Select(hero => hero.ID).ToHashSet().SetEquals(TranscriptTool.GetCurrentTeam().Where(id => id != 0));

    void FillHeroList()
    {
        var all = Roster.GetAllFellow();
        Template.Find(list + "GrpAutoArray/ImgNoHero")?.Active = all.Count == 0;
        var shown = all.Where(hero => hero.Level >= mLvLimit && (mTabPage == 0 || (int)hero.PositionRule == mTabPage)).ToArray();
        // Whole rows, and one more than a long list takes.
        var cells = shown.Length <= leastRows * columns ? leastRows * columns : (shown.Length / columns + 1) * columns;
        heroes.Show(all.Count == 0 ? [] : [.. shown, .. new PlayerActor?[cells - shown.Length]]);
    }

    void FillHeroItem(Cell cell, PlayerActor? hero)
    {
        ActorItemUI.Fill(cell["Face"], hero);
        cell.Show("ImgFrameBg", hero is null);
        cell.Show("ImgSelectMask", hero is not null && teamData.Contains(hero.ID));
        if (hero is not null) cell.Tap("Face", () => OnClickHeroItem(hero));
    }

    void FillBattleTeamList()
    {
        FillText(Template, battle + "LblNumberFightingForce", Members.Sum(hero => hero.CompareCombatPower));
        var (team, map) = (Members.ToArray(), CurrentMapItemData);
        var leader = Leader;
        // The front row stands at the right, next to the enemy.
        for (var place = 0; place < places; place++)
        {
            var hero = team.ElementAtOrDefault(places - 1 - place);
            ActorItemUI.Fill(slots[place], hero, captain: hero is not null && map is not { assistCaptain: > 0 } && leader == hero.ID);
            slots[place].Find("ImgHighLight")?.Active = selectCaptainMode && hero is { MayLead: true };
        }
    }

    void FillEnemyTeam()
    {
        var stage = Scene?.CurrentDungeon;
        var enemies = stage?.GetRightMonsters(stage.Type)?.FirstOrDefault(
            wave => wave is { Length: > 0 } && wave.Any(enemy => enemy is not null)) ?? [];
        for (var place = 0; place < places; place++)
            ActorItemUI.Fill(Template.Find($"GrpEnemyHero/GrpEnemy/EnemyHero{place}/GrpSettingHero"), enemies.ElementAtOrDefault(place));
        FillText(Template, "GrpEnemyHero/LblEnemyFighting/EnemyFighting",
            enemies.Take(places).Sum(enemy => enemy?.CompareCombatPower ?? 0));
    }

    [Click(tabs + "Tab{i}", Count = 4)]
    void OnClickTab(int tab)
    {
        ShowKept(false);
        if (tab == mTabPage) return;
        mTabPage = tab;
        FillHeroList();
        if (heroes.Items is [{ } first, ..]) heroes.ScrollTo(first.ID);
    }

    void OnClickHeroItem(PlayerActor hero)
    {
        if (teamData.Contains(hero.ID)) { Remove(hero); return; }
        if (Array.IndexOf(teamData, 0) is not (>= 0 and var free)) return;
        teamData[free] = hero.ID;
        Changed();
    }

    void Remove(PlayerActor hero)
    {
        teamData = [.. teamData.Where(id => id != hero.ID), 0];
        Changed();
    }

    void Changed()
    {
        SortBattleTeam();
        heroes.Refresh();
        FillBattleTeamList();
    }

    void OnClickBattleHeroItem(int place)
    {
        if (Members.ElementAtOrDefault(places - 1 - place) is not { } hero) return;
        if (!selectCaptainMode) { Remove(hero); return; }
        if (!hero.MayLead) return;
        captain = Leader == hero.ID ? 0 : hero.ID;
        selectCaptainMode = false;
        FillBattleTeamList();
    }

    [Click(battle + "BtnCaptain")]
    void OnBtnCaptainClick()
    {
        selectCaptainMode = !selectCaptainMode;
        FillBattleTeamList();
    }

    [Click(battle + "BtnBattleBegain")]
    void OnClickStartBattle()
    {
        if (Members.ToArray() is not { Length: > 0 })
        {
            Pages.MessagePopUp(mIsTest ? KeywordsMgr.T("MSG_BUILDTEAM_RESET_TEAM") : KeywordsMgr.T("MSG_BUILDTEAM_MIN_SET_TEAM").Fill(1));
            return;
        }
        if (mIsTest)
        {
            Player.BattleStartEndMgr.TrialTeam = LogicBattleFighterStartInfo.Team(Members, Leader);
            Player.BattleStartEndMgr.SetState();
            Player.BattleStartEndMgr.EnterBattle();
            return;
        }
        if (Scene is not { CurrentDungeon: { } stage } scene) return;
        Player.BattleStartEndMgr.StartBattle(() =>
        {
            stage.SpecialHeroId = 0;
            Teams.SetTeamByType(scene.Type, AreThoseWhoSail ? new int[places] : teamData, Leader);
            DataMgr.Instance.SaveCache();
        });
    }

    [Click(battle + "BtnPrefab")]
    void OnClickPrefabTeamConfirm()
    {
        Teams.SetPrefabTeam(editPrefabTeamName!, teamData, Leader);
        DataMgr.Instance.SaveCache();
        Close();
    }

    [Click("BtnBack")] void OnClickBack() => Close();
}
