using System.Runtime.CompilerServices;

namespace Velmora.Game;

/// <summary>What battles ask the client.</summary>
sealed class BattleGame : IBattleGame
{
    [ModuleInitializer]
    internal static void HandIn() => IBattleGame.Instance = new BattleGame();

    public IBattlePlayer? Player => GameMgr.Instance?.LocalPlayerInfo;
    public IBattleActor Actor(JsonValue snapshot) => PlayerActor.CreatePlayerActor(snapshot);
    public IBattleActor? Npc(int row) => PlayerActor.Npc(row);
    public IBattleActor[] Crew(JsonValue team, out int captain) => BattleShareData.ParseTeamData(team, out captain);
    public BattleStage Stage(int scene, int stage) => scene == 0 ? new DungeonItem(stage) : new DungeonItem(scene, stage);
    public BattleMap? Map(int stage) => DataMgr.Instance.GetMapItemData(stage);
    public BattleTriggers Triggers(string name) => DataMgr.Instance.GetBattleTriggers(name);
    public int[][]? GuildBuffs(int scene, int stage) => DataTableMgr.Instance.GetSceneAllianceBuffList(scene, stage);
    public int LifeAtSea(int side, int id, int npc) => SeaBattleManager.Instance.GetRoleCombatLife(side, id, npc);
    public void SkillChanged() => LocalPlayerInfoData.PowerChanged();
}
