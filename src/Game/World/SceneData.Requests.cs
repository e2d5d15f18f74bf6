using Velmora.Wire;

namespace Velmora.Game;

partial class SceneData
{
    // One request at a time.
    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    static string Method(int type, string usual, string active, string challenge) =>
        IsActive(type) ? active : type == SCENE_TYPE_CHALLENGE ? challenge : usual;

    public SceneData() => Listen(this, EID_SERVER_TIME_NOTIFY, e => { if (e.Code == TimeInfo.GAME_RESET_HOUR) BeginDay(); });

    /// <summary>Tries at storm stages and behind the doors are there again.</summary>
    void BeginDay()
    {
        int[] types = [SCENE_TYPE_ELITE, SCENE_TYPE_CHALLENGE];
        foreach (var type in types) ResetDictGotSceneFlags(type);
        // One wish can wait at the gate, so both stand in it.
        gate.WhenOpen(() => { foreach (var type in types) if (GetSceneCount(type) > 0) gate.WhenOpen(() => RequestSceneList(type)); });
    }

    /// <summary>Asks which scenes are open, or says again that it is known.</summary>
    public void RequestSceneList(int type)
    {
        if (gate.Busy) return;
        if (IsGotSceneList(type) && GetSceneCount(type) > 0) { EventMgr.Raise(EID_BATTLE_SCENE_INFO, new object?[] { 0, null }); return; }
        gate.Send(Method(type, "get_scene_info", "get_active_scene_info", "get_challenge_scene_info"), [type], reply =>
        {
            if (type is SCENE_TYPE_COMMON or SCENE_TYPE_ELITE) TakeChapters(type, Reading.Record<ChapterList>(reply));
            else if (IsActive(type))
                scenes[type] = [.. Reading.Records<DayScene>(reply).Select(scene => ReadActive(type, scene)).OfType<SceneItem>()];
            else if (type == SCENE_TYPE_CHALLENGE) TakeFloors(Reading.Record<DoorList>(reply));
        }, ended: code =>
        {
            if (code != 0) EventMgr.Raise(EID_BATTLE_SCENE_INFO, new object?[] { code, null });
            else if (type is SCENE_TYPE_COMMON or SCENE_TYPE_ELITE or SCENE_TYPE_CHALLENGE || IsActive(type))
                EventMgr.Raise(EID_BATTLE_SCENE_INFO, new object?[] { 0, type });
            // A refusal counts too: nobody shall wait for more.
            received[type] = true;
        }, mode: BodyMode.Xor);
    }

    /// <summary>A scene in which the player stands stays the same object: a battle or a page may go on with it.</summary>
    SceneItem Fresh(int type, int id) => CurSceneItem is { } current && (current.Type, current.Id) == (type, id) ? current : new(id);

    void TakeChapters(int type, ChapterList told)
    {
        var (list, turn) = (new List<SceneItem>(), 1);
        foreach (var entry in told.Chapters)
        {
            var scene = Fresh(type, entry.Int(0));
            if (scene.Type != type) continue;
            var stars = 0;
            foreach (var sent in entry.Skip(1).Select(Reading.Record<StageState>))
            {
                if (scene.GetDungeonItem(sent.Stage) is not { } stage) continue;
                (stage.HasPassed, stage.Star) = (sent.Passed, sent.Stars);
                if (stage.HasPassed == 1) turn++;
                stars += stage.Star;
                if (type == SCENE_TYPE_ELITE)
                    (stage.Rushed, stage.PurchaseNumber) = (stage.RushMax - (sent.Left ?? 0), sent.Bought ?? 0);
            }
            scene.Star = stars;
            list.Add(scene);
        }
        list.Sort();
        foreach (var chests in told.Chests) list.Find(scene => scene.Id == chests.Chapter)?.TakeChests(chests.Taken);
        if (type == SCENE_TYPE_COMMON) CommonTurn = turn; else EliteTurn = turn;
        scenes[type] = list;
    }

    static SceneItem? ReadActive(int type, DayScene told)
    {
        var scene = new SceneItem(told.Scene, type) { EnterLastTime = told.LastEntry };
        if (scene.Id == 0) return null;
        foreach (var sent in told.Stages)
        {
            if (scene.GetDungeonItem(sent.Stage) is not { } stage) continue;
            (stage.Rushed, stage.HasPassed, stage.Star) = (sent.Used, 1, sent.Stars);
            scene.HaveEnterTimes += stage.Rushed;
        }
        return scene;
    }

    void TakeFloors(DoorList told)
    {
        var list = new List<SceneItem>();
        foreach (var entry in told.Doors)
        {
            var (scene, stars) = (Fresh(SCENE_TYPE_CHALLENGE, entry.Int(0)), 0);
            foreach (var sent in entry.Skip(1).Select(Reading.Record<StageState>))
            {
                if (scene.GetDungeonItem(sent.Stage) is not { } stage) continue;
                (stage.HasPassed, stage.Star) = (sent.Passed, sent.Stars);
                stars += stage.Star;
            }
            scene.Star = stars;
            list.Add(scene);
        }
        list.Sort();
        (ChallengeMgr.ChallengeTimesMax, ChallengeMgr.RestChallengeTime) = (told.Most, told.Most - told.Used);
        scenes[SCENE_TYPE_CHALLENGE] = list;
    }

    public void RequestOpenNewScene(int type, int id)
    {
        if (gate.Busy || GetSceneItem(type, id) is not null) return;
        gate.Send(Method(type, "open_new_scene", "open_new_active_scene", "open_new_challenge_scene"), [type, id], _ =>
        {
            // Floors are listed anew instead.
            if (type == SCENE_TYPE_CHALLENGE || new SceneItem(id) is not { Id: not 0 } scene) return;
            if (!scenes.TryGetValue(type, out var list)) scenes[type] = list = [];
            list.Add(scene);
        }, ended: code => EventMgr.Raise(EID_DUNBEON_OPENSCENE, new object?[] { code, type }), mode: BodyMode.Xor);
    }

    /// <summary>
    /// Opens the chapter for which the captain has become ready since he won the last one. True when the server is asked.
    /// </summary>
    public bool OpenReady(int type)
    {
        if (type == SCENE_TYPE_ELITE && !GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.EliteDungeon)) return false;
        var last = GetSceneItemsByType(type)?.MaxBy(scene => scene.Id);
        if (last is { HasPassed: false } || last is null && type != SCENE_TYPE_ELITE) return false;
        var next = last is null ? FirstStorm : last.Id + 1;
        if (UnLockData.Instance.GetUnLockItemBySceneID(next)?.CheckEnterCondition() != true) return false;
        RequestOpenNewScene(type, next);
        return true;
    }

    /// <summary>The next scene opens with the first win of the last stage, also when another request is on its way.</summary>
    internal void OpenNext(SceneItem scene)
    {
        if (GetSceneItem(scene.Type, scene.Id + 1) is null) gate.WhenOpen(() => RequestOpenNewScene(scene.Type, scene.Id + 1));
        if (scene.Type == SCENE_TYPE_CHALLENGE) ResetDictGotSceneFlags(scene.Type);
    }
}
