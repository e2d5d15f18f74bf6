using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>A fighter's model without a fighter.</summary>
public sealed class LedModelTests : TestGame
{
    static readonly string[] states = ["Idle", "Run", "Jump", "Victory", "Vertigo", "Attack3", "Attack6", "BeHit1", "Die", "Resurrection"];

    readonly Animator animator;
    public LedModelTests() => animator = new Node("Model").Add(new Animator
    {
        Controller = Controller.Of(states.Select(state =>
            new Motion(state, 1) { Loops = state is "Idle" or "Run" or "Victory" or "Vertigo" })),
    });
    FighterController Led => animator.Node.Get<FighterController>()!;

    void Until(Func<bool> holds)
    {
        for (var frames = 0; !holds(); frames++)
        {
            Assert.True(frames < 300, $"he is in {Led.CurrentStateName} at {animator.Node.Position}");
            Frames();
        }
    }

    void Becomes(string state, AvatarFaceLook face)
    {
        Until(() => animator.Current.Is(state) && !animator.IsFading);
        Assert.Equal((state, face), (Led.CurrentStateName, Led.AvatarController.Look));
    }

    [Fact]
    public void HeDoesWhatHeIsToldAndMakesAFaceOverIt()
    {
        Becomes("Idle", AvatarFaceLook.FaceLook_FightIdle);
        Led.Attack(3);
        Led.Attack(4);
        Becomes("Attack3", AvatarFaceLook.FaceLook_FightIdle);
        Assert.Equal((false, true, true), (Led.CanTriggerAttack(4), Led.CanTriggerAttack(5), Led.CanTriggerAttack(6)));
        Led.Attack(6);
        Becomes("Attack6", AvatarFaceLook.FaceLook_Rage);
        Becomes("Idle", AvatarFaceLook.FaceLook_FightIdle);
        Led.BeHit(3);
        Becomes("BeHit1", AvatarFaceLook.FaceLook_Hurt);
        Becomes("Idle", AvatarFaceLook.FaceLook_FightIdle);
        Led.Vertigo(0.5f);
        Becomes("Vertigo", AvatarFaceLook.FaceLook_Hurt);
        Becomes("Idle", AvatarFaceLook.FaceLook_FightIdle);
        Led.Lives = false;
        Becomes("Die", AvatarFaceLook.FaceLook_Hurt);
        Led.ForceIdle();
        Led.Victory();
        Becomes("Victory", AvatarFaceLook.FaceLook_Victory);
    }

    [Fact]
    public void HeRunsAndJumpsToWhereHeIsSentAndNowhereElse()
    {
        // So it is in battles, where the fighter moves.
        foreach (var state in (string[])["Run", "Jump"])
        {
            animator.Play(state);
            Frames(60);
            Assert.True(animator.Current.Is(state) && animator is { Speed: 1, IsFading: false } && animator.Node.Position == Vector3.Zero);
        }
        animator.Play("Idle");
        foreach (var (there, jumps) in new (Vector3, bool)[]
            { (new(3, 0, 1), false), (new(5, 2, 1), true), (new(5, 2.1f, 1), true), (Vector3.Zero, true) })
        {
            Assert.True(jumps ? Led.JumpTo(there, 5) : Led.RunTo(there, 5));
            Until(() => animator.Node.Position == there);
            Becomes("Idle", AvatarFaceLook.FaceLook_FightIdle);
            Assert.Equal(1, animator.Speed);
        }
    }
}
