namespace Velmora.Game;

/// <summary>
/// Who waits at a stage, on posters: "DungeonType" is the kind of its scene and
/// "DungeonIndex" the stage. From here the way leads to the fight.
/// </summary>
[Page(PAGE_ID_ENEMYINFO, "ui/commprefab:PopupEnemyInfo", Enter.Grow, Leave.Fade, IsTop = true)]
public sealed class UIEnemyInfoPage : UIBasePage
{
    [Opened("DungeonType")] readonly int mDungeonType;
    [Opened("DungeonIndex")] readonly int mDungeonIndex;

    const int places = 5;

    [Widget("GrpLineUp")] readonly Node line = null!;
    [Widget("BtnGo")] readonly Node btnGo = null!;

    DungeonItem? stage;
    SceneItem? scene;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        scene = Player.SceneMgr.GetSceneItemsByType(mDungeonType)?.Find(
            scene => scene.DungeonItems.Any(stage => stage.Id == mDungeonIndex));
        stage = scene?.DungeonItems.First(stage => stage.Id == mDungeonIndex);
    }

    protected override void FillContent()
    {
        base.FillContent();
        var waves = stage?.GetRightMonsters(stage.Type) ?? [];
        var enemies = waves.FirstOrDefault(wave => wave?.Any(enemy => enemy is not null) == true) ?? [];
        for (var place = 0; place < places; place++)
            ActorItemUI.Fill(line.Find(place == 0 ? "Hero0" : $"GrpFellow{place}"), enemies.ElementAtOrDefault(place));
        btnGo.Active = stage is { HasPassed: not 1 } && scene!.DungeonItems.First(stage => stage.HasPassed != 1) == stage;
        Show();
    }

    [Click("BtnGo")]
    void OnClickGo()
    {
        if (mDungeonType == SceneData.SCENE_TYPE_CHALLENGE && Player.SceneMgr.ChallengeMgr.RestChallengeTime < 1)
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_CHALLENGE_CNT_NOT_ENOUGH"));
            return;
        }
        (Player.SceneMgr.CurSceneItem, scene!.CurrentDungeon) = (scene, stage);
        Close();
        Pages.OpenWhenIdle(PAGE_ID_DUNGEON_SELECT_TEAM_PVP, new() { ["show_enemy"] = true });
    }
}
