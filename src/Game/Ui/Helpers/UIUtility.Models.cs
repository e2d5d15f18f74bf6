using System.Numerics;

namespace Velmora.Game;

// Models inside pages, as the scripts show them.
partial class UIUtility
{
    static Target? mBossRenderTexture;

    /// <summary>Shows in the widget "RawImage" of a page what a camera sees.</summary>
    public static void PrepareBossRenderTexture(Node? viewPage, Node? cameraGo)
    {
        var seen = mBossRenderTexture ??= new(Drawing.Width, Drawing.Height);
        if (cameraGo.IfAlive()?.Get<Camera>() is { } camera) (camera.Target, camera.Enabled) = (seen, true);
        if (viewPage.IfAlive()?.Find<Picture>("RawImage") is not { } image) return;
        image.Texture = seen;
        image.Box.Size = new(Drawing.Width, Drawing.Height);
    }

    public static void ReleaseBossRenderTexture()
    {
        if (mBossRenderTexture is null) return;
        // They would draw for nobody.
        foreach (var camera in World.Current.Drawing.Cameras.Where(camera => camera.Target == mBossRenderTexture).ToArray())
            camera.Enabled = false;
        mBossRenderTexture.Drop();
        mBossRenderTexture = null;
    }

    /// <summary>Places a camera as a model sees it, whatever the size of the model.</summary>
    public static void LookAtGameObject(Node? camera, Node? monster, Vector3 cameraPos, Vector3 cameraAngle)
    {
        if (!camera.IsAlive() || !monster.IsAlive()) return;
        var scale = monster.LocalScale;
        monster.LocalScale = Vector3.One;
        camera.Position = monster.ToWorld(cameraPos);
        camera.Angles = cameraAngle;
        camera.Rotation *= monster.LocalRotation;
        monster.LocalScale = scale;
    }

    public static void ChangeFaceLook(Node? host, int index) => ChangeFaceLookType(host, index, 2);
    /// <param name="index">1 at rest, 2 angry, 3 hurt, 4 glad.</param>
    public static void ChangeFaceLookType(Node? host, int index, int type)
    {
        if (!host.IsAlive() || index is < 1 or > 4) return;
        AvatarController.Of(host).SetFaceLook((AvatarFaceLook)index);
        AvatarController.Of(host).Shift(FaceLookConfig.Instance.GetFaceTexOffsetOfType(type, index));
    }

    public static void SetFighterTransform(Fighter? fighter, Vector3 pos, Vector3 forward)
    {
        fighter?.SetPosition(pos);
        fighter?.LookForward(forward, Vector3.Zero);
    }
    /// <summary>Lets a fighter on a page walk a little.</summary>
    public static void FighterRunOffset(Fighter? fighter, Vector3 offset)
    {
        if (fighter is null || offset == Vector3.Zero) return;
        fighter.LookForward(Vector3.Normalize(offset), Vector3.Zero);
        fighter.AutoMoveTo(fighter.Position + offset);
    }

    static readonly int[] shown = [9001, 9008, 9003, 9004, 9007, 9009, 9016, 9017, 9015, 9010, 9033];
    /// <summary>One of the heroes who show themselves to newcomers.</summary>
    public static int RandomRole() => shown[RandUtils.Rand(0, shown.Length)];

    /// <summary>Shows or hides all below a node who go about errands of their own.</summary>
    public static void SetSceneMoveNpcVis(Node? go, bool vis)
    {
        foreach (var walker in go.IfAlive()?.Below<NpcMove>(inactive: true).ToArray() ?? []) walker.Node.Active = vis;
    }
}
