using System.Numerics;

namespace Velmora.Game;

// The stage on which pages show a hero in space. It lies far below the world and has a camera of its own, whose depth
// puts it behind the pages (2 or less) or before them.
partial class UIGameObjectPool
{
    const float size = 1.1f;

    /// <summary>Where heroes stand.</summary>
    public static Node? s_HeroShowPlatform => HeroShow?.Find("Show/Hero_platform");
    /// <summary>Kept for the scripts.</summary>
    public static float s_HeroShowPlatSize { get; set; } = size;

    /// <summary>The stage; null before anybody has been shown.</summary>
    public static Node? HeroShow { get => field.IfAlive(); private set; }
    public static Node? HeroShadow => s_HeroShowPlatform?.Find("character_shadow");
    public static Camera? HeroShowCam => HeroShow?.Find<Camera>("Show/Camera");

    static Node Build()
    {
        var stage = new Node("HeroShow", null, active: false) { LocalPosition = new(0, -1000, 0) };
        World.Current.Scenes.Keep(stage);
        var show = new Node("Show", stage);
        new Node("Camera", show) { LocalPosition = new(0, 1.25f, -8) }.Add(new Camera { FieldOfView = 26, Near = 1, Far = 40, Depth = 11, Clear = Engine.Clear.Depth });
        new Node("Directional light for hero", new Node("Light", show)) { LocalAngles = new(38, 24, 0) }.Add<Light>();
        var platform = new Node("Hero_platform", show) { LocalScale = new(size) };
        new Node("Hero_platform", platform) { LocalPosition = new(0, -0.12f, 0.3f) }.Add(new Board { Texture = Picture("stage", 464, 104), Size = new(2.9f, 0.65f) });
        new Node("Hero_platform_fx", platform) { LocalPosition = new(0, 1, 1.5f) }.Add(new Board { Size = new(6) });
        return HeroShow = stage;
    }

    static Texture? Picture(string look, int width, int height) => Sprites.Find(look)?.ToTexture(width, height);

    public static float CamDepth { get => HeroShowCam?.Depth ?? 0; set => HeroShowCam?.Depth = value; }

    public static bool VisibleHeroShow
    {
        get => HeroShow is { Active: true };
        set { if (value || HeroShow is not null) (HeroShow ?? Build()).Active = value; }
    }

    public static bool EnableHeroShowShadow { set => HeroShow?.Find<Light>("Show/Light/Directional light for hero")?.CastsShadows = value; }

    /// <summary>Gives the stage the light of a hero's quality, from 1 to 6.</summary>
    public static void SetHeroShowType(string? roleMark, int qualityRank)
    {
        if (s_HeroShowPlatform?.Find<Board>("Hero_platform_fx") is not { } halo) return;
        halo.Node.Active = qualityRank > 1;
        if (qualityRank > 1) halo.Texture = Picture($"halo_{Math.Min(qualityRank, 6)}", 512, 512);
    }
}
