using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Between two scenes: into a battle on the map, or back to the map for any other
/// number in "to". The old scene has gone before the new one comes.
/// </summary>
[Page(PAGE_ID_LOADINGSCREEN, "ui/loading:LoadingUIScreen")]
public partial class UILoadingScreen : UIBaseScreen
{
    [Opened("to")] readonly int mLoadToScene;

    const int STEP_LOADINGSCENE = 5, STEP_BATTLESCENE = 50, STEP_BATTLEINIT = 95;
    /// <summary>Seconds on the way into a battle, which brings its scene itself.</summary>
    const double passage = 1;

    int mLoadingProgress;
    Slider? mLoadingProgressBar;
    Label? mLoadingProgressLabel;

    [Scene("loading")] internal static void Empty(Scene scene) { }

    protected override void InitializePage()
    {
        base.InitializePage();
        (mLoadingProgressBar, mLoadingProgressLabel) = (Template.Find<Slider>("ProgressBar"), Template.Find<Label>("Lbl_Writtenwords"));
        Run(loadLoadingScene());
        Run(doFreshLoadingProgress());
    }

    protected override void FillContent()
    {
        base.FillContent();
        Show();
    }

    IEnumerator loadLoadingScene()
    {
        var (clock, scenes) = (World.Current.Clock, World.Current.Scenes);
        var began = clock.Real;
        mLoadingProgressBar?.Value = 0.01f;
        mLoadingProgress = STEP_LOADINGSCENE;
        yield return null;
        yield return scenes.Load("loading");
        Tell("WorldMap.Instance:Clean()");
        yield return ResMgr.Instance?.InternalUnloadUnusedAssets();
        MemoryUtil.CollectManagedAndLuaMem();
        if (mLoadToScene == 0)
        {
            mLoadingProgress = STEP_BATTLESCENE;
            yield return Wait.Until(() => clock.Real - began >= passage, passage);
            mLoadingProgressBar?.Value = 1;
            yield return Wait.Seconds(0.1f);
            mLoadingProgress = STEP_BATTLEINIT;
            BattleSystem.StartBattle(0, 0);
            if (BattleShareData.StartBattleInfo is not null) yield break;
        }
        while (clock.Real - began < ReadingTime) yield return null;
        Tell("WorldMap.Instance:Open(nil)");
    }

    /// <summary>Seconds for which the screen is there at least, on the way to the map.</summary>
    protected virtual double ReadingTime => 0;

    // Whatever the map can't do, nobody stays here for it.
    static void Tell(string statement)
    {
        try { GameMgr.Instance?.LuaMgr?.Run(statement, "loading"); }
        catch (ScriptException problem) { Journal.Exception(problem, "The map"); }
    }

    /// <summary>The bar follows the work by one step each tenth of a second.</summary>
    IEnumerator doFreshLoadingProgress()
    {
        while (true)
        {
            var shown = Math.Min((int)((mLoadingProgressBar?.Value ?? 0) * 100 + 0.5f) + 1, mLoadingProgress);
            FillText(mLoadingProgressLabel, $"{KeywordsMgr.T("MSG_IS_LOADING")}{shown}%");
            mLoadingProgressBar?.Value = shown / 100f;
            yield return Wait.Seconds(0.1f);
        }
    }
}

/// <summary>The same passage with a line of the story.</summary>
[Page(PAGE_ID_STORY_LOADING_SCREEN, "ui/loading:StoryLoadingUIScreen")]
public sealed class UIStoryLoadingScreen : UILoadingScreen
{
    [Opened("loading_text")] readonly string? says;

    const float least = 2.5f;

    /// <summary>Whoever touches the screen has read it.</summary>
    protected override double ReadingTime => World.Interface.Pointer.TapsOn ? least : (says ?? "").ReadingTime(least);

    protected override void InitializePage()
    {
        base.InitializePage();
        if (says is not null) FillText(Template.Find<Label>("Lbl_Loading"), says);
    }

    protected override void FillContent()
    {
        base.FillContent();
        UIUtility.SetParticleSortingOrder(Template.Find("ProgressBar/Fill Area/Fill/Image/fx_loadingui_prefab"), SortingOrder + 1);
    }
}
