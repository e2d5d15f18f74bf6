using System.Collections;

namespace Velmora.Game;

/// <summary>The Thousand Steps: the Wick from outside with its hundred landings, and the view, which gets better.</summary>
[Page(PID_TOWER_LEVEL_PAGE, "ui/tower:TowerUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UITowerPage : UIBasePage
{
    const string mid = "AnimeMidRect/", floor = mid + "GrpFloor/", broken = floor + "GrpBroken/";
    const int team = 5;

    Cells<TowerItem> landings = null!;
    TowerItem? chosen;

    static TowerManager Tower => Player.TowerMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        landings = Cells<TowerItem>(mid + "Tower", landing => landing.Level, Fill);
        for (var door = 0; door < 4; door++)
        {
            var which = door;
            if (Template.Find($"{mid}GrpDoors/List/Door{door}") is { } node) ItemCell.Tap(node, () => OpenDoor(which));
        }
        Refills(FillDoors, EID_BATTLE_SCENE_INFO);
        Refills(() => { if (Tower.Reached > 0) FillFloor(); });
        Listen(this, EID_TOWER_LIST_INFO, e =>
        {
            if (e.Code == 0) FillAll();
            else if (e.Code > 0) Pages.MessageDialog(KeywordsMgr.T("MSG_TOWER_ENTER_NET_ERROR"), KeywordsMgr.T("BTN_OK"));
        });
        Listen(this, EID_BATTLE_START_TOWER, e => { if (e.IsRefused) Ask(Tower.RequestTowerInfo); });
        Listen(this, EID_BATTLE_REPAIR_TOWER, e =>
        {
            if (e.IsRefused) Ask(Tower.RequestTowerInfo);
            if (e.Code != 0) return;
            FillAll();
            ShowEffect("fx_Ship_qianghua_prefab", Template.Find(floor + "GrpClimb"));
        });
        Each(1, Mend);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Template.Find("AnimeMidRect")?.Active = false;
        if (Tower.Reached > 0) FillAll();
        Ask(Tower.RequestTowerInfo);
        FillDoors();
        if (Pages.CheckFunction(FunctionID.Challenge)) Run(LearnDoors());
        Show();
    }

    void Mend()
    {
        if (chosen is { BrokeTimestamp: > 0 }) FillBridge();
        // One is mended by itself, also while the player looks at another.
        if (Array.Find(Tower.Landings, landing => landing is { BrokeTimestamp: > 0, RemainSecs: 0 }) is not { } mended) return;
        mended.BrokeTimestamp = 0;
        landings.Refresh();
    }

    IEnumerator LearnDoors()
    {
        yield return Player.SceneMgr.Fetch(SceneData.SCENE_TYPE_CHALLENGE);
        FillDoors();
    }

    void FillDoors()
    {
        var open = Pages.CheckFunction(FunctionID.Challenge);
        FillText(Template, mid + "GrpDoors/LblDoorTries", !open ? Player.FunctionOpen.FunctionSpecUnLockDes(FunctionID.Challenge)
            : Player.SceneMgr.IsGotSceneList(SceneData.SCENE_TYPE_CHALLENGE)
                ? KeywordsMgr.T("STEPS_DOOR_TRIES").Fill(Player.SceneMgr.ChallengeMgr.RestChallengeTime) : "");
        foreach (var part in Template.Find(mid + "GrpDoors/List")?.Below<Picture>() ?? []) part.Grey = !open;
    }

    void FillAll()
    {
        Template.Find("AnimeMidRect")?.Active = true;
        chosen = Tower.Landings[Math.Clamp(Tower.Reached, 1, Steps.Landings) - 1];
        // The top stands on top.
        landings.Show(Tower.Landings.Reverse(), chosen.Level);
        landings.ScrollTo(Math.Min(chosen.Level + 3, Steps.Landings));
        FillText(Template, mid + "GrpFlagCount/LblFlags", KeywordsMgr.T("STEPS_OF").Fill(Tower.FlageCount, Steps.Landings * Steps.Flags));
        FillFloor();
    }

    void Fill(Cell cell, TowerItem landing)
    {
        var here = landing.Level == Tower.Reached;
        cell.Text("LblFloor", landing.Level);
        cell.Show("Red", (landing.Level - 1) / 5 % 2 == 1);
        cell.Show("ImgLit", landing.Flags > 0);
        cell.Show("ImgMe", here && landing.RemainSecs == 0);
        cell.Show("ImgNow", cell.Chosen);
        cell.Show("ImgBroken", landing.RemainSecs > 0);
        cell.Show("ImgBoss", landing.IsBoss);
        if (here) UIUtility.FillPlayerIcon(Player.PortraitIconID, cell.Node.Find<Picture>("ImgMe"));
        for (var flag = 0; flag < Steps.Flags; flag++)
            Kit(cell.Node.Find<Picture>($"GrpFlags/Flag{flag}"), landing.Flags > flag ? $"steps_flag_{flag}" : "steps_flag_none");
        cell.Tap(() =>
        {
            if (landing.Level > Tower.Reached) return;
            chosen = landing;
            landings.Select(landing.Level);
            FillFloor();
        });
    }

    static void Kit(Picture? picture, string look) => Looks.Put(picture, "res/atlas_tower", look, null);

    void FillFloor()
    {
        if (chosen is not { } landing) return;
        var view = Steps.View(landing.Level);
        // So far above the team that hardly a blow counts.
        const int wall = 9;
        var (level, own) = (Steps.Level(landing.Level),
            Player.FightTeamData.CurrentActiveTeamPrefab?.Actors.Select(hero => hero.Level).DefaultIfEmpty().Max() ?? 0);
        var steep = level >= own + wall;
        var foes = KeywordsMgr.T("STEPS_FOES").Fill(level);
        Kit(Template.Find<Picture>("View"), $"steps_view_{view}");
        foreach (var (label, text) in new (string, object)[]
        {
            (mid + "Says/LblWho", KeywordsMgr.T("STEPS_LANDING").Fill(landing.Level)),
            (mid + "Says/LblSay", KeywordsMgr.T(steep ? "STEPS_SAY_STEEP" : $"STEPS_SAY_{view}")),
            (floor + "Foes/Text", Toned.Short(foes, steep)),
            (floor + "LblFloor", KeywordsMgr.T("STEPS_LANDING").Fill(landing.Level)),
            (floor + "GrpClimb/Wind/LblWind", Toned.Price(Steps.Wind, Player.CurrentStamina)),
        }) FillText(Template, label, text);
        for (var place = 0; place < team; place++)
        {
            if (Template.Find($"{floor}GrpFoes/Item{place}") is not { } cell) continue;
            cell.Active = place < landing.Enemies.Length;
            if (!cell.Active) continue;
            Looks.Frame(cell.Get<Picture>(), landing.Enemies[place]);
            Looks.Put(cell.Find<Picture>("ImgIcon"), Looks.Heroes, landing.Enemies[place].IconName);
        }
        FillText(Template.Find(floor.TrimEnd('/')), "GrpPower/LblFight", landing.Enemies.Sum(enemy => enemy.CompareCombatPower));
        foreach (var (flag, gifts) in landing.FlagRewards.Index())
        {
            var row = Template.Find($"{floor}GrpFlags/Flag{flag}");
            row?.Find("ImgDone")?.Active = landing.Flags > flag;
            for (var gift = 0; gift < gifts.Length; gift++)
                ItemCell.Fill(row?.Find($"GrpGifts/Item{gift}"), gifts[gift],
                    ShortNumber.Thousands(gifts[gift].Count));
        }
        FillBridge();
    }

    void FillBridge()
    {
        var left = chosen!.RemainSecs;
        Template.Find(floor + "GrpClimb")?.Active = left == 0;
        Template.Find(floor + "GrpBroken")?.Active = left > 0;
        FillText(Template, broken + "LblTime", KeywordsMgr.T("STEPS_MENDED").Fill(TimeLeft.AsMinutes(left)));
        FillText(Template, broken + "BtnRepair/Price/LblNumber", Toned.Price(chosen.RemainDiamonds, Player.Credit));
    }

    [Click(floor + "GrpClimb/BtnClimb")]
    void OnClickClimb()
    {
        if (chosen is not { } landing) return;
        if (Player.CurrentStamina < Steps.Wind) { UITipsMgr.Instance.OfferWind(Steps.Wind); return; }
        Tower.Climb(landing);
    }
    [Click(floor + "GrpClimb/BtnTeam")] void OnClickTeam() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM);
    [Click(broken + "BtnRepair")]
    void OnClickRepair()
    {
        if (chosen is not { } landing) return;
        if (Player.Credit < landing.RemainDiamonds) UITipsMgr.Instance.OfferGlints(); else Ask(() => Tower.RequestRepair(landing));
    }

    void OpenDoor(int door)
    {
        if (Pages.MayEnter(FunctionID.Challenge)) Pages.OpenPage(PAGE_ID_CHALLENGE, new() { ["floor"] = door });
    }
}
