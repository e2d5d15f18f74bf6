using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the great moments of fights.</summary>
static class MomentStops
{
    const int place = 3000;
    static LogicBattle? Battle => BattleSystemNew.Instance?.Battle;

    [Stop(place, "ultimate-slab", 60)] internal static IEnumerator Slab() => Ultimate(9001);
    [Stop(place + 1, "ultimate-poster", 60)] internal static IEnumerator Poster() => Ultimate(9033);
    [Stop(place + 2, "ultimate-split", 60)] internal static IEnumerator Split() => Ultimate(9007);
    [Stop(place + 3, "ultimate-leap", 60)] internal static IEnumerator Leap() => Ultimate(9020);
    [Stop(place + 4, "ultimate-moon", 60)] internal static IEnumerator Moon() => Ultimate(9041);

    /// <summary>What follows the picture: the blow itself.</summary>
    [Stop(place + 5, "ultimate-blow", 60)] internal static IEnumerator Blow() => Blow(9014, 1.3f);
    [Stop(place + 6, "ultimate-spell", 60)] internal static IEnumerator Spell() => Blow(9007, 1.2f);
    static IEnumerator Blow(int captain, float after)
    {
        yield return Ultimate(captain);
        while (World.Current.Scenes.FindActive("ShowSSkill") is not null) yield return null;
        yield return Wait.Seconds(after);
    }

    const int chapter = 10001, bossStage = 1000110;

    /// <summary>A boss whom nobody has beaten yet.</summary>
    [Stop(place + 10, "boss", 60)]
    internal static IEnumerator Boss()
    {
        yield return Hand.Home();
        LogicBattle.global_force_unpassed_dungeon_by_external = true;
        BattleShareData.LoadAndStart(chapter, bossStage);
        yield return Seen("BossComeUIPage");
        yield return Wait.RealSeconds(3);
    }

    [Stop(place + 11, "combo", 60)]
    internal static IEnumerator Combo()
    {
        yield return Wait.RealSeconds(2.5f);
        World.Current.Scenes.FindActive("BossComeUIPage/ImgBackground")?.Get<Button>()?.Click();
        LogicBattle.global_force_unpassed_dungeon_by_external = false;
        yield return Hand.Fighting(1);
        for (var hits = 1; hits <= 20; hits++)
        {
            (Battle!.ComboMgr.ComboCount, Battle.ComboMgr.HitCount, Battle.ComboMgr.RecentLeftComboDamageTotal) = (hits, hits, hits * 4320);
            // They are no match for a crew that has grown.
            foreach (var foe in Battle.FighterMgr.RightGroup) foe.Life = foe.MaxLife * 3 / 4;
            yield return Wait.Seconds(0.12f);
        }
        if (Battle!.FighterMgr.RightGroup.Find(fighter => fighter.Actor.IsBoss) is { } boss) boss.Rage = (int)(boss.MaxRage * 0.9f);
        yield return Wait.Seconds(0.1f);
    }

    [Stop(place + 12, "opening-shot", 60)]
    internal static IEnumerator Opening()
    {
        yield return Hand.Home();
        BattleShareData.LoadAndStart(FightStop.FiveAgainstFive(9014));
        while (BattleCamera.Instance is not { IsDoingStartCamera: true }) yield return null;
        yield return Wait.RealSeconds(2.2f);
    }

    const int firstStage = 1000101;

    [Stop(place + 13, "first-lesson", 60)]
    internal static IEnumerator Lesson()
    {
        yield return Hand.Home();
        LogicBattle.global_force_unpassed_dungeon_by_external = true;
        BattleShareData.LoadAndStart(new LogicBattleStartInfo(chapter, firstStage,
            [PlayerActor.CreatePlayerActor(9001, 1), PlayerActor.CreatePlayerActor(9002, 1)], null, 9001, 0, offline: true, 0, 0));
        while (!IsTeaching) yield return null;
        yield return Wait.RealSeconds(0.6f);
    }
    [Stop(place + 14, "second-lesson", 60)] internal static IEnumerator NextLesson() => Learn();
    [Stop(place + 15, "third-lesson", 60)]
    internal static IEnumerator LastLesson()
    {
        yield return Learn();
        LogicBattle.global_force_unpassed_dungeon_by_external = false;
    }

    /// <summary>An enemy larger than his model is framed whole.</summary>
    [Stop(place + 16, "giant", 100)]
    internal static IEnumerator Giant()
    {
        const int farIsle = 15001, fifthStage = 1500105;
        yield return Hand.Home();
        BattleShareData.LoadAndStart(farIsle, fifthStage);
        while (Battle is not { CurrentBattleField: { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 3 } }
            || !Battle.FighterMgr.Fighters.Exists(fighter => fighter.Hero.NpcData is { avatarScale: > 1 })) yield return null;
        // He has both feet on the sand again.
        yield return Wait.Seconds(0.7f);
    }

