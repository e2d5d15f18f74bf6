namespace Velmora.Game;

static class ChapterMarks
{
    /// <summary>Chests of a chapter that only need to be opened; without a chapter those of all.</summary>
    [Mark(ERD_WORLD_CHAPTER_BOX)]
    internal static int Chests(int scene) => Chapters().Where(chapter => scene == 0 || chapter.Id == scene)
        .Sum(chapter => chapter.Chest.Count(box => box.State == BoxData.BoxCanOpen));

    static IEnumerable<SceneItem> Chapters() => new[] { SceneData.SCENE_TYPE_COMMON, SceneData.SCENE_TYPE_ELITE }
        .SelectMany(type => GameMgr.Player.SceneMgr.GetSceneItemsByType(type) ?? []);
}
