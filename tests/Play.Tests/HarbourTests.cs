using System.Collections;
using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>A captain looks around at home.</summary>
public sealed class HarbourTests() : Playing(level: 65)
{
    IEnumerator Touch(Vector2 at)
    {
        foreach (var kind in (TouchKind[])[TouchKind.Down, TouchKind.Up])
        {
            World.Input.Post(new InputEvent.Touch(kind, at, 0));
            yield return null;
            yield return null;
        }
    }

    static IEnumerator Pause() { yield return Wait.Seconds(1); }

    [Fact]
    public void HousesLeadWhereTheirSignsLead()
    {
        BeginAs("Wren");
        Play(Until(() => World.Scenes.FindActive("Harbour")?.Find("Houses") is not null), Pause());
        foreach (var (place, page) in ((Vector2, int)[])
        [
            (new(347, 390), UIPageIDs.PAGE_ID_DRAW_CARD), (new(330, 200), UIPageIDs.PAGE_ID_SHOP), (new(1200, 370), UIPageIDs.PID_TOWER_LEVEL_PAGE),
        ])
        {
            Play(Touch(place), Until(() => UIManager.Instance.CurrentPage is { IsShow: true } open && open.PageID == page));
            UIManager.Instance.CloseAllOpenedPages();
            Play(Until(() => !UIManager.Instance.ExistPage), Pause());
        }
        Assert.Empty(Failures);
    }
}
