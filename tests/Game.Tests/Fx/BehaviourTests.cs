using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class BehaviourTests : TestGame
{
    static readonly Controller controller = new() { States = [new("Idle", null), new("Run", null)] };

    [Fact]
    public void WhatIsTimedComesAndGoesInItsTime()
    {
        var late = new Node("Late", new Node("Parent"));
        var delay = late.Parent!.Add(new DelayActiveChild { child = late, delayTime = 1 });
        Frames(15);
        delay.Pause();
        Frames(60);
        Assert.False(late.Active);
        delay.Resume();
        Frames(20);
        Assert.True(late.Active);

        var brief = new Node("Brief");
        brief.Add(new AutoHide { playTime = 1 });
        Frames(20);
        brief.Active = false;
        brief.Active = true;
        Frames(20);
        Assert.True(brief.Active);
        Frames(15);
        Assert.False(brief.Active);

        var gone = new Node("Gone");
        gone.Add(new TimedDestroy { time = 1 });
        Frames(25);
        Assert.True(gone.IsAlive);
        Frames(10);
        Assert.False(gone.IsAlive);

        // What flies to somebody who has vanished goes too.
        var (target, arrow) = (new Node("Target") { Position = new(50, 0, 0) }, new Node("Arrow"));
        arrow.Add(new MoveFromToWithTransform { from = arrow, to = target });
        Frames(3);
        target.Destroy();
        Frames(3);
        Assert.False(arrow.IsAlive);
    }

    [Fact]
    public void EffectsFollowTheStatesOfAModel()
    {
        var model = new Node("Model");
        var hand = new Node("Hand", model);
        var animator = model.Add(new Animator { Controller = controller });
        model.Add(new StateEffectConfig
        {
            stateEffects = [new("Run", null), new("Run", Node.Template("Dust"), nodeName: "Hand"),
                new("Run", Node.Template("Glow"), lifeTime: 1)],
        });
        Frames();
        animator.Play("Run");
        Frames(2);
        Assert.Equal(("Dust", 1), (hand.Children.Single().Name, model.Children.Count(child => child.Name == "Glow")));
        animator.Play("Idle");
        Frames(2);
        Assert.Equal((0, 1), (hand.Children.Count, model.Children.Count(child => child.Name == "Glow")));
        Frames(30);
        Assert.DoesNotContain(model.Children, child => child.Name == "Glow");
    }

    [Fact]
    public void WhoeverIsOutOfViewStandsStill()
    {
        var eye = new Node("Eye").Add(new Camera());
        eye.Node.Add<CustomAnimatorCulling>();
        Animator Walker(float x)
        {
            var node = new Node("Walker") { Position = new(x, 0, 10) };
            node.Add<RegisterCulling>();
            return node.Add(new Animator { Controller = controller });
        }
        var (seen, hidden) = (Walker(0), Walker(80));
        Frames(40);
        Assert.Equal((false, true), (seen.Rests, hidden.Rests));
        // One goes and another comes; those who walk into view move again, and run if they have set out meanwhile.
        hidden.Fade("Run", 0.01f);
        seen.Node.Destroy();
        var other = Walker(-80);
        Frames(40);
        hidden.Node.Position = new(1, 0, 10);
        Frames(2);
        Assert.Equal((false, true, true), (hidden.Rests, other.Rests, hidden.Current.Is("Run")));
        eye.Node.Active = false;
        Assert.True(hidden.Rests);
        eye.Node.Active = true;
        Frames(2);
        Assert.False(hidden.Rests);
        hidden.Node.DestroyNow();
        other.Node.DestroyNow();
        Assert.Empty(CustomAnimatorCulling.targets);
    }

    [Fact]
    public void ThingsFitAndFollowACamera()
    {
        var eye = new Node("Eye") { Position = new(0, 0, -10) }.Add(new Camera { FieldOfView = 60, Aspect = 1, Mask = 1 << 3 | 1 << 5 });
        var sign = new Node("Sign", eye.Node) { LocalPosition = new(0, 0, 10) };
        // Half as wide and high as what is seen there.
        var half = 5 * MathF.Tan(MathF.PI / 6);
        sign.Add(new AutoFillCamera { localLeftBottom = new(-half, -half, 0), localRightTop = new(half, half, 0) });
        var text = new Node("Text", eye.Node) { Layer = 3 };
        text.Add(new FillCameraFov { oneFov = 30 });
        var label = new Node("Label");
        label.Add(new FaceCamera { cameraToLookAt = eye });
        Frames(2);
        Assert.Equal(0, Vector3.Distance(new(2, 2, 1), sign.LocalScale), 0.001f);
        Assert.Equal((3, 2.1547f), (sign.Layer, MathF.Round(text.LocalScale.X, 4)));
        Assert.Equal(Vector3.UnitZ, label.Forward);

        var (one, other) = (new Node("One"), new Node("Other"));
        foreach (var node in (Node[])[one, other]) (node.NeedBox().Pivot, node.NeedBox().Size) = (new(0.5f), new(100));
        one.Add(new AutoFollow { followTarget = other, alignTargetPivot = Vector2.One, alignMyPivot = default });
        Frames(2);
        Assert.Equal(new Vector2(-0.5f), one.NeedBox().Pivot);
    }

    [Fact]
    public void PartsOfAFigureBecomeOne()
    {
        var whole = new Node("Crane");
        var (hook, rope) = (new Node("Hook", whole), new Node("Rope", whole));
        foreach (var joint in (Node[])[hook, rope])
        {
            Point[] points = [.. Enumerable.Range(0, 3).Select(x => new Point(new(x, 0, 0), Vector3.UnitY, Vector4.One, default))];
            new Node("Part", whole).Add(new Figure
            {
                Mesh = new(points, [0, 1, 2], [.. points.Select(_ => new Pull(0, 0, 0, 0, Vector4.UnitX))], [Matrix4x4.Identity]),
                Joints = [joint],
            });
        }
        var one = whole.Add<CombineSceneSkinnedMesh>();
        Frames(2);
        Assert.Equal([one.mSMR!], whole.Below<Figure>());
        Assert.Equal([hook, rope], one.mSMR!.Joints);
        Assert.Equal([0, 1, 2, 3, 4, 5], one.mSMR.Mesh!.Triangles);
        Assert.Equal([0, 0, 0, 1, 1, 1], one.mSMR.Mesh.Pulls!.Select(pull => (int)pull.A));
        Assert.Equal(["Hook", "Rope"], whole.Children.Select(child => child.Name));
    }

    [Fact]
    public void AModelOfSeveralMeshesChangesItsFaceAndDropsWhatItHolds()
    {
        var hero = new Node("Hero");
        var joint = new Node("Hand", hero);
        foreach (var name in (string[])["body", "face_1", "WeaponR"])
        {
            Point[] points = [.. Enumerable.Range(0, 3).Select(x => new Point(new(x, 0, 0), Vector3.UnitY, Vector4.One, Vector2.One))];
            new Node(name, hero).Add(new Figure
            {
                Mesh = new(points, [0, 1, 2], [.. points.Select(_ => new Pull(0, 0, 0, 0, Vector4.UnitX))], [Matrix4x4.Identity]),
                Joints = [joint],
            });
        }
        var one = hero.Add(new CombineSkinnedMeshes { NeedHideWeapon = true });
        Frames(2);
        Assert.Equal([one.mSMR!], hero.Below<Figure>());
        one.ChangeFace(3);
        one.ChangeFace(2);
        Assert.Equal([1, 1, 1, 1.5f, 1.5f, 1.5f, 1, 1, 1], one.mSMR!.Mesh!.Points.Select(point => point.Surface.Y));
        hero.Add<SwitchNode>().Swith("WeaponR", 1, show: false, usePath: true);
        Assert.Equal([0, 1, 2, 3, 4, 5], one.mSMR.Mesh.Triangles);
        Frames(4);
        Assert.Equal(9, one.mSMR.Mesh.Triangles.Length);
    }

    [Fact]
    public void MeshesSwingAndComeBackToTheirPlace()
    {
        Point At(float x, float red) => new(new(x, 0, 0), Vector3.UnitY, new(red, 0, 0, 1), default);
        var node = new Node("Flag");
        node.Add(new Prop { SharedMesh = new([At(0, 1), At(1, 0), At(2, 0.5f)], [0, 1, 2]) });
        node.Add(new VertexAnimation { scale = 2, cycle = 1 });
        var (low, high) = (0f, 0f);
        for (var i = 0; i < 95; i++)
        {
            Frames();
            var points = node.Get<Prop>()!.Mesh!.Points;
            (low, high) = (Math.Min(low, points[0].Position.X), Math.Max(high, points[0].Position.X));
            Assert.Equal(1, points[1].Position.X);
        }
        Assert.Equal((-1, 1), (low, high), (one, other) => Math.Abs(one.Item1 - other.Item1) + Math.Abs(one.Item2 - other.Item2) < 0.3f);
    }

    [Fact]
    public void ASharedPictureStaysAsLongAsSomebodyHoldsIt()
    {
        PostEffectHelper.UnRefSharedRenderTexture();
        PostEffectHelper.RefSharedRenderTexture(2);
        PostEffectHelper.RefSharedRenderTexture(2);
        PostEffectHelper.UnRefSharedRenderTexture();
        Assert.NotNull(PostEffectHelper.SharedRenderTexture);
        PostEffectHelper.UnRefSharedRenderTexture();
        Assert.Null(PostEffectHelper.SharedRenderTexture);
    }
}
