using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

partial class WanderTests
{
    // They want an answer, not a way back.
    static readonly int[] asking = [PAGE_ID_DIALOG_ERROR, PAGE_ID_PLAYER_CHANGENAME, PAGE_ID_WORLD_EXPLORE_OPEN_CHEST, PAGE_ID_DIALOG_NEW];
    // As the scripts number them. Whoever opens the comic or the names before a duel goes on from there, and so closes them;
    // the notice of the operators comes only when there is one.
    const int loading = 603, comic = 5002, notice = 5004, names = 5040;
    static readonly int[] ledByOthers = [PAGE_ID_MAINSCREEN, GameMgr.LoginScreenId, loading, comic, notice, names];
    /// <summary>The highest number of a page.</summary>
    const int last = PAGE_ID_ATTENTION;
    /// <summary>Seconds of the game in which a page has to go.</summary>
    const double leaves = 10;

    /// <summary>Scripts may open any page, also without telling it what to show.</summary>
    [Fact]
    public void EveryPageCanBeOpenedByItselfAndLeftWithTheBackKey()
    {
        Assert.SkipWhen(Chosen("VELMORA_PRESSES", 0) == 0, "Set VELMORA_PRESSES to let him walk");
        BeginAs("Rando");
        var (pages, stuck) = (UIManager.Instance, new List<string>());
        var screens = Registry.Of<PageAttribute>().Where(entry => entry.Type.IsAssignableTo(typeof(UIBaseScreen)))
            .Select(entry => ((PageAttribute)entry.Attribute).Id);
        foreach (var id in Enumerable.Range(1, last).Where(pages.IsRegistered).Except([.. asking, .. ledByOthers, .. screens]))
        {
            pages.OpenPage(id);
            for (var end = World.Clock.Real + leaves; pages.FindPage(id) && World.Clock.Real < end; PeacefulFrame()) pages.GoBack();
            if (pages.FindPage(id)) stuck.Add($"{id}: {pages.CurrentPage}");
            // Others may have been sent for.
            Play(Until(() =>
            {
                if (pages.ExistPage) pages.CloseAllOpenedPages();
                return !pages.ExistPage;
            }));
        }
        Assert.Empty(stuck);
        Assert.Empty(Failures);
    }
}
