using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Shows a model in space within its picture, seen by a camera of its own:
/// <c>portrait.Show(model, "Attack6", 0.6f)</c>. Lengths are shares
/// of his height, so the same view fits a child and a giant. Movements of the page may change all of it.
/// </summary>
public sealed class LivePortrait : Component
{
    const float deep = -3000, apart = 60, overEyes = 1.24f, hat = 0.32f;
    static int places;

    Node? stage, model, hips, eyes;
    Camera? camera;
    RenderCameraToRawImage? view;
    float height = 1, pause;
    Action? pose;

    /// <summary>How far he turns from the viewer, how far the camera stands above him, and how far it leans, in degrees.</summary>
    public float Turn { get; set; }
    public float Rise { get; set; }
    public float Lean { get; set; }
    /// <summary>What lies in the middle of the picture: 0 his feet, 1 the top of his head, and how far beside him.</summary>
    public float Middle { get; set; } = 0.5f;
    public float Beside { get; set; }
    /// <summary>How much of him the picture shows from top to bottom.</summary>
    public float Reach { get; set; } = 1.2f;
    /// <summary>The middle follows his head wherever he moves it.</summary>
    public bool Face { get; set; }
    /// <summary>The angle that the camera sees; a wide one makes what is near large.</summary>
    public float Lens { get; set; } = 30;
    /// <summary>How fast he goes on once he has come to the moment that was asked for.</summary>
    public float Slow { get; set; } = 0.08f;

    /// <summary>How much finer he is drawn than the page, for small pictures.</summary>
    public float Detail { get; set; } = 1;

    /// <summary>He is drawn once and costs nothing more.</summary>
    public bool Still { get; set; }

    /// <param name="shown">It is taken over, and goes with the picture.</param>
    /// <param name="at">The moment of the motion, in seconds, that he comes to and then hardly leaves.</param>
    /// <param name="before">So many seconds he moves as usual until then.</param>
    public void Show(Node shown, string motion, float at, AvatarFaceLook? look = null, float before = 0.25f)
    {
        Clean();
        stage = new Node("Portrait") { LocalPosition = new(places++ % 16 * apart, deep, 0) };
        stage.Add(new Companion(this));
        model = shown;
        shown.SetParent(stage, keepWorld: false);
        (shown.LocalPosition, shown.LocalRotation, shown.LocalScale, shown.Active) =
            (Vector3.Zero, Quaternion.Identity, Vector3.One, true);
        Common.SetGameObjectLayer(shown, 0);
        (hips, eyes) = (QivHelper.SearchFirstInChildrenByName(shown, "Hips"), QivHelper.SearchFirstInChildrenByName(shown, "Eyes"));
        height = eyes is null ? 1 : MathF.Max(0.3f, (eyes.Position.Y - stage.Position.Y) * overEyes);
        new Node("Light", stage) { LocalAngles = new(38, 24, 0) }.Add<Light>();
        camera = new Node("Camera", stage).Add(new Camera
        {
            Clear = Engine.Clear.Colour, Background = Vector4.Zero, Near = 0.05f, Far = apart / 2,
        });
        view = camera.Node.Add(new RenderCameraToRawImage
        {
            rawImage = Node.Need<Picture>(), textureSize = Vector2.Max(Node.NeedBox().Size * Detail, new(16)),
        });
        view.RecreateRenderTexture();
        pose = () =>
        {
            if (shown.Get<Animator>() is { } animator && animator.Has(motion))
            {
                (animator.Timing, animator.Speed) = (Timing.Real, 1);
                animator.Play(motion);
                var length = MathF.Max(animator.Current.Length, 0.01f);
                var from = MathF.Max(0, at - before);
                animator.Play(motion, from / length);
                pause = at - from;
            }
            if (look is { } face) AvatarController.Of(shown).SetFaceLook(face);
        };
        pose();
        Look();
    }

    protected override void OnFrame()
    {
        if (pause <= 0) return;
        pause -= Clock.RealDelta;
        if (pause <= 0) model.IfAlive()?.Get<Animator>()?.Speed = Slow;
    }
    protected override void OnLate()
    {
        Look();
        // Calm pages are kept as they were drawn.
        if (camera is not { Enabled: true }) return;
        var picture = Node.Need<Picture>();
        (picture.Texture, picture.Texture) = (null, view?.renderTexture);
        if (!Still) return;
        camera.Render();
        camera.Enabled = false;
    }

    void Look()
    {
        if (camera is not { Enabled: true } || stage is null || model is null) return;
        model.LocalAngles = new(0, 180 + Turn, 0);
        // Wherever he leaps or runs, he stays in the picture.
        var from = Face && eyes is not null ? eyes.Position : hips is null ? stage.Position : hips.Position with { Y = stage.Position.Y };
        if (!Face && eyes is not null)
        {
            // The camera rises only with a leap that would take his head or hat out of the picture, never with his breath.
            var highest = MathF.Max(1.03f / overEyes, Middle + Reach / 2 - hat) * height;
            from.Y += MathF.Max(0, eyes.Position.Y - stage.Position.Y - highest);
        }
        var focus = from + new Vector3(Beside, Middle, 0) * height;
        var away = Reach * height / 2 / MathF.Tan(float.DegreesToRadians(Lens) / 2);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Rise));
        camera.FieldOfView = Lens;
        camera.Node.Position = focus + new Vector3(0, sin, -cos) * away;
        camera.Node.LookAt(focus);
        if (Lean != 0) camera.Node.Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(Lean));
    }

    // What is hidden isn't drawn, and has forgotten its pose.
    protected override void OnEnabled()
    {
        if (!stage.IsAlive()) return;
        stage.Active = true;
        pose?.Invoke();
    }
    protected override void OnDisabled() => stage.IfAlive()?.Active = false;
    protected override void OnDestroyed() => Clean();

    void Clean()
    {
        stage.IfAlive()?.Destroy();
        view?.Drop();
        (stage, model, hips, eyes, camera, view, pause, pose) = (null, null, null, null, null, null, 0, null);
    }

    /// <summary>Takes the model away with a picture that was never seen, such as those of an ultimate that is skipped.</summary>
    sealed class Companion(LivePortrait portrait) : Component
    {
        protected override void OnLate() { if (!portrait.IsAlive) Node.Destroy(); }
    }
}
