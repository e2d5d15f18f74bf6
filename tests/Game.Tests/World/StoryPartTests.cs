using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class StoryPartTests : TestGame
{
    [Fact]
    public void APictureOfAComicGivesWayAndComesBack()
    {
        var clicks = 0;
        Listening.Listen(this, GameEventIDs.EID_MODLE_CLICK, _ => clicks++);
        var panel = new Node("Panel").Add<ManhuaController>();
        Frames();
        float Depth() => panel.Node.LocalPosition.Z;
        // A swipe begun on the way back doesn't push it away for good.
        for (var swipe = 0; swipe < 2; swipe++)
        {
            panel.BeginDrag(new());
            panel.Drag(Touch(80));
            Assert.Equal(75, Depth(), 3);
            panel.Drag(Touch(-400));
            Assert.Equal(150, Depth(), 3);
            panel.EndDrag(new());
            panel.Up(new());
            Frames(3);
        }
        Frames(30);
        Assert.Equal((0, 2), (Depth(), clicks));
    }

    static PointerEvent Touch(float x)
    {
        var touch = new PointerEvent();
        typeof(PointerEvent).GetProperty(nameof(PointerEvent.Place))!.SetValue(touch, new Vector2(x, 0));
        return touch;
    }

    [Fact]
    public void ScenesAskOnceAndStandStillMeanwhile()
    {
        DialogProxy.ToDoDialogQueue.Clear();
        var asks = new Node("Asks").Add(new DialogProxy { dialogid = 5, delayFrame = 2 });
        var animator = new Node("Below", asks.Node).Add<Animator>();
        var sleeper = new Node("Sleeps", asks.Node).Add(new DialogProxy { delayFrame = 9 });
        Frames(2);
        Assert.Empty(DialogProxy.ToDoDialogQueue);
        Frames(4);
        Assert.Equal([asks], DialogProxy.ToDoDialogQueue);
        // Another one has its turn before this one has ended.
        var next = new Node("Next", asks.Node).Add(new DialogProxy { delayFrame = 99 });
        animator.Node.SetParent(next.Node);
        asks.OnDialogStart();
        next.OnDialogStart();
        asks.OnDialogEnd();
        Assert.Equal(0, animator.Speed);
        asks.OnDialogStart();
        next.OnDialogEnd();
        Frames(20);
        Assert.Equal((0, 1), (animator.Speed, DialogProxy.ToDoDialogQueue.Count));
        // Whoever was hidden meanwhile goes on as well.
        animator.Node.Active = false;
        asks.OnDialogEnd();
        Frames(20);
        Assert.Equal([asks, sleeper], DialogProxy.ToDoDialogQueue);
        Assert.Equal(1, animator.Speed);
        DialogProxy.ToDoDialogQueue.Clear();
    }

    [Fact]
    public void ALightThatFlickersInAStoryComesBack()
    {
        var story = new Node("Story").Add<StoryActionHelper>();
        var light = new Node("Light", new Node("Harbour", story.Node));
        story.SetObjectVisible("Harbour/Light:false");
        Assert.False(light.IsActive);
        story.SetObjectVisible("Harbour/Light:true");
        Assert.True(light.IsActive);
    }

    [Fact]
    public void AStoryLeadsOneOfTheCameras()
    {
        var cameras = new Node("CameraContainer");
        var (first, second) = (new Node("Camera", cameras), new Node("Camera2", cameras, active: false));
        second.Add<Camera>();
        var story = new Node("Story").Add<StoryActionHelper>();
        var rig = new Node("Rig", story.Node);
        new Node("Camera001", rig).LocalPosition = new(1, 2, 3);
        new Node("Camera001.Target", rig).LocalPosition = new(1, 2, 9);
        rig.Add<Animator>();
        rig.Add(new CameraFbxAnim { fov = 33 });
        story.PlayCameraAnim("Rig");
        story.PlayCameraAnim("Nobody:Camera2");
        Assert.False(second.Active);
        story.PlayCameraAnim("Rig:Camera2");
        Frames(2);
        Assert.Equal((false, true, new Vector3(1, 2, 3), 33f),
            (first.Active, second.Active, second.Position, second.Get<Camera>()!.FieldOfView));
    }
}
