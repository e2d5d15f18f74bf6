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

    /// <summary>The stage; null before the game has started.</summary>
    public static Node? HeroShow { get => field.IfAlive(); private set; }
    public static Camera? HeroShowCam => HeroShow?.Find<Camera>("Show/Camera");

    /// <summary>Makes it, so that the first hero need not wait.</summary>
    public static void PreloadHeroPlatform() { if (HeroShow is null) Build(); }

    static Node Build()
    {
        var all = new Node("HeroShow", null, active: false) { LocalPosition = new(0, -1000, 0) };
        World.Current.Scenes.Keep(all);
        var show = new Node("Show", all);
        new Node("Camera", show) { LocalPosition = new(0, 1.05f, -8) }.Add(new Camera
        {
            FieldOfView = 21, Near = 1, Far = 40, Depth = 11, Clear = Engine.Clear.Depth,
        });
        new Node("Directional light for hero", new Node("Light", show)) { LocalAngles = new(38, 24, 0) }.Add<Light>();
        new Node("Directional light for hero", new Node("LowLight", show,
            active: false)) { LocalAngles = new(20, 0, 0) }.Add(new Light { Strength = 0.85f });
        new Node("Plane", new Node("BGCamera", show),
            active: false) { LocalPosition = new(0, 1.05f, 6) }.Add(new Board { Size = new(9.3f, 5.23f) });

        var platform = new Node("Hero_platform", show) { LocalScale = new(size) };
        new Node("Hero_platform", platform) { LocalPosition = new(0, -0.12f, 0.3f) }.Add(new Board { Size = new(2.3f, 0.52f) });
        // Without a picture it would be a white wall: it waits for the first hero.
        new Node("Hero_platform_fx", platform, active: false) { LocalPosition = new(0, 1, 1.5f) }.Add(new Board { Size = new(5) });
        new Node("character_shadow", platform) { LocalPosition = new(0, -0.02f, 0.2f) }.Add(
            new Board { Texture = Picture("ground_shade", 128, 32), Size = new(0.8f, 0.17f) });
        var motes = new Node("FX_heroshow_fx_prefab", platform);
        foreach (var (i, name) in lights.Index())
            new Node(name, motes, active: false).Add(new Particles
            {
                Stamp = Stamp.Spark, Colour = Colour.TryParse(FontColorInfo.Of(i + 2), out var colour) ? colour : Colour.White,
                Glow = 0.7f, Loops = true, Rate = 9,
                Life = new(1.4f, 2.6f), Size = new(0.05f, 0.14f), Radius = 1.1f, Speed = new(0.4f, 0.9f), Spread = 6, Spin = new(-90, 90),
            });
        HeroShow = all;
        SetPlatFormMaterial(null);
        return all;
    }

    static readonly Dictionary<string, Texture?> pictures = [];
    static Texture? Picture(string look, int width, int height) =>
        pictures.GetValueOrDefault(look).IfAlive() ?? (pictures[look] = Sprites.Find(look)?.ToTexture(width, height));

    public static float CamDepth
    {
        get => HeroShowCam?.Depth ?? 0;
        set
        {
            if (HeroShowCam is not { } camera) return;
            camera.Depth = value;
            // Behind the pages there is nothing else to see.
            var behind = value <= 2;
            camera.Clear = behind ? Engine.Clear.Colour : Engine.Clear.Depth;
            if (Backdrop!.Node.Active = behind) Backdrop.Texture ??= Picture(chart, 1280, 720);
        }
    }

    const string chart = "chart";
    static Board? Backdrop => HeroShow?.Find<Board>("Show/BGCamera/Plane");

    /// <summary>Begins to draw the backdrop, while the page before it is still being filled.</summary>
    internal static void Foresee()
    {
        if (Backdrop?.Texture is null) Kit.Current.Look(chart)?.Foresee(1280, 720);
    }

    /// <summary>Lets go of the backdrop, as large as the screen, while nobody stands before it.</summary>
    internal static void Tidy()
    {
        if (VisibleHeroShow || !pictures.Remove(chart)) return;
        Backdrop?.Texture = null;
    }

    public static bool VisibleHeroShow
    {
        get => HeroShow is { Active: true };
        set
        {
            if (!value && HeroShow is null) return;
            (HeroShow ?? Build()).Active = value;
            if (value) CamDepth = CamDepth;
            HeroShowSceneSettingState = value;
        }
    }

    /// <summary>The best picture has a light that models; the others a flat one, for nothing there throws a shadow.</summary>
    internal static void Illuminate()
    {
        var best = GameSettings.Instance.GraphicLevel == GameSettings.GraphicLevelHigh;
        HeroShow?.Find("Show/Light")?.Active = best;
        HeroShow?.Find("Show/LowLight")?.Active = !best;
    }

    /// <summary>The stage has clear air of its own, whatever the weather outside.</summary>
    public static bool HeroShowSceneSettingState
    {
        set { foreach (var camera in HeroShow?.Below<Camera>(inactive: true) ?? []) camera.Air = value ? new() : null; }
    }

    /// <summary>Gives the boards the metal of a hero's mark: S, A, B or C.</summary>
    public static void SetPlatFormMaterial(string? roleMark) =>
        s_HeroShowPlatform?.Find<Board>("Hero_platform")?.Texture =
            Picture($"stage_{(roleMark is "A" or "B" or "C" ? roleMark : "S")}", 464, 104);

    /// <summary>Gives the stage the look of a hero's mark, and the light of his quality, from 1 to 6.</summary>
    public static void SetHeroShowType(string? roleMark, int qualityRank)
    {
        SetPlatFormMaterial(roleMark);
        if (s_HeroShowPlatform?.Find<Board>("Hero_platform_fx") is not { } halo) return;
        halo.Node.Active = qualityRank > 1;
        if (qualityRank > 1) halo.Texture = Picture($"halo_{Math.Min(qualityRank, 6)}", 512, 512);
        SetHeroShowEffectVisible(qualityRank);
    }

    // Those of the qualities 2 to 5.
    static readonly string[] lights = ["green", "blue", "purple", "yellow"];

    /// <summary>Lets motes rise around the hero; 0 leaves them as they are.</summary>
    public static void SetHeroShowEffectVisible(int qualityRank)
    {
        if (qualityRank == 0) return;
        foreach (var (i, name) in lights.Index()) s_HeroShowPlatform?.Find("FX_heroshow_fx_prefab/" + name)?.Active = qualityRank == i + 2;
    }
}
