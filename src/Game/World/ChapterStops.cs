using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the chapters.</summary>
static class ChapterStops
{
    const int place = 500;
    const string page = "DungeonChooseUIPage/GrpChapterDetail/";

    [Stop(place, "chapter")] internal static IEnumerator Chapter() => Hand.FromHarbour("BtnSail", page + "GrpEnemyInfo");

    [Stop(place + 1, "stage")]
    internal static IEnumerator Stage()
    {
        yield return Hand.Tap(page + "GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain");
        while (!BattleShareData.IsInBattle) yield return null;
        if (GameMgr.Player.Level > 1) { yield return Hand.Fight(); yield break; }
        // The first fight teaches something.
        while (BattleShareData.IsInBattle && !MomentStops.IsTeaching) yield return null;
        yield return Wait.RealSeconds(1);
    }

    [Stop(place + 2, "stage-won")]
    internal static IEnumerator Won()
    {
        World.Current.Run(MomentStops.Obey());
        yield return Hand.See("BattleEndVictoryPage/BtnBack");
        yield return Wait.Seconds(3.5f);
    }

    [Stop(place + 3, "next-stage")] internal static IEnumerator Next() =>
        Hand.Follow(2, "BattleEndVictoryPage/BtnBack", page + "GrpEnemyInfo");

    [Stop(place + 4, "sweep")]
    internal static IEnumerator Sweep()
    {
        yield return Hand.Tap(page + "Mask/List/dungeon0");
        yield return Hand.Tap(page + "GrpEnemyInfo/GrpSweep/BtnSweep");
        yield return Hand.See("SweepRewardsSPage/ImgFrame/ExtraItem");
        yield return Wait.Seconds(2);
        UIManager.Instance.CloseOpenPage(PAGE_ID_PLAYER_LEVEL_UP);
        yield return Wait.Seconds(1);
    }

    [Stop(place + 5, "storm")]
    internal static IEnumerator Storm()
    {
        yield return Hand.Tap("SweepRewardsSPage/ImgFrame/BtnOK");
        // As it looks for whoever has come so far.
        var scenes = GameMgr.Player.SceneMgr;
        scenes.GetSceneItemsByType(SceneData.SCENE_TYPE_ELITE)?.Add(new(SceneData.FirstStorm));
        yield return Hand.Home();
        yield return Wait.Seconds(1);
        UIManager.Instance.OpenPage(PAGE_ID_DUNGEON_SCENE,
            new() { ["sceneId"] = SceneData.FirstStorm, ["sceneType"] = SceneData.SCENE_TYPE_ELITE });
        yield return Hand.See(page + "GrpEnemyInfo");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 6, "ways")]
    internal static IEnumerator Ways()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(1);
        UITipsMgr.Instance.ShowFindPathDlg(211, 12, true);
        yield return Hand.See("WayFind/ImgFrame");
        yield return Wait.Seconds(1.5f);
    }

    const int grown = 3890;

    [Stop(grown, "grown-chapter")] internal static IEnumerator Grown() => Open(SceneData.SCENE_TYPE_COMMON, SceneData.FirstChapter + 2);
    [Stop(grown + 1, "grown-storm")] internal static IEnumerator GrownStorm() => Open(SceneData.SCENE_TYPE_ELITE, SceneData.FirstStorm);

    [Stop(grown + 2, "risen")]
    internal static IEnumerator Risen()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(1);
        UIManager.Instance.OpenPage(PAGE_ID_PLAYER_LEVEL_UP, new()
        {
            ["oldlevel"] = 59, ["newlevel"] = 60, ["oldstamina"] = 40, ["newstamina"] = 100, ["overlap"] = true,
            ["items"] = JsonValue.List(JsonValue.List(1, 2, 50), JsonValue.List(2, 200, 8)),
        });
        yield return Hand.See("LegionLevelUpUIPage/GrpLevelUpInfo");
        yield return Wait.Seconds(0.7f);
    }

    static IEnumerator Open(int type, int scene)
    {
        yield return Hand.Home();
        yield return Wait.Until(() => !UIManager.Instance.ExistPage, 5);
        var scenes = GameMgr.Player.SceneMgr;
        while (scenes.GetSceneItem(type, scene) is null)
        {
            scenes.OpenReady(type);
            yield return Wait.Seconds(0.5f);
        }
        UIManager.Instance.OpenPage(PAGE_ID_DUNGEON_SCENE, new() { ["sceneId"] = scene, ["sceneType"] = type });
        yield return Hand.See(page + "GrpEnemyInfo");
        yield return Wait.Seconds(1.5f);
    }
}
