using System.Collections;

namespace Velmora.Game;

// The scripts lead a new player into his first battle.
partial class SceneData
{
    /// <summary>In real seconds; a list that has not come by then never will.</summary>
    const float patience = 15;

    /// <summary>Waits for the list of a type and asks for it whenever nothing else is asked.</summary>
    internal IEnumerator Fetch(int type)
    {
        for (var due = World.Current.Clock.Seen + patience; !IsGotSceneList(type) && World.Current.Clock.Seen < due;)
        {
            RequestSceneList(type);
            if (!IsGotSceneList(type)) yield return null;
        }
    }

    /// <summary>The same, and opens the chapter for which the captain has become ready since.</summary>
    internal IEnumerator FetchReady(int type)
    {
        yield return Fetch(type);
        // While another request is on its way, none is sent.
        yield return While(() => gate.Busy);
        if (OpenReady(type)) yield return While(() => gate.Busy);
    }

    static IEnumerator While(Func<bool> busy)
    {
        for (var due = World.Current.Clock.Seen + patience; busy() && World.Current.Clock.Seen < due;) yield return null;
    }

    /// <summary>Straight into the first stage, with whoever is aboard.</summary>
    public IEnumerator FirstEnterDungeon()
    {
        var (player, spinner) = (GameMgr.Player, UIManager.Instance.PopupAnimLoading());
        try
        {
            RequestOpenNewScene(SCENE_TYPE_COMMON, FirstChapter);
            yield return While(() => gate.Busy);
            yield return Fetch(SCENE_TYPE_COMMON);
            player.FightTeamData.RequestTeamInfo();
            yield return While(() => !player.FightTeamData.GotTeamInfo);
            if (GetSceneItemsByType(SCENE_TYPE_COMMON) is not [{ DungeonItems: [var stage, ..] } scene, ..])
            {
                Log.E("There is no chapter to enter");
                yield break;
            }
            (CurSceneItem, scene.CurrentDungeon) = (scene, stage);
            var heroes = player.FellowInventory.GetAllFellow().Take(5).Select(hero => hero.ID).ToArray();
            if (heroes.Length == 0) { Log.E("you have no fellow for Battle"); yield break; }
            Array.Resize(ref heroes, 5);
            player.TeamMgr.SetTeamByType(SCENE_TYPE_COMMON, heroes, 0);
            DataMgr.Instance.SaveCache();
        }
        finally { UIManager.Instance.CleanAnimLoading(spinner); }
        player.BattleStartEndMgr.StartBattle();
    }
}
