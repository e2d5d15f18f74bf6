namespace Velmora.Game;

// Whoever warns of a blow lifts his arm slowly until it falls. Whoever is stopped takes back what his skill has shown.
partial class FighterGoCtrl
{
    /// <summary>So many seconds before the blow he moves as usual, until then as many times slower.</summary>
    const float swing = 0.6f, slowly = 0.12f;

    readonly List<int> begun = [];
    float lifting;

    internal void Began(int effect) => begun.Add(effect);

    void StartLifting(BaseSkill skill) => lifting = skill.HeavyBlow is { } blow ? blow.actionFrame / 30f - swing : 0;

    void Lift()
    {
        if (lifting <= 0) return;
        lifting -= Clock.Delta;
        Animator?.Speed = lifting > 0 ? slowly : 1;
    }

    void EndSkill()
    {
        if (lifting > 0) Animator?.Speed = 1;
        lifting = 0;
        var broken = !Fighter.StateData.SkillStateData.IsNormalEnd;
        // What ends by itself is seen to its end.
        foreach (var effect in begun) if (broken || EffectManager.Instance.IsEndless(effect))
            EffectManager.Instance.RemoveEffectByInstanceID(effect, selfOnly: false);
        if (broken) Node.Get<FighterScaleInfo>()?.Enabled = false;
        begun.Clear();
    }
}
