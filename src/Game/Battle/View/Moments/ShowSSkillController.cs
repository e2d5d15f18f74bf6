using System.Collections;

namespace Velmora.Game;

/// <summary>
/// The moment in which a captain's ultimate takes the whole screen. The fight waits and isn't drawn; a touch leads on. Whatever is missing
/// costs the moment alone.
/// </summary>
public sealed class ShowSSkillController(BattleView view)
{
    // It plays for 2.8 s; this is for one that never ends.
    const float longest = 6, soon = 0.4f;
    const int most = 4;

    readonly Dictionary<int, Load<Template>> pages = [];

    public bool IsLoading => pages.Values.Any(page => !page.Done);

    /// <summary>Brings the pages of all captains who can strike so.</summary>
    public void PreloadFighterSSkillAssets(LogicBattle battle)
    {
        foreach (var start in battle.LeftStartFighters.Concat(battle.RightStartFighters))
            if (start.isCaptain && HasUltimate(start.Hero)) pages.TryAdd(start.Hero.ID, UltimateLook.Of(start.Hero.ID).Page.For(null));
    }

    static bool HasUltimate(PlayerActor actor) => actor.UltraSkill is { IsEnabled: true };

    public void Show(Fighter fighter)
    {
        EventMgr.Raise(EID_BATTLE_NEW_SHOW_SSKILL);
        if (!fighter.IsCaptain || fighter.Battle.IsShowToRenderTexture || fighter.Ctrl is not { } seen) return;
        if (pages.GetValueOrDefault(fighter.Id)?.Result is not { } template)
        {
            Log.E("The ultimate of {0} has no picture", fighter.Actor.Name);
            return;
        }
        var battle = fighter.Battle;
        var page = BattleView.Place(template);
        page.Name = "ShowSSkill";
        var mates = battle.FighterMgr.Fighters.Where(
            mate => mate != fighter && mate.TeamSide == fighter.TeamSide && HasUltimate(mate.Hero)).Take(most);
        try
        {
            UltimateLook.Of(fighter.Id).Fill(page, seen.CopyModel, fighter.Actor.Name, fighter.Actor.UltraSkill!.SkillName,
                HeroCall.Words(fighter.Id, CallMoment.Ultimate), !fighter.IsOwn, mates.Select(mate => mate.Ctrl?.CopyModel()));
        }
        catch (Exception problem)
        {
            Journal.Exception(problem, $"The picture of {fighter.Actor.Name}'s ultimate cannot be made");
            page.Destroy();
            return;
        }
        HeroCall.Voice(fighter.Id, CallMoment.Ultimate);
        ScaleTimeInfo.Instance.Stop();
        // At first only his eyes are seen.
        Look.Foresee(page.Below<Picture>(inactive: true));
        view.Perform($"the ultimate of {fighter.Id}", Borrowed.Fight | Borrowed.Picture | Borrowed.Screen, longest, Course(page),
            End, fighter);

        void End()
        {
            page.IfAlive()?.Destroy();
            // His motion went on behind the picture, and the blow comes only now.
            if (seen.IsAlive) seen.Restart();
        }
    }

    static IEnumerator Course(Node page)
    {
        page.Active = true;
        var (skipped, begun) = (false, World.Current.Clock.Real);
        page.Find<Button>("Front/Skip")?.Clicked.Add(() => skipped = World.Current.Clock.Real > begun + soon);
        yield return null;
        // Its own course ends in white. Pictures that have begun late, because they were slow, needn't end below it.
        while (!skipped && page.IsAlive() && QivHelper.IsPlayingAnim([page.Get<Animator>()], ignoreRepeatMotion: true)) yield return null;
        // Who fades away at the end is waited for.
        while (!skipped && page.IsAlive() && page.Below<SpineFadeout>().Any(fade => fade is { CanStart: true, IsFadeoutEnd: false }))
            yield return null;
    }
}
