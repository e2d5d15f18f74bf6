using System.Collections;
using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>A captain at Slip Nine.</summary>
public sealed class ShipyardTests() : Playing(level: 30)
{
    // On the water, beside all panels.
    static readonly Vector2 water = new(520, 330);

    Camera Eye => World.Scenes.Loaded.SelectMany(scene => scene.Roots).Single(root => root.Name == "ShipStage").Below<Camera>().First();

    IEnumerator Touch(TouchKind kind, Vector2 at, int finger = 0)
    {
        World.Input.Post(new InputEvent.Touch(kind, at, finger));
        yield return null;
        yield return null;
    }

    [Fact]
    public void AShipIsTurnedAndLookedAtCloselyAndTheFlagshipLiesInTheHarbour()
    {
        BeginAs("Greta");
        Play(Hand.Tap("Dock/GrpButton/BtnShip"), Until(() => UIManager.Instance.CurrentPage is UIShipPage { IsShow: true }),
            Until(() => World.Scenes.Loaded.Any(scene => scene.Roots.Any(root => root.Name == "ShipStage"))));
        Play(Pause(2));
        var far = Eye.FieldOfView;

        // The wheel brings her closer, and never further away than she was.
        World.Input.Post(new InputEvent.Wheel(water, 3));
        Play(Until(() => Eye.FieldOfView < far));
        World.Input.Post(new InputEvent.Wheel(water, -30));
        Play(Until(() => Eye.FieldOfView >= far));
        Assert.Equal(far, Eye.FieldOfView);

        // So do two fingers.
        Play(Touch(TouchKind.Down, water), Touch(TouchKind.Down, water + new Vector2(40, 0), 1));
        for (var apart = 60; apart < 300; apart += 40) Play(Touch(TouchKind.Move, water + new Vector2(apart, 0), 1));
        Assert.True(Eye.FieldOfView < far);
        Play(Touch(TouchKind.Up, water + new Vector2(280, 0), 1), Touch(TouchKind.Up, water));

        // One finger turns her; she stays as she is let go.
        Play(Touch(TouchKind.Down, water));
        for (var way = 20; way < 200; way += 20) Play(Touch(TouchKind.Move, water + new Vector2(way, 0)));
        var turned = Eye.Node.Position;
        Play(Touch(TouchKind.Move, water + new Vector2(240, 0)));
        Assert.NotEqual(turned, Eye.Node.Position);
        Play(Touch(TouchKind.Up, water + new Vector2(240, 0)));
        var still = Eye.Node.Position;
        Play(Pause(1));
        Assert.Equal(still.X, Eye.Node.Position.X, 0.05f);

        // Another flagship takes the berth while the captain watches.
        var other = Player.Ship.UnlockShips.First(ship => ship != Player.Ship.ActiveShip);
        Player.Ship.RequestShipActive(other.ShipID);
        Play(Until(() => Player.Ship.ActiveShip == other));
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => World.Scenes.Loaded.SelectMany(scene => scene.Roots)
            .Any(root => root.Name.StartsWith(other.ModelName, StringComparison.OrdinalIgnoreCase))));
        Assert.Empty(Failures);
    }

    [Fact]
    public void ABondLeadsToTheShipThatWaitsToBeFetched()
    {
        BeginAs("Greta");
        var ship = Player.Ship.AllShips.First(ship => !ship.IsUnLock && ship.CanUnLock).ID;
        var hero = BondLook.Hero(DataTableMgr.Instance.Rows<HeroRelationTable>().First(row => row.data.ContainsKey(ship)).id);
        var bond = hero.FellowRelation!.CurRelationItems.FindIndex(bond => bond.RelationItemID == ship);
        Play(Hand.Alone(UIPageIDs.PAGE_ID_FELLOW_RELATION, new() { ["ID"] = hero.ID }),
            Hand.Tap($"ImgFrame/GrpRight/Mask/List/Item{bond}/ItemIcon"),
            Until(() => UIManager.Instance.CurrentPage is UIShipPage { IsShow: true, Ship: { } shown } && shown.ID == ship));
        // Another one waits for the stars of all chapters, and tells how many there are.
        var waits = Player.Ship.AllShips.First(ship => ship.UnLockCondition is [{ type: ConditionKind.Stars }] && !ship.CanUnLock);
        Assert.Contains($" {Player.SceneMgr.GetStar()}/{waits.UnLockCondition[0].argument} stars", waits.UnLockConditon);
    }

    static IEnumerator Pause(float seconds) { yield return Wait.Seconds(seconds); }
}