    /// <summary>Two captains meet before their crews do.</summary>
    [Stop(place + 17, "face-off", 60)]
    internal static IEnumerator FaceOff()
    {
        static PlayerActor[] Crew(params int[] heroes) => [.. heroes.Select(hero => PlayerActor.CreatePlayerActor(hero, 30))];
        yield return Hand.Home();
        BattleShareData.PlayAutoBattle(SceneData.SCENE_ID_ARENA, SceneData.SCENE_ID_ARENA * 100 + 1, 7, Crew(9001, 9002, 9003, 9007),
            Crew(9033, 9020, 9014, 9005), 9001, 9033, 0, 0, "Tamkin", "Copper Otter");
        yield return Hand.See("ArenaFightUIPage/Crest");
        yield return Wait.Seconds(0.8f);
    }

    /// <summary>A boss strikes in a scene of his own.</summary>
    [Stop(place + 160, "boss-blow", 75)]
    internal static IEnumerator BossBlow()
    {
        yield return Hand.Home();
        BattleShareData.LoadAndStart(chapter, bossStage);
        while (Battle is not { CurrentBattleField: { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 1 } })
        {
            World.Current.Scenes.FindActive("BossComeUIPage/ImgBackground")?.Get<Button>()?.Click();
            yield return null;
        }
        while (FullScreenSkillEffect.ActiveInstance is null)
        {
            if (Battle?.FighterMgr.RightGroup.Find(fighter => fighter.Actor.IsBoss) is { } boss)
                (boss.Life, boss.Rage) = (boss.MaxLife, boss.MaxRage);
            yield return null;
        }
        yield return Wait.Seconds(0.25f);
    }

    /// <summary>Does what the lessons of a fight ask for, as long as it lasts.</summary>
    internal static IEnumerator Obey()
    {
        while (BattleShareData.IsInBattle)
        {
            yield return Wait.RealSeconds(1);
            if (IsTeaching) BattleLead.Instance!.Node.Find("bgGrid/area")?.Get<Button>()?.Click();
        }
    }

    internal static bool IsTeaching => BattleLead.Instance?.Node.Find("GrpTooltip") is { IsActive: true };
    static IEnumerator Learn()
    {
        BattleLead.Instance?.Node.Find("bgGrid/area")?.Get<Button>()?.Click();
        while (IsTeaching) yield return null;
        while (!IsTeaching) yield return null;
        yield return Wait.RealSeconds(0.6f);
    }

    [Stop(place + 20, "quick-battle", 40)]
    internal static IEnumerator Quick()
    {
        yield return Hand.Home();
        var info = FightStop.FiveAgainstFive(foes: 20);
        var record = LogicBattleSimulator.SimulateBattle(info, 7);
        ProtoItemInfo[] items =
            [.. DataTableMgr.Instance.Rows<ItemTable>().Where(row => row is { Quality: > 2, ItemType: (int)EItemType.CONSUMABLE }).Take(7)
                .Select(row => new ProtoItemInfo(row.id, row.ItemType, 3))];
        RewardProcess.ShowQuickBattleReward(RewardFrom.EndDungeon, items, record.ToJson(), record.ResultCode > 0);
        yield return Hand.See("QuickBattlePopupGet/Buttons");
        yield return Wait.Seconds(3);
    }

    [Stop(place + 21, "who-did-what")] internal static IEnumerator Statistics() =>
        Hand.Follow(2, "Buttons/BtnComBatData", "BattleSettlementUIPage/ImgFrame");
    [Stop(place + 22, "account")] internal static IEnumerator Account() =>
        Hand.Follow(1, "ImgFrame/BtnAccount", "SettlementUIPage/ImgBackground");

    static IEnumerator Seen(string root) { while (World.Current.Scenes.FindActive(root) is null) yield return null; }

    static IEnumerator Ultimate(int captain)
    {
        yield return Hand.Home();
        BattleShareData.LoadAndStart(FightStop.FiveAgainstFive(captain));
        yield return Hand.Fighting(1);
        Battle!.UnlockAutoMode(true);
        var leader = Battle.FighterMgr.LeftCaptain!;
        while (World.Current.Scenes.FindActive("ShowSSkill") is null)
        {
            leader.Rage = leader.MaxRage;
            yield return null;
        }
        yield return Wait.Seconds(1.6f);
    }
}
