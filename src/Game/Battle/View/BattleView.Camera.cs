using static Velmora.Tables.SkillActionFrameEventType;

namespace Velmora.Game;

// Camera and curtain, and what skills do with them.
partial class BattleView
{
    static BattleCamera? Camera => BattleCamera.Instance;

    void IBattleListener.ChooseCamera(BattleInfo wave) => scenery?.ChooseCamera(wave);
    BattleField? IBattleListener.ForcedField => scenery?.ForcedField;

    void IBattleListener.InitFieldCamera()
    {
        if (Battle is not { IsShowToRenderTexture: false } battle) return;
        (Camera ?? BattleCamera.ResetInstance(scenery?.CameraContainer, battle))?.SetCurrentField(battle.CurrentBattleField,
            new(scenery?.CurrentMapCameraConfig));
    }
    void IBattleListener.BlackScreen()
    {
        if (Battle is not { IsShowToRenderTexture: false } battle || Camera is { IsBlack: true }) return;
        // What only loading needed would stay for the whole fight.
        MemoryUtil.Compact();
        (Camera ?? BattleCamera.ResetInstance(scenery?.CameraContainer, battle))?.BlackCamera();
    }
    void IBattleListener.UnBlackCamera() => Camera?.UnBlackCamera();
    void IBattleListener.SetBattleCamera() => SetMode(CameraMode.Camera_BattleAuto);
    void IBattleListener.SetFollowCamera() => SetMode(CameraMode.Camera_FollowLeftFighters);
    void IBattleListener.SetVictoryCamera()
    {
        SetMode(CameraMode.Camera_FollowLeftFighters);
        if (Camera is { Config: { } config } camera) camera.SetCustomFollowCameraArgs(config.victoryCameraOffset, config.victoryCameraFov);
    }
    static void SetMode(CameraMode mode) => Camera?.SetCameraMode(mode);

    void IBattleListener.TransitionInCamera()
    {
        if (Camera is not ({ IsBlack: true }
            or { CurrentBattleTransionState: BattleTransitionState.BTS_Out or BattleTransitionState.BTS_Black })) return;
        // Behind the curtain they have changed fields, and nobody is to be seen flying there.
        foreach (var fighter in Battle?.FighterMgr.Fighters ?? []) fighter.Ctrl?.StandThere();
        Camera!.PlayBattleTransitionIn();
    }
    void IBattleListener.TransitionOutCamera()
    {
        if (Camera is { CurrentBattleTransionState: BattleTransitionState.BTS_None }) Camera!.PlayBattleTransitionOut(blackCamera: true);
    }
    bool IBattleListener.IsCameraBusy => Camera is { CurrentBattleTransionState: BattleTransitionState.BTS_In }
        or { IsDoingStartCamera: true } or { IsDoingSpecialCamera: true };

    const float longestStart = 12;
    void IBattleListener.PerformStartCamera()
    {
        // After a talk the field is in view already, and nothing opens.
        if (Camera is not { CurrentBattleTransionState: BattleTransitionState.BTS_In } camera
            || scenery?.CurrentMapCameraConfig is not { hasStartCamera: true } shot) return;
        camera.PerformStartCamera(shot, tweenTo: false);
        Loans.Lend("the opening shot", Borrowed.Panels, longestStart, () => camera.IsDoingStartCamera, camera.StopStartCamera);
    }

    void IBattleListener.OnSkillEvent(Fighter fighter, SkillActionFrameEvent what, Fighter? target)
    {
        if (fighter.Ctrl is not { } seen) return;
        switch (what.eventType)
        {
            case FE_PlaySound: foreach (var sound in what.paramerters) MusicMgr.Instance?.PlaySound(sound.sValue ?? ""); break;
            case FE_PlayRepeatSound:
                MusicMgr.Instance?.PlayRepeatBattleSound(what.GetStr("sound"), what.GetN("time") / 1000f, what.GetN("interval") / 1000f);
                break;
            case FE_PlayEffect or FE_PlayUnscaleTimeEffect:
                foreach (var effect in what.paramerters)
                    seen.Began(EffectManager.Instance.PlayEffect((int)effect.nValue, fighter, target,
                        ignoreTimescale: what.eventType == FE_PlayUnscaleTimeEffect));
                break;
            case FE_PlayEffectEx:
                seen.Began(EffectManager.Instance.PlayEffect((int)what.GetN("effect"), fighter, target, null, what.Is("unscale"),
                    what.Is("floor"), (int)what.GetN("looktype"), !what.Is("unmirror")));
                break;
            case FE_ScaleTime:
                ScaleTimeInfo.Instance.Start(what.GetN("scale") / 10000f, what.GetN("time") / 1000f, what.GetN("fadeinspeed") / 10000f,
                    what.GetN("fadeoutspeed") / 10000f, canInterrupt: true);
                break;
            case FE_ScaleCaster:
                seen.StartScale(what.GetN("intime") / 1000f, what.GetN("scale") / 10000f, what.GetN("time") / 1000f,
                    what.GetN("outtime") / 1000f);
                break;
            case FE_HideNode: seen.SwitchNode(what.GetStr("node"), (int)what.GetN("frame"), what.Is("show")); break;
            case FE_ShakeCamera:
                Camera?.Shake(what.GetN("leftright") / 100f, what.GetN("updown") / 100f, what.GetN("forwardbackward") / 100f,
                    what.GetN("time") / 1000f, what.GetN("cycle"));
                break;
            case FE_Focus_Fighter:
                if ((what.GetN("targettype") != 0 ? target : fighter) is { Ctrl: not null } focus)
                    Camera?.LockFighter(focus, what.GetN("fov"), what.GetN("time"), what.GetN("follow") == 1);
                break;
            case FE_HideScene:
                hidesScene = fighter;
                Camera?.HideScene();
                break;
            case FE_ShowScene: Camera?.ShowScene(); break;
            case FE_ChangeCamera: Camera?.PerformSkillCamera(fighter, target, what.CreateCameraInfo()); break;
            case FE_UseCameraAction when what.GetN("type") == 0:
                Camera?.PlayFbxAnim(seen.Node, what.GetStr("name"), what.GetN("fov"), what.GetStr("cameranode"), what.GetStr("targetnode"),
                    what.Is("smoothin"));
                break;
            case FE_StopCameraAction: Camera?.StopFbxAnim(); break;
            case FE_PlayPrefab:
                seen.PlayFullScreenEffect(what.GetStr("prefabname"), what.GetN("time") / 1000f, what.Is("follow"), what.Is("hideself"));
                break;
            case FE_Change_Face when what.paramerters.FirstOrDefault()?.nValue is >= 1 and <= 4 and var look:
                seen.SetFaceLook((AvatarFaceLook)look);
                break;
            case FE_Weapon_Rotate_To_Target when target?.Ctrl is { } aim:
                seen.StartRotateObject(what.GetStr("node"), aim.Node, what.GetN("speed") / 100f, (int)what.GetN("forward"),
                    (int)what.GetN("up"));
                break;
            case FE_Weapon_Restore_Rotation: seen.StopRotateObject(what.GetStr("node")); break;
        }
    }
}
