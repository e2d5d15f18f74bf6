using System.Collections;
using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>A captain looks around at home.</summary>
public sealed class HarbourTests() : Playing(level: 65)
{
    /// <summary>
    /// Until the page opens: whoever has just come home is greeted, and touches
    /// nothing then. Somebody who passes by may be touched instead.
    /// </summary>
    IEnumerator Touch(Vector2 at, int page)
    {
        for (var frame = 0; UIManager.Instance.CurrentPage is not { IsShow: true } open || open.PageID != page; frame++)
        {
            if (UIManager.Instance.CurrentPage is { IsShow: true, PageID: UIPageIDs.PAGE_ID_VIEW_PLAYER } passer) passer.Close();
            if (frame % 60 == 0) World.Input.Post(new InputEvent.Touch(TouchKind.Down, at, 0));
            if (frame % 60 == 3) World.Input.Post(new InputEvent.Touch(TouchKind.Up, at, 0));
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
            (new(347, 390), UIPageIDs.PAGE_ID_DRAW_CARD), (new(215, 262), UIPageIDs.PAGE_ID_SHOP),
            (new(1200, 370), UIPageIDs.PID_TOWER_LEVEL_PAGE),
        ])
        {
            Play(Touch(place, page));
            UIManager.Instance.CloseAllOpenedPages();
            Play(Until(() => !UIManager.Instance.ExistPage), Pause());
        }
        Assert.Empty(Failures);
    }

    /// <summary>
    /// Touches the name of another captain until his page opens. A name that isn't seen at the moment lets the touch
    /// through, to a house behind it.
    /// </summary>
    IEnumerator Meet()
    {
        while (UIManager.Instance.CurrentPage is not { IsShow: true, PageID: UIPageIDs.PAGE_ID_VIEW_PLAYER })
        {
            if (UIManager.Instance.CurrentPage is { IsShow: true } behind) behind.Close();
            var names = UIManager.Instance.UIRoot.Tree(inactive: false).Where(node => node.Name == "RoleName");
            if (names.FirstOrDefault(node => node.Get<Label>() is { Text.Length: > 0 } name && name.Text != Player.NickName) is { } passer)
            {
                var at = passer.NeedBox().Place;
                foreach (var kind in (TouchKind[])[TouchKind.Down, TouchKind.Up])
                {
                    World.Input.Post(new InputEvent.Touch(kind, at + new Vector2(0, 13), 0));
                    yield return null;
                }
            }
            yield return Wait.Seconds(0.5f);
        }
    }

    [Fact]
    public void NobodyComplainsOfTheDarkWhileTheWickBurns()
    {
        BeginAs("Wren");
        Play(Until(() => WickLight.Burns));
        Assert.Equal([900101, 900102, 900103, 900105, 900106], StoryTeller.Words(9001));
    }

    /// <summary>A new face is seen on the quay at once, and the old one goes.</summary>
    [Fact]
    public void TheCaptainWearsHisNewFace()
    {
        BeginAs("Wren");
        Patrol[] Own() => [.. World.Scenes.Active.Roots.SelectMany(root => root.Below<Patrol>()).Where(patrol => patrol.isMine)];
        Play(Until(() => Own().Length == 1));
        var before = Own()[0];
        Player.RequestChangeHeadId(9001);
        Play(Until(() => !before.Node.IsAlive && Own() is [var now] && now != before));
        Assert.Empty(Failures);
    }

    [Fact]
    public void CaptainsWhoPassByCanBeMet()
    {
        BeginAs("Wren");
        Play(Until(() => World.Scenes.Active.Roots.Any(root => root.Find("Ways") is not null)), Pause(), Meet());
        Assert.Empty(Failures);
    }
}
