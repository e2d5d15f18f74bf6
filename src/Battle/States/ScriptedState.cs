using static Velmora.Game.LogicBattleFieldStateType;

namespace Velmora.Game;

/// <summary>When a wave may show something besides the fight.</summary>
public enum ScriptedMoment { BeforeInterlude, BeforeFighting, PostFighting }

/// <summary>Animation, dialogues and script of one moment, played in this order as far as the wave's record names them.</summary>
abstract class ScriptedState(LogicBattleField field, LogicBattleFieldStateType type, ScriptedMoment moment)
    : LogicBattleFieldState(field, type)
{
    sealed record Content(string? Animation, int[]? Dialogues, string? Script);

    protected ScriptedMoment Moment => moment;
    static Content Of(ScriptedMoment moment, BattleInfo? wave) => wave is null ? new(null, null, null) : moment switch
    {
        ScriptedMoment.BeforeInterlude => new(wave.prefab_before_interlude, wave.dialog_before_interlude, wave.script_before_interlude),
        ScriptedMoment.BeforeFighting => new(wave.prefab_post_interlude, wave.dialog_post_interlude, wave.script_post_interlude),
        _ => new(wave.prefab_post_battle, wave.dialog_post_battle, wave.script_post_battle),
    };
    protected string Animation => Of(moment, Wave).Animation ?? "";
    protected int[] Dialogues => Of(moment, Wave).Dialogues ?? [];
    protected string Script => Of(moment, Wave).Script ?? "";

    // The three kinds of a moment have neighbouring numbers.
    static LogicBattleFieldStateType AnimationOf(ScriptedMoment moment) => moment switch
    {
        ScriptedMoment.BeforeInterlude => AnimationBeforeInterlude, ScriptedMoment.BeforeFighting => AnimationBeforeFighting,
        _ => AnimationPostFighting,
    };

    /// <param name="after">The kinds up to this one have been played.</param>
    public static LogicBattleFieldStateType First(ScriptedMoment moment, BattleInfo? wave, LogicBattleFieldStateType after = None)
    {
        var (animation, content) = (AnimationOf(moment), Of(moment, wave));
        if (after < animation && content.Animation is { Length: > 0 }) return animation;
        if (after < animation + 1 && content.Dialogues is { Length: > 0 }) return animation + 1;
        if (after < animation + 2 && content.Script is { Length: > 0 }) return animation + 2;
        return moment switch { ScriptedMoment.BeforeInterlude => Interlude, ScriptedMoment.BeforeFighting => Fighting, _ => End };
    }
    protected void Next() => ChangeState(First(moment, Wave, State));

    public static new LogicBattleFieldState? Create(LogicBattleField field, LogicBattleFieldStateType type)
    {
        foreach (var moment in Enum.GetValues<ScriptedMoment>())
            switch (type - AnimationOf(moment))
            {
                case 0: return new AnimationState(field, type, moment);
                case 1: return new DialogState(field, type, moment);
                case 2: return new ScriptState(field, type, moment);
            }
        return null;
    }
}

sealed class AnimationState(LogicBattleField field, LogicBattleFieldStateType type, ScriptedMoment moment)
    : ScriptedState(field, type, moment)
{
    public override void OnEnter() => Listener?.DoAnimation(Animation);
    public override void Update(float deltaTime) { if (Listener is not { IsPlayingAnimation: true }) Next(); }
    public override void OnLeave() => Listener?.EndAnimation(Animation);
}

sealed class DialogState(LogicBattleField field, LogicBattleFieldStateType type, ScriptedMoment moment)
    : ScriptedState(field, type, moment)
{
    int next;

    public override void OnEnter()
    {
        Listener?.HideBattleUI();
        if (Moment == ScriptedMoment.BeforeInterlude) Listener?.UnBlackCamera();
        Listener?.PerformDialog(Dialogues[next++]);
    }
    // Nobody's time passes meanwhile: where the fight is repeated, nobody talks.
    public override void Update(float deltaTime)
    {
        if (Listener is { IsDoingDialog: true }) return;
        if (next < Dialogues.Length) Listener?.PerformDialog(Dialogues[next++]); else Next();
    }
}

sealed class ScriptState(LogicBattleField field, LogicBattleFieldStateType type, ScriptedMoment moment)
    : ScriptedState(field, type, moment)
{
    public override void OnEnter()
    {
        Listener?.DoScript(Script);
        // A script that doesn't hold the battle is over already.
        if (Listener is not { IsDoingScript: true }) return;
        Listener.HideBattleUI();
        if (Moment == ScriptedMoment.BeforeInterlude) Listener.UnBlackCamera();
    }
    public override void Update(float deltaTime) { if (Listener is not { IsDoingScript: true }) Next(); }
}
