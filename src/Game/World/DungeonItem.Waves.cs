/*
 * Keeps who fights in each wave of a stage and decides which enemies a battle gets. ReadWaves
 * gathers the table rows into one record per wave, and the two Common properties turn these into
 * actors at their first reading. Enemies set from elsewhere lie in a list of their own, with their
 * captains beside them. SourceOf sorts scene types by where enemies come from, and both the
 * enemies and their captain are chosen by it. ReadWaves has to run before a Common property is
 * read, because the arrays are kept from then on.
 */
using static Velmora.Game.SceneData;
using static Velmora.Tables.SceneTypes;

namespace Velmora.Game;

/// <summary>Who fights in one wave of a stage, by the tables: NPC ids, and the captain of each side (0 for none).</summary>
[Scripted]
public sealed class WaveMonsterData(int wave)
{
    public int wave { get; set; } = wave;
    public List<int> leftMonsters { get; set; } = [];
    public List<int> righterMonsters { get; set; } = [];
    public int leftMonsterCaptain { get; set; }
    public int rightMonsterCaptain { get; set; }
}

partial class DungeonItem
{
    /// <summary>
    /// In the order in which numbers were first asked for, so search by number and not by index.
    /// </summary>
    readonly List<WaveMonsterData> waves = [];
    // Enemies who take the place of those in the tables.
    readonly List<PlayerActor?[]?> given = [];
    /// <summary>
    /// Indexed by wave like the given enemies, but grown separately, so the two may differ in
    /// length.
    /// </summary>
    readonly List<int> givenCaptains = [];

    /// <summary>
    /// Asking for an unknown wave adds an empty record, so the result is never null, and the
    /// highest number known can rise by it.
    /// </summary>
    public WaveMonsterData GetWaveMonsterData(int wave)
    {
        if (waves.Find(known => known.wave == wave) is { } data) return data;
        waves.Add(data = new(wave));
        return data;
    }

    void ReadWaves()
    {
        foreach (var entry in DataTableMgr.Instance.GetSceneMonsterTable(Id)?.Items ?? [])
        {
            var wave = GetWaveMonsterData(entry.Wave);
            // Several rows may feed one wave and side: their monsters add up, while the captain of
            // the last row stands.
            if (entry.Team != 0) wave.rightMonsterCaptain = entry.MonstersCaptain; else wave.leftMonsterCaptain = entry.MonstersCaptain;
            (entry.Team != 0 ? wave.righterMonsters : wave.leftMonsters).AddRange(entry.Monsters);
        }
    }

    // By the number of the wave; places and whole waves may be empty.
    public PlayerActor?[][] RightMonstersCommon => field ??= Actors(wave => wave.righterMonsters);
    public PlayerActor?[][] LeftMonstersCommon => field ??= Actors(wave => wave.leftMonsters);
    /// <summary>
    /// The outer array is new at each call; the waves in it are the very arrays that were set.
    /// </summary>
    public PlayerActor?[]?[]? RightMonstersSpecial => given.Count > 0 ? [.. given] : null;

    /// <summary>
    /// The index is the wave number, so gaps become empty waves: with waves 1 and 3 the highest is
    /// 3, four places are made, and 0 and 2 are empty. No waves at all gives one empty wave 0. The
    /// maximum is taken before the lambda adds records for the gaps, so the list doesn't change
    /// while it is being read.
    /// </summary>
    PlayerActor?[][] Actors(Func<WaveMonsterData, List<int>> side) =>
        [.. Enumerable.Range(0, waves.Select(wave => wave.wave).DefaultIfEmpty().Max() + 1)
            .Select(wave => side(GetWaveMonsterData(wave)).Select(PlayerActor.Npc).ToArray())];

    /// <summary>Where the enemies of a battle come from.</summary>
    enum Source { Unknown, Tables, GivenOrTables, Given }
    static Source SourceOf(int type) => type switch
    {
        SCENE_TYPE_COMMON or SCENE_TYPE_ELITE or SCENE_TYPE_CHALLENGE or SCENE_TYPE_ALLIANCE_COMMON
            or SCENE_TYPE_ALLIANCE_HONOR => Source.Tables,
        SCENE_TYPE_WORLD_EXPLORE or SCENE_TYPE_TREASURE or SCENE_TYPE_SEA_BATTLE_COMBAT or SCENE_TYPE_THE_WORLD_OF_ADVENTURE
            or SCENE_TYPE_FREIGHT => Source.GivenOrTables,
        SCENE_TYPE_TOWER or SCENE_TYPE_GUILD or SCENE_TYPE_ARENA => Source.Given,
        _ => IsActive(type) ? Source.Tables : Source.Unknown,
    };

