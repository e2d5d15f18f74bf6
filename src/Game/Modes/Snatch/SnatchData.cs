namespace Velmora.Game;

/// <summary>A captain who has a part that the player misses.</summary>
public sealed class EnemyData
{
    internal EnemyData(SnatchRival rival)
    {
        (Cid, Level, FightForce, Name, Icon, Frame, Rate) =
            (rival.Player, rival.Level, rival.Power, rival.Name, rival.Portrait, rival.Frame, rival.IsCareless);
        Heros = Crews.Of(rival.Heroes, [], rival.Captain);
    }

    public string Cid { get; }
    public string Name { get; }
    public int Level { get; }
    public int FightForce { get; }
    public int Icon { get; }
    public int Frame { get; }
    /// <summary>The odds are good.</summary>
    public bool Rate { get; set; }
    public PlayerActor[] Heros { get; }
    public bool HasHero => Heros.Length > 0;
}

/// <summary>Light Fingers: parts of gems, found by looking about or taken from somebody who has them.</summary>
[Scripted]
public sealed partial class SnatchData : IDisposable
{
    public const int TypeSnatch = 0, TypeSearch = 1, MaxLuckyStar = SnatchRules.FullStar;
    const int scene = SnatchRules.Scene, firstWave = 0;

    readonly Gate gate = new(opensOnLoss: true);
    List<VirtualItem> rewards = [];
    int opponent;

    public EnemyData[] Enemy { get; private set; } = [];
    public EnemyData? GetEnemyByIndex(int index) => Enemy.ElementAtOrDefault(index);
    /// <summary>Everything but the part that the last try has brought.</summary>
    public VirtualItem[] Rewards => [.. rewards];
    public bool HasGotFragment { get; internal set; }
    /// <summary>At its full value a try finds the part for certain.</summary>
    public int LuckyStar { get; set; }
    /// <summary>The part that the player is after.</summary>
    public int CurFragment { get; set; }
    public int FragmentID { get; private set; }
    public int SearchCnt { get; private set; }
    /// <summary>How often the last search has looked; it ends with a find.</summary>
    public int RealSnatchTime { get; set; }
    public string BattleToken { get; private set; } = "";

    /// <summary>What a try costs.</summary>
    public static int Cost => SnatchRules.Cost(DataTableMgr.Instance);

    // Each day other captains have the part.
    DateTime matched;
    public void RequestEnemyData()
    {
        if (Enemy.Length > 0 && matched == TimeInfo.GameDay) Gate.Known(EID_GEM_SNATCH_GOT_ENEMY);
        else gate.Send("snatch_match_oppo", JsonValue.List(), reply =>
        {
            foreach (var (lucky, found) in reply.Pairs.Take(1))
            {
                (Enemy, matched) = ([.. Reading.Records<SnatchRival>(found).Select(rival => new EnemyData(rival))], TimeInfo.GameDay);
                if (int.TryParse(lucky, out var star)) LuckyStar = star;
            }
        }, done: EID_GEM_SNATCH_GOT_ENEMY, mode: Wire.BodyMode.Xor);
    }

    /// <returns>0 when it was sent.</returns>
    public int RequestSearch(int fragment, int count)
    {
        if (gate.Busy) return 1;
        (HasGotFragment, rewards, SearchCnt) = (false, [], count);
        return gate.Send<SnatchGains>("snatch_treasure_enter_scene", [fragment, count, TypeSearch, JsonValue.List(0, 0, 0, 0, 0)], found =>
        {
            Take(found);
            RealSnatchTime = found.Tries ?? count;
        }, done: EID_GEM_END_SNATCH, mode: Wire.BodyMode.Xor);
    }

    /// <summary>Puts the opponent's crew on the field; the scripts begin and end the fight.</summary>
    public void StartBattle(int index, int fragmentid)
    {
        if (GetEnemyByIndex(index) is not { HasHero: true } enemy
            || new SceneItem(scene, SceneData.SCENE_TYPE_TOWER) is not { DungeonItems: [var stage, ..] } place) return;
        GameMgr.Player.BattleStartEndMgr.StartBattle(() =>
        {
            (FragmentID, opponent, place.CurrentDungeon) = (fragmentid, index, stage);
            GameMgr.Player.SceneMgr.CurSceneItem = place;
            GameMgr.Player.BattleStartEndMgr.SetEnemy(firstWave, enemy.Heros);
        });
    }

    /// <summary>As scripts ask for it: <see cref="TypeSearch"/> looks about, <see cref="TypeSnatch"/> begins a fight.</summary>
    public void RequestStartSnatch(int fragmentid, int cnt, int type)
    {
        if (type == TypeSearch) { RequestSearch(fragmentid, cnt); return; }
        FragmentID = fragmentid;
        RequestStartSnatch();
    }

    // A battle waits for both answers.
    public void RequestStartSnatch() => gate.WhenOpen(() =>
    {
        (HasGotFragment, rewards) = (false, []);
        // The odds are those of this opponent.
        gate.Send<SnatchBegun>("snatch_treasure_enter_scene", [FragmentID, 1, TypeSnatch, Crews.Own, GetEnemyByIndex(opponent)?.Cid ?? ""],
            begun => BattleToken = begun.Token, done: EID_GEM_START_SNATCH, mode: Wire.BodyMode.Xor);
    });
    public void RequestEndSnatch(int won) => gate.WhenOpen(() =>
        gate.Send<SnatchGains>("snatch_treasure_end_scene", [FragmentID, BattleToken, won], Take,
            done: EID_GEM_END_SNATCH, mode: Wire.BodyMode.Xor));

    void Take(SnatchGains gains)
    {
        var others = gains.Changes.Where(record => record.item_type != (int)EItemType.GEM_FRAGMENT).ToArray();
        rewards = [.. RewardProcess.GetDiffRewardsForShow(others, null, RewardFrom.Unknown, 0).Select(VirtualItem.Creator)];
        RewardProcess.ProcessReward(RewardFrom.Unknown, others, autoShow: false);
        foreach (var part in gains.Changes.Except(others))
        {
            HasGotFragment = true;
            GameMgr.Player.GemMgr.SetFragment(part.item_id, part.item_num);
        }
        (GameMgr.Player.Energy, LuckyStar) = (gains.Oil, gains.Star);
    }

    public void Dispose()
    {
        foreach (var hero in Enemy.SelectMany(enemy => enemy.Heros)) hero.Dispose();
        foreach (var item in rewards) item.Dispose();
        (Enemy, rewards) = ([], []);
    }
}
