using static Velmora.Game.FighterAnimatorHash;
using static Velmora.Game.FighterStateType;

namespace Velmora.Game;

// Whoever is thrown into the air tumbles until he meets the ground, and lies there until he gets up. The fight has no state for
// the moment in which he lands.
partial class FighterGoCtrl
{
    const float turning = 0.08f;
    /// <summary>The share of getting up that belongs to landing.</summary>
    const float landing = 0.2f;

    /// <summary>0 upright, 1 lying.</summary>
    float lain;
    bool HasFallen => wantedState == StateSBeHit1 || wantedState == StateBeHitDown;
    int Falling => Fighter.IsGround ? StateBeHitDown : StateSBeHit1;

    void Begin(FighterState state)
    {
        var before = wantedState;
        wantedState = state.State switch
        {
            SBeHit or BeHitDown or DieFly => Falling,
            Die when HasFallen => StateBeHitDown,
            Idle or FighterStateType.Run or FighterStateType.Jump => Legs(state.State),
            _ => Controller.Hash(state.Animation),
        };
        if (!HasFallen) Animator?.Play(wantedState, before == StateBeHitDown && state.State == Resurrection ? landing : 0);
        else if (wantedState != before || state.State == SBeHit) Animator?.Fade(HashToName(wantedState), turning);
    }

    void Fall()
    {
        lain = Math.Clamp(lain + (HasFallen ? 5 : -5) * Clock.Delta, 0, 1);
        if (Fighter.StateData.StateId is not (SBeHit or BeHitDown or DieFly) || wantedState == Falling) return;
        wantedState = Falling;
        Animator?.Fade(HashToName(wantedState), turning);
    }

    /// <summary>Begins the motion of his state once more; whoever lies there goes on lying.</summary>
    internal void Restart()
    {
        if (wantedState != 0) Animator?.Play(wantedState, wantedState == StateBeHitDown || wantedState == StateDie ? 1 : 0);
    }
}
