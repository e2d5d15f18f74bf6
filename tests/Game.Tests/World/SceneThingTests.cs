using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class SceneThingTests : TestGame
{
    static void Near(Vector3 wanted, Vector3 is_) => Assert.Equal(0, Vector3.Distance(wanted, is_), 0.001f);

    [Fact]
    public void WhatHangsOnSomebodyMayKeepItsPlace()
    {
        var captain = new Node("Captain") { Position = new(3, 0, 0) };
        var stars = new Node("Stars", captain) { LocalPosition = new(1, 2, 0) };
        stars.Add<KeepWorldOffset>();
        Frames();
        (captain.Position, captain.LocalAngles) = (new(5, 0, 1), new(0, 90, 0));
        Frames();
        Near(new(6, 2, 1), stars.Position);
        Near(Vector3.UnitZ, stars.Forward);
    }

    [Fact]
    public void PicturesPassAndWaterKnowsItsLight()
    {
        var veil = new Node("Veil").Add(new Board());
        veil.Node.Add(new uv_d { scrollSpeed = 0.5f });
        // An hour later, too: far from its beginning a picture blurs.
        World.Clock.Scale = 1000;
        Frames(50);
        World.Clock.Scale = 1;
        Assert.Equal((0, (float)(-World.Clock.Now * 0.5 % 1)), (veil.SharedMaterial.Offset.X, veil.SharedMaterial.Offset.Y));
        var (sun, water) = (new Node("Sun") { LocalAngles = new(0, 90, 0) }, new Node("Water").Add(new Sea()));
        water.Node.Add(new SimpleSpecularLighting { specularLight = sun });
        Frames();
        Assert.Equal(1, water.SharedMaterial.Colour("_WorldLightDir").X, 0.001f);
    }

    [Fact]
    public void ABorrowedModelGoesBackAsItWas()
    {
        Node Sailor(string deck)
        {
            var sailor = new Node("Sailor", new Node(deck));
            new Node("Hat", sailor) { Layer = 3 };
            new Node("Hat", sailor) { Layer = 5 };
            return sailor;
        }
        var (one, other, stage) = (Sailor("Bow"), Sailor("Stern"), new Node("Stage"));
        for (var i = 0; i < 2; i++)
        {
            foreach (var sailor in (Node[])[one, other])
            {
                AvatarInfoManager.instance().maintainGameObjcet(sailor);
                sailor.SetParent(stage);
                Common.SetGameObjectLayer(sailor, 7);
            }
            foreach (var sailor in (Node[])[one, other]) AvatarInfoManager.instance().revertGameObject(sailor);
            Assert.Equal(("Bow", "Stern"), (one.Parent?.Name, other.Parent?.Name));
            Assert.Equal([3, 5], other.Children.Select(hat => hat.Layer));
        }
        // He may be borrowed again without a word.
        one.SetParent(stage);
        AvatarInfoManager.instance().revertGameObject(one);
        Assert.Equal("Bow", one.Parent?.Name);
    }

    [Fact]
    public void AFieldEndsAWayAtItsWall()
    {
        var field = new Node("Field")
        {
            Position = new(100, 0, 0), LocalAngles = new(0, 90, 0),
        }.Add(new FighterField { size = new(10, 5, 20) });
        // Turned around, it is twenty wide and ten deep.
        Assert.True(field.IsInField(new(110, 0, 5)));
        Assert.False(field.IsInField(new(100, 0, 6)));
        Near(new(110, 0, 0), field.FixMovePosition(new(100, 0, 0), new(112, 0, 0)));
        Near(new(120, 0, 0), field.FixMovePosition(new(111, 0, 0), new(120, 0, 0)));
        Near(new(110, 5, 5), field.ClosestPosition(new(130, 9, 7)));
    }

    [Fact]
    public void FingersThatVanishWithTheirMapAreForgotten()
    {
        var heard = new List<int>();
        foreach (var told in (int[])[EID_MODLE_CLICK, EID_MAP_DRAG, EID_MAP_END_DRAG])
            Listening.Listen(this, told, e => heard.Add(e.EventID));
        var model = new Node("Model").Add(new ClickModel { Id = 7 });
        var touch = new PointerEvent { Finger = 2 };
        ((IPressed)model).Down(touch);
        ((IDragged)model).BeginDrag(touch);
        ((IDragged)model).Drag(touch);
        Assert.Equal([new Vector3(0, 0, 2)], InputAgent.Instance.TouchPoints);
        model.Node.Active = false;
        Assert.Empty(InputAgent.Instance.TouchPoints);
        ((IClicked)model).Click(touch);
        Assert.Equal([EID_MAP_END_DRAG, EID_MAP_DRAG, EID_MODLE_CLICK], heard);
    }
}
