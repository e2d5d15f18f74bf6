/*
 * Changes what the cameras draw, how the sea looks and how skills are cast; nothing here goes
 * through Order. The layer buttons each flip a flag of their own and hand the new state to
 * SwitchLayer, which edits the masks of the cameras below the container. BindRules is called once
 * by InitializePage and ties two toggles to BattleConfig. The static methods are started by the
 * buttons that InitButtonLayoutGroup makes.
 */
namespace Velmora.Game;

// What can be seen, and how fights are fought here.
partial class UIGMPage
{
    const string container = "CameraContainer";

    /// <summary>
    /// What the page believes to be shown. These begin as true and are not read back from the
    /// cameras' masks.
    /// </summary>
    bool mbShow3DLayer = true, mbShowFighter = true, mbShowFx = true, mbShowBackEffect = true;

    [Click(content + "Part3/SkillModeA")] void OnClickSkillModeA() => Preset(CastSkillMode.CastMode_A);
    [Click(content + "Part3/SkillModeB")] void OnClickSkillModeB() => Preset(CastSkillMode.CastMode_B);
    [Click(content + "Part3/SkillModeC")] void OnClickSkillModeC() => Preset(CastSkillMode.CastMode_C);
    [Click(content + "Part3/SkillModeD")] void OnClickSkillModeD() => Preset(CastSkillMode.CastMode_D);
    static void Preset(CastSkillMode mode) => Constants.PRESET_SKILL_MODE = mode;

    /// <summary>
    /// One handler for BtnWaterLevel1 to BtnWaterLevel4; the button's number arrives as the level.
    /// </summary>
    [Click(content + "Part5/BtnWaterLevel{i}", Count = 4, First = 1)]
    void OnClickBtnWaterLevel(int level) { foreach (var sea in World.Scenes.All<Sea>()) sea.Detail = level; }

    [Click(content + "Part5/BtnFreeCamera")]
    void OnClickBtnFreeCamera()
    {
        // Without an active container nothing happens and the page stays open.
        if (World.Scenes.FindActive(container) is not { } cameras) return;
        var free = cameras.Need<FreeCameraController>();
        free.disabledEventSystemGo = Pages.UIRoot.Find("EventSystem");
        free.enableCameraMove = free.Enabled = true;
        // Closing also lets a fight go on that was paused for the console.
        Close();
    }

    /// <summary>
    /// The flag is flipped inside the argument, so the first press passes false and hides the
    /// layer.
    /// </summary>
    [Click(content + "Part7/Btn3D")] void OnClickSwitch3DLayer() => SwitchLayer(mbShow3DLayer = !mbShow3DLayer, "3D");
    [Click(content + "Part7/BtnFighter")]
    void OnClickSwitchFighterLayer() => SwitchLayer(mbShowFighter = !mbShowFighter, BattleLayers.Fighters);
    [Click(content + "Part7/BtnFx")] void OnClickSwitchFxLayer() => SwitchLayer(mbShowFx = !mbShowFx, BattleLayers.Usual);
    [Click(content + "Part7/BtnBackEffect")]
    void OnClickSwitchBackEffectLayer() => SwitchLayer(mbShowBackEffect = !mbShowBackEffect, BattleLayers.Back);

    /// <summary>
    /// For "3D" a layer number below 0 is raised to 0, which gives the mask 1; other names are
    /// turned into a mask by Layers.
    /// </summary>
    void SwitchLayer(bool shown, string layer)
    {
        // The scene itself lies on the first one.
        var mask = layer == "3D" ? 1 << Math.Max(Layers.Number(layer), 0) : Layers.Mask(layer);
        // Only the layer's own bits change: with mask 4, hiding turns 7 into 3 and showing turns 3
        // back into 7. Cameras of another name keep their masks, and a missing container gives an
        // empty list.
        foreach (var camera in World.Scenes.FindActive(container)?.Below<Camera>().Where(camera => camera.Node.Name == "Camera") ?? [])
            camera.Mask = shown ? camera.Mask | mask : camera.Mask & ~mask;
    }

    [ConsoleButton(35, "GM_SEA")]
    internal static void OnClickBtnOcean() { if (FreeCameraController.Ocean is { } sea) sea.Node.Active = !sea.Node.Active; }

    [ConsoleButton(36, "GM_GLITTER")]
    internal static void OnClickBtnReflection() { if (FreeCameraController.Ocean is { } sea) sea.Glitters = !sea.Glitters; }

    [ConsoleButton(40, "开关Bloom")]
    internal static void SwitchBloom()
    {
        // Any strength above 0 becomes 0, and the next press gives 1, whatever it was before. The
        // method is static, so it reaches the scene through World.Current.
        if (World.Current.Scenes.FindActive(container)?.Find<Camera>("Camera") is { } camera) camera.Bloom = camera.Bloom > 0 ? 0 : 1;
    }

    [Click(content + "Part9/BtnCLR")] void OnClickCLRMsg() => BroadMessageMgr.Instance.ClearList();
    [Click(content + "Part9/BtnAdd")] void OnClickAddMsg() => BroadMessageMgr.Instance.StartNotice([[2, [109000330, "GM", 9009, 8]]]);

    /// <summary>Two rules of fights that are being tried. They hold for every fight of this run.</summary>
    void BindRules()
    {
        var rules = BattleConfig.Instance;
        Bind("TogCombo", rules.enable_multi_combo_adjust, on => rules.enable_multi_combo_adjust = on);
        Bind("TogDelay", rules.enable_skill_auto_delay, on => rules.enable_skill_auto_delay = on);

        // The toggle takes the rule's present value before the listener is added, so that this
        // first setting does not count as a change by the user. If the template lacks the toggle,
        // the rule stays as it is.
        void Bind(string name, bool now, Action<bool> set)
        {
            if (Template.Find<Toggle>("ImgTipBg/" + name) is not { } toggle) return;
            toggle.IsOn = now;
            AddToggleEventListener(toggle, set);
        }
    }
}
