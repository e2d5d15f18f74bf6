using System.Numerics;

namespace Velmora.Game;

/// <summary>Two colours from the top of a label or picture to its foot, and a shadow under it.</summary>
[Scripted]
public sealed class GradientWithShadow : Component
{
    const float kMaxEffectDistance = 600;

    public Colour topColor { get; set { field = value; Apply(); } } = Colour.White;
    public Colour bottomColor { get; set { field = value; Apply(); } } = Colour.Black;
    public Colour effectColor { get; set { field = value; Apply(); } } = new(0, 0, 0, 0.5f);
    /// <summary>Where the shadow falls, y up; at most 600 each way.</summary>
    public Vector2 effectDistance
    {
        get;
        set { field = Vector2.Clamp(value, new(-kMaxEffectDistance), new(kMaxEffectDistance)); Apply(); }
    } = new(1, -1);

    /// <summary>The shadow fades with the letters.</summary>
    public bool useGraphicAlpha { get; set { field = value; Apply(); } } = true;

    public void SetTopAndBottomColor(Colour color) => topColor = bottomColor = color;

    protected override void OnEnabled() => Apply();
    void Apply()
    {
        if (!Running || Node.Get<Graphic>() is not { } face) return;
        (face.Colour, face.Lower, face.ShadowBy) = (topColor, bottomColor, effectDistance);
        face.Shadow = useGraphicAlpha ? effectColor with { A = effectColor.A * topColor.A } : effectColor;
    }
}
