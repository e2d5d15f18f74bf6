/*
 * Opens chapters, plays a stage through without a fight, and starts modes anew. The two longer
 * tasks are coroutines that wait for one request before sending the next. OpenNewScenes and its
 * callback OnUnLockScene talk through Requesting and Unlocked. The methods with ConsoleButton are
 * static and take nothing, because InitButtonLayoutGroup casts them to Action and makes a button
 * for each, ordered by the attribute's number.
 */
using System.Collections;

namespace Velmora.Game;

// Chapters, and modes that begin anew.
partial class UIGMPage
{
    /// <summary>
    /// A chapter's id is 10000 plus its number, so the first is 10001.
    /// </summary>
    const int chapters = 10000, firstChapter = 10001, common = SceneData.SCENE_TYPE_COMMON;

    /// <summary>
    /// Requesting holds the coroutine until the reply is in; Unlocked then tells it whether to go
    /// on.
    /// </summary>
    bool Requesting, Unlocked;

    [Click(content + "Part3/OpenScene")]
    void OnClickUnLockScene()
    {
        if (Written("Part3/SceneId") == "") return;
        if (Number("Part3/SceneId", out var id)) Run(OpenNewScenes(id)); else { Log.E("cast error"); Tell("错误的类型"); }
    }

    /// <summary>All chapters up to one, which is named by its last two digits.</summary>
    IEnumerator OpenNewScenes(int id)
    {
        var scenes = Player.SceneMgr;
        // Both 7 and 10007 open 10001 to 10007. An id that ends in 00 leaves 0, and nothing is
        // sent.
        for (var i = 1; i <= id % 100; i++)
        {
            scenes.RequestOpenNewScene(common, chapters + i);
            while (scenes.IsRequesting) yield return Wait.RealSeconds(0.1);
            // Set before the call: if the reply came at once, setting it afterwards would leave
            // the loop below waiting for ever.
            Requesting = true;
            Client.Instance.DesCall("add_gm_update_scene", [chapters + i], OnUnLockScene);
            while (Requesting) yield return Wait.RealSeconds(0.1);
            // Whoever asks for more than there are hears of it once.
            if (!Unlocked) yield break;
        }
    }

    /// <summary>
    /// Gets the whole reply, not a payload as from Order, and so checks the code itself. Both flags
    /// are set before the refusal returns, or the coroutine would never wake.
    /// </summary>
    void OnUnLockScene(JsonValue reply)
    {
        (Requesting, Unlocked) = (false, reply.Int(0) == 0);
        if (!Unlocked) { Refused("添加失败", reply.Int(0)); return; }
        Tell("解锁成功");
        Player.SceneMgr.ResetDictGotSceneFlags(common);
        Player.SceneMgr.RequestSceneList(common);
    }

    [Click(content + "Part3/OpenDungeon")]
    void OnClickUnLockDungeon()
    {
        if (Written("Part3/dungeonid") == "") return;
        if (Number("Part3/dungeonid", out var turn)) Run(UnLockDungeon(turn)); else { Log.E("cast error"); Tell("错误的类型"); }
    }

    IEnumerator UnLockDungeon(int turn)
    {
        var scenes = Player.SceneMgr;
        // The chapter's field is optional here: empty, unreadable or 0 means 10001. The id is
        // taken whole, so 10003 is right where OpenNewScenes would also take 3.
        if (!Number("Part3/SceneId", out var id) || id == 0) id = firstChapter;
        var scene = scenes.GetSceneItem(common, id);
        // An unknown chapter and an unknown stage end in the same message.
        if (scene?.GetDungeonByTurn(turn) is not { } stage) { Tell("GM_NO_SUCH_STAGE"); yield break; }
        scenes.CurSceneItem = scene;
        stage.RequestStartDungeon();
        // Gives the start request half a second before its state is first looked at; the end is
        // sent only when the start is done.
        yield return Wait.RealSeconds(0.5);
        while (stage.IsRequesting) yield return null;
        stage.RequestEndDungeon(3, 1);
    }

    [Click(content + "Part10/BtnResetBadgePlay")]
    void OnClickResetBadgePlay() =>
        Ask(() => new Gate().Send("badge_game_reset", JsonValue.List(), _ => Tell("重置徽章玩法成功！")));

    /// <summary>
    /// The same order as in OpenNewScenes, but sent once and with an empty list in place of a
    /// chapter.
    /// </summary>
    [ConsoleButton(5, "GM_ALL_CHAPTERS")]
    internal static void OnClickOpenChapter() => Order("add_gm_update_scene", JsonValue.List(), _ =>
    {
        Tell("解锁成功");
        Player.SceneMgr.ResetDictGotSceneFlags(common);
        Player.SceneMgr.RequestSceneList(common);
    });

    [ConsoleButton(10, "重置活动")] internal static void ResetActivities() => Client.Instance.Call("clear_vip_activity");

    [ConsoleButton(20, "重置探索")]
    internal static void ResetExplore()
    {
        // The reset goes first; asked for earlier, the count and the map could be those from
        // before it.
        Client.Instance.Call("explore_reset_map");
        WorldExploreData.Instance.RequestWorldExploreCount();
        WorldExploreData.Instance.RequestWorldExploreMap();
    }

    [ConsoleButton(30, "重置船战")] internal static void ResetShipActivity() => SeaBattleManager.Instance.RequestResetShipActivity();
    [ConsoleButton(50, "重置宝藏船")] internal static void ResetTreasureShip() => TreasureShipGameData.Instance.RequestReset();
}
