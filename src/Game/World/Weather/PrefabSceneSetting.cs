using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Tints the light and the air of its scene for as long as its object is shown. A colour covers as much of the one before as it is solid;
/// what isn't named stays as the hour wants it.
/// </summary>
public sealed partial class PrefabSceneSetting : SceneSetting
{
    public Colour SkyTop { get; set; } = Colour.Clear;
    public Colour Horizon { get; set; } = Colour.Clear;
    public Colour AmbientLight { get; set; } = Colour.Clear;
    public Colour FogColour { get; set; } = Colour.Clear;
    public bool Fog { get; set; } = true;
    public float? FogStartDistance { get; set; }
    public float? FogEndDistance { get; set; }

    protected override SceneRenderSettings Look
    {
        get
        {
            static Vector3 Tint(Vector3 was, Colour by) => Vector3.Lerp(was, new(by.R, by.G, by.B), by.A);
            var look = base.Look;
            return look with
            {
                SkyTop = Tint(look.SkyTop, SkyTop), Horizon = Tint(look.Horizon, Horizon),
                Air = look.Air with
                {
                    Shade = Tint(look.Air.Shade, AmbientLight), FogColour = Tint(look.Air.FogColour, FogColour),
                    FogStart = FogStartDistance ?? look.Air.FogStart, FogEnd = Fog ? FogEndDistance ?? look.Air.FogEnd : 0,
                },
            };
        }
    }
}
