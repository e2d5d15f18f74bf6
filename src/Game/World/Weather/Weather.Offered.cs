namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class LightmapPath
{
    public Colour ambientColor { get; set; }
    public float ambientIntensity { get; set; }
    public float indirectIntensity { get; set; }
    public float bounceBoost { get; set; }
}

partial class SceneLightmapCfg
{
    public Material? GetSkyMat(string type) => Of(type)?.skyMat;
}
