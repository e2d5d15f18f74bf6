namespace Velmora.Game;

// Whoever warns of a blow lifts his arm slowly until it falls. What his skill has shown goes with it.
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
        foreach (var effect in begun) EffectManager.Instance.RemoveEffectByInstanceID(effect, selfOnly: false);
        if (!Fighter.StateData.SkillStateData.IsNormalEnd) Node.Get<FighterScaleInfo>()?.Enabled = false;
        begun.Clear();
    }
}
