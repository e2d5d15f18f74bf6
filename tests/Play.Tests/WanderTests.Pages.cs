using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

partial class WanderTests
{
    // They want an answer, not a way back.
    static readonly int[] asking = [PAGE_ID_DIALOG_ERROR, PAGE_ID_PLAYER_CHANGENAME, PAGE_ID_WORLD_EXPLORE_OPEN_CHEST, PAGE_ID_DIALOG_NEW];
    /// <summary>Seconds of the game in which a page has to go.</summary>
    const double leaves = 10;

    /// <summary>Scripts may open any page, also without telling it what to show.</summary>
    [Fact]
    public void EveryPageCanBeOpenedByItselfAndLeftWithTheBackKey()
    {
        Assert.SkipWhen(Chosen("VELMORA_PRESSES", 0) == 0, "Set VELMORA_PRESSES to let him walk");
        BeginAs("Rando");
        var (pages, stuck) = (UIManager.Instance, new List<string>());
        foreach (var entry in Registry.Of<PageAttribute>())
        {
            var id = ((PageAttribute)entry.Attribute).Id;
            if (!pages.IsRegistered(id) || entry.Type.IsAssignableTo(typeof(UIBaseScreen)) || asking.Contains(id)) continue;
            pages.OpenPage(id);
            for (var end = World.Clock.Real + leaves; pages.FindPage(id) && World.Clock.Real < end; Look(1)) pages.GoBack();
            if (pages.FindPage(id)) stuck.Add($"{pages.CurrentPage}");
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
