using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// The face of a model. Besides the usual one it brings others, each a mesh over the bare head; while one of them
/// shows, eyes, brows and mouth of the usual face shrink to nothing. Monsters keep the face they have.
/// </summary>
public sealed partial class AvatarController : Component
{
    static readonly string[] usual = ["Eyes", "Mouth", "Calm"];

    /// <summary>The kind of face that a merged model changes.</summary>
    const int inOnePicture = 2;

    Node[] own = [];
    Node? worn;

    public AvatarFaceLook Look { get; private set; } = AvatarFaceLook.FaceLook_FightIdle;

    public static AvatarController Of(Node model) => model.Need<AvatarController>();

    public void SetFaceLook(AvatarFaceLook look)
    {
        if (look == Look) return;
        Look = look;
        if (CombinedSkinnedMesh is { EnableCombined: true } merged)
        {
            if (FaceLookConfig.Instance.GetFaceType(Data?.id ?? 0) == inOnePicture) merged.ChangeFace((int)look - 1);
            return;
        }
        worn.IfAlive()?.Active = false;
        worn = Node.Find(look switch
        {
            AvatarFaceLook.FaceLook_Rage => "Rage",
            AvatarFaceLook.FaceLook_Hurt => "Hurt",
            AvatarFaceLook.FaceLook_Victory => "Victory",
            _ => "Usual",
        });
        if (worn is not null && own.Length == 0)
            own = [.. usual.Select(name => QivHelper.SearchFirstInChildrenByName(Node, name)).OfType<Node>()];
        worn?.Active = true;
        if (worn is null && Face is not null) Shift(FaceLookConfig.Instance.GetFaceTexOffset(Data?.id ?? 0, (int)look));
        foreach (var part in own) part.LocalScale = worn is null ? Vector3.One : Vector3.Zero;
    }

    /// <summary>Whose model it is; none outside of fights.</summary>
    public PlayerActor? Actor { get; set; }
    AvatarData? Data => Actor?.AvatarData;
    /// <summary>What makes one mesh of a model that comes in several.</summary>
    public CombineSkinnedMeshes? CombinedSkinnedMesh => Node.Get<CombineSkinnedMeshes>();
    /// <summary>Hits shake him.</summary>
    [Scripted] public bool EnableAttackShake { get; set; } = true;

    /// <summary>Shows another part of the picture in which such a model has its faces.</summary>
    public void Shift(Vector2 offset)
    {
        if (Face is { } face) face.Material.Offset = offset;
    }
    Figure? Face => (Node.Find("face") ?? Node.Find("head"))?.Get<Figure>();

    // His materials, by the names of their numbers and colours
    Figure[] Figures => field ??= [.. Node.Below<Figure>(inactive: true)];
    [Scripted]
    public void SetMaterialsValue(string argName, float to) { foreach (var figure in Figures) figure.Material.Set(argName, to); }
    [Scripted] public void SetMaterialsColor(string argName, Colour to)
    {
        foreach (var figure in Figures) figure.Material.Set(argName, new Vector4(to.R, to.G, to.B, to.A));
    }

    /// <summary>Gives something that he holds the look that the scene wants; false when it wants none.</summary>
    [Scripted] public bool SetMaterialShader(Material m) => SceneSetting.Instance?.SetConfigShader(m) ?? false;

    // The motion opens eyes and mouth anew in each frame.
    protected override void OnLate() { if (worn is not null) foreach (var part in own) part.LocalScale = Vector3.Zero; }
}
