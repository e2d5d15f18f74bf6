/*
 * Shows one stage of an island with its enemies and gifts, and starts the battle from there.
 * InitOpenParam finds the stage and makes the actors and items, InitializePage says how a cell is
 * drawn, and FillContent puts everything in place. The later steps rely on the stage having been
 * found; if it isn't, the page closes at once. What InitOpenParam has made belongs to the page
 * until Dispose.
 */
namespace Velmora.Game;

/// <summary>Who waits at a stage of the islands, and what lies behind him.</summary>
[Page(PAGE_ID_ADVENTURE_DETAIL_PAGE, "ui/adventure:AdventureDetailUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIAdventureDetailPage : UIBasePage
{
    [Opened("sceneId")] readonly int sceneId;
    [Opened("dungeonId")] readonly int dungeonId;
    [Opened("isFirst")] readonly bool isFirst;

    const string behind = "ImgFrame/Mask/GrpEnemy/GrpReward/";

    [Widget("ImgFrame/Mask/BtnGo")] readonly Button go = null!;
    Cells<PlayerActor> people = null!;
    Cells<VirtualItem> drops = null!;
    AdventureSceneItem? island;
    AdventureDungeonItem? stage;
    /// <summary>
    /// All enemies, doubles included, since each has to be disposed of; only the display leaves
    /// doubles out.
    /// </summary>
    PlayerActor[] enemies = [];
    VirtualItem[] gifts = [];

    static TheWorldOfAdventureData Data => Player.TheWorldOfAdventureData;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        island = Data.GetAdventureSceneItemById(sceneId);
        stage = Data.GetAdventureDungeonItemById(dungeonId);
        // Leaves before the lists are filled, so Dispose finds them empty.
        if (stage is null) { Close(); return; }
        enemies = [.. TranscriptTool.GetEnemyListByDungeonId(stage.DungeonItem.Id)];
        // The island's number comes from the stage itself, not from the opening parameter.
        gifts = [.. TranscriptTool.GetDropVirtualListByDungeonId(stage.DungeonItem.ScreenId, stage.DungeonItem.Id,
            isFirst)];
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        people = Cells<PlayerActor>("ImgFrame/Mask/GrpEnemy/GrpItem/ItemList", enemy => enemy,
            (cell, enemy) => HeroCard.Fill(cell["Card/SkinFellow"], enemy));
        // A count is written only from 2 upwards; a single item goes without.
        drops = Cells<VirtualItem>(behind + "GrpAnim/List", item => item,
            (cell, item) => ItemCell.Fill(cell.Node, item, item.Count > 1 ? ShortNumber.Thousands(item.Count) : ""));
    }

    protected override void FillContent()
    {
        base.FillContent();
        var (item, passed) = (stage!.DungeonItem, stage.IsPassed);
        FillText(Template, "ImgFrame/Title", KeywordsMgr.T(item.DungeonType switch
        {
            EnumInfo.DungeonMonsterType.Boss => "ADVENTURE_SHOW_DUNGEON_BOSS",
            EnumInfo.DungeonMonsterType.Elite => "ADVENTURE_SHOW_DUNGEON_ELITE", _ => "ADVENTURE_SHOW_DUNGEON_COMMON",
        }));
        // Pictures follow the place in the island list, from 0: the second island lights Isle1.
        if (island is not null) Template.Find($"ImgFrame/Sight/Isle{Data.GetAdventureSceneItemList().IndexOf(island)}")?.Active = true;
        FillText(Template, "ImgFrame/Mask/GrpEnemy/GrpItem/GrpTitle/Name", $"{island?.SceneItem.Name}: {item.Name}");
        // One card for each NPC id: 7, 7, 9 gives two cards.
        people.Show(enemies.DistinctBy(enemy => enemy.ID));
        // A boss already passed shows no gifts either, though he can be fought again.
        drops.Show(passed ? [] : gifts);
        Template.Find(behind + "LblPassed")?.Active = passed;
        Template.Find(behind + "GrpAnim")?.Active = !passed;
        // This only changes the colour; OnClickGo checks again and can still answer a click.
        if (!stage.CanFight) UIUtility.SetButtonColor(go.Node, false);
        Show();
    }

    [Click("ImgFrame/Mask/BtnGo")]
    void OnClickGo()
    {
        // Three cases: a stage that can be fought starts the battle, a passed one that isn't a
        // boss's brings a message, and one not yet open does nothing.
        if (stage!.CanFight)
        {
            Player.BattleStartEndMgr.StartBattle(() =>
            {
                // The choice is stored within the callback, so the selection made before stands
                // until StartBattle calls it.
                island!.SceneItem.Type = TheWorldOfAdventureData.mSceneType;
                Data.CurrentSelectedScene = island;
                Data.CurrentSelectedDungeon = stage;
            });
        }
        else if (stage.IsPassed) Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_NOTICE_DUNGEON_HAD_PASSED"));
    }

    public override void ConnectionLost(int type) => Data.BRequesting = false;

    public override void Dispose()
    {
        // The arrays are emptied afterwards, so a second call would not dispose of the same
        // objects twice.
        foreach (var enemy in enemies) enemy.Dispose();
        foreach (var gift in gifts) gift.Dispose();
        (enemies, gifts) = ([], []);
        base.Dispose();
    }
}
