using System.Numerics;

namespace Velmora.Game;

// The stage on which pages show a hero in space. It lies far below the world and has a camera of its own, whose depth
// puts it behind the pages (2 or less) or before them.
partial class UIGameObjectPool
{
    const string package = "ui/heroshow";

    // That for which the platform was dressed last.
    static int level = -1;

    public static Node? s_HeroShowPlatform { get; set; }
    /// <summary>Kept for the scripts.</summary>
    public static float s_HeroShowPlatSize { get; set; } = 1.1f;

    /// <summary>The stage, once it is there. A second one is not wanted.</summary>
    public static Node? HeroShow
    {
        get => field.IfAlive();
        set
        {
            if (value is null || value == HeroShow) return;
            if (HeroShow is not null) { value.Destroy(); return; }
            World.Current.Scenes.Keep(field = value);
            value.Position = new(0, -1000, 0);
            s_HeroShowPlatform = value.Find("Show/Hero_platform");
            s_HeroShowPlatSize = s_HeroShowPlatform?.LocalScale.X ?? s_HeroShowPlatSize;
            VisibleHeroShow = false;
        }
    }

    public static void PreloadHeroPlatform()
    {
        if (HeroShow is null) Load.One(package, "HeroShow").Into(typeof(UIGameObjectPool), stage => HeroShow = stage);
    }

    public static Node? HeroShadow => s_HeroShowPlatform.IfAlive()?.Find("character_shadow");
    public static Camera? HeroShowCam => HeroShow?.Find<Camera>("Show/Camera");

    public static float CamDepth
    {
        get => HeroShowCam?.Depth ?? 0;
        set
        {
            if (HeroShowCam is not { } camera) return;
            camera.Depth = value;
            HeroShow!.Find("Show/BGCamera/Plane")?.Active = value <= 2;
        }
    }

    public static bool VisibleHeroShow
    {
        get => HeroShow is { Active: true };
        set
        {
            if (HeroShow is not { } stage || stage.Active == value) return;
            stage.Active = value;
            if (level == GameSettings.Instance.GraphicLevel) return;
            level = GameSettings.Instance.GraphicLevel;
            SetPlatFormMaterial("");
        }
    }

    public static bool EnableHeroShowShadow { set => HeroShow?.Find<Light>("Show/Light/Directional light for hero")?.CastsShadows = value; }
    /// <summary>Whether the light and air of the stage are in force.</summary>
    public static bool HeroShowSceneSettingState { set { if (HeroShow is { Active: true }) HeroShow.Find<Surroundings>("Show")?.Enabled = value; } }

    static Vector2 Quarter(int column, int row) => new(column * 0.5f, row * 0.5f);

    /// <summary>Dresses the platform for a hero's grade, from S to C.</summary>
    public static void SetPlatFormMaterial(string? roleMark)
    {
        if (s_HeroShowPlatform.IfAlive()?.Find<Prop>("Hero_platform") is not { } platform) return;
        var mark = roleMark is "A" or "B" or "C" ? roleMark : "S";
        if (level >= GameSettings.GraphicLevelHigh) Dress("Hero_platform_" + mark.ToLowerInvariant(), default);
        // One texture holds all looks.
        else Dress("Hero_platform_low", mark switch { "A" => Quarter(0, 1), "B" => Quarter(1, 0), "C" => Quarter(1, 1), _ => default });

        void Dress(string name, Vector2 offset) => Load.Asset<Material>(package, name).Into(platform, material =>
        {
            if (material is null) return;
            platform.Material = material.Copy();
            platform.Material.Offset = offset;
        });
    }

    /// <summary>Dresses the stage for a hero: platform by grade, glow and effects by quality from 1 to 6.</summary>
    public static void SetHeroShowType(string? roleMark, int qualityRank)
    {
        SetPlatFormMaterial(roleMark);
        if (s_HeroShowPlatform.IfAlive()?.Find("Hero_platform_fx") is { } glow)
        {
            glow.Active = qualityRank != 1;
            if (glow.Get<Prop>() is { } shine)
                shine.Material.Offset = qualityRank switch
                {
                    2 => Quarter(1, 1), 3 => Quarter(1, 0), 4 => Quarter(0, 1), 5 => default,
                    _ => roleMark switch { "A" => Quarter(1, 0), "B" => Quarter(0, 1), "C" => Quarter(1, 1), _ => default },
                };
        }
        SetHeroShowEffectVisible(qualityRank);
    }

    public static void SetHeroShowEffectVisible(int qualityRank)
    {
        if (qualityRank == 0 || s_HeroShowPlatform.IfAlive()?.Find("FX_heroshow_fx_prefab") is not { } effects) return;
        string[] colours = ["green", "blue", "purple", "yellow"];
        for (var i = 0; i < colours.Length; i++) effects.Find(colours[i])?.Active = qualityRank == i + 2;
    }
}