    protected override IBattleActor?[]?[]? Helpers => GetLeftMonsters(Type);
    protected override IBattleActor?[]?[]? Enemies => GetRightMonsters(Type);

    /// <summary>
    /// For GivenOrTables a single given wave turns the whole stage away from the tables; the two
    /// are not mixed wave by wave.
    /// </summary>
    public PlayerActor?[]?[]? GetRightMonsters(int sceneType)
    {
        var source = SourceOf(sceneType);
        if (source == Source.Tables || source == Source.GivenOrTables && given.Count == 0) return RightMonstersCommon;
        if (source == Source.Unknown) Log.E("Unknow Scene Type!");
        else if (given.Count == 0) Log.E("Unknow Scene Type or Enemy Info Not Set, No enemy!");
        // Null if nothing was given. An unknown type is logged, yet still gets the enemies that
        // were given.
        return RightMonstersSpecial;
    }

    /// <summary>People of the story who help the player.</summary>
    public PlayerActor?[][]? GetLeftMonsters(int sceneType)
    {
        if (SourceOf(sceneType) != Source.Unknown) return LeftMonstersCommon;
        Log.E("Unknow Scene Type!");
        return null;
    }

    public override int LeftMonsterCaptain(int wave) => GetWaveMonsterData(wave).leftMonsterCaptain;
    public override int RightMonsterCaptain(int wave)
    {
        // The same test as in GetRightMonsters; change both together, or a captain may be named
        // who isn't among the enemies.
        var source = SourceOf(Type);
        return source == Source.Tables || source == Source.GivenOrTables && given.Count == 0 ? GetWaveMonsterData(wave).rightMonsterCaptain
            : given.Count > 0 && wave < givenCaptains.Count ? givenCaptains[wave] : 0;
    }

    /// <param name="enemies">Null empties the wave.</param>
    public void SetRightMonsters(int wave, PlayerActor?[]? enemies)
    {
        // Growing the list for an empty wave would make its count positive and so cut
        // GivenOrTables off from the tables.
        if (enemies is null && wave >= given.Count) return;
        while (given.Count <= wave) given.Add(null);
        given[wave] = enemies;
    }

    public void SetRightMonstersWithCaptain(int wave, PlayerActor?[]? enemies, int captainId)
    {
        SetRightMonsters(wave, enemies);
        while (givenCaptains.Count <= wave) givenCaptains.Add(0);
        // Noted even where SetRightMonsters returned early; RightMonsterCaptain ignores it as long
        // as no enemies are given.
        givenCaptains[wave] = captainId;
    }

    /// <summary>The enemies that a stage's row names, for tools.</summary>
    public PlayerActor[]?[]? GetRightWavesOfScene(int id)
    {
        const int enemies = 1;
        var entries = (DataTableMgr.Instance.GetSceneMonsterTable(id)?.Items ?? []).Where(entry => entry.Team == enemies).ToArray();
        if (entries.Length == 0) return null;
        // Waves without a row stay null here, unlike the empty arrays of Actors.
        var found = new PlayerActor[entries.Max(entry => entry.Wave) + 1][];
        foreach (var entry in entries)
        {
            // ReadWaves would join two such rows; here the second one voids the whole answer.
            if (found[entry.Wave] is not null)
            {
                Log.E("read monster error: {0}, {1}", nameof(GetRightWavesOfScene), $"wave {entry.Wave} of stage {id} comes twice");
                return null;
            }
            found[entry.Wave] = [.. entry.Monsters.Select(PlayerActor.Npc).OfType<PlayerActor>()];
            foreach (var actor in found[entry.Wave]) (actor.IsDropBox, actor.Type) = (false, (int)EItemType.FELLOW);
        }
        return found;
    }
}
