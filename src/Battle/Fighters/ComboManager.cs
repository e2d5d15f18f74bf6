namespace Velmora.Game;

/// <summary>
/// The combos of both sides: chains of hits on whoever is in the air or down. Each link raises the damage of the next.
/// </summary>
public sealed class ComboManager
{
    /// <summary>One side's chain.</summary>
    sealed class Chain
    {
        public readonly List<int> Fighters = [];
        public int Count, Hits;
        public float Time, Add, Damage;

        internal void Set(int count)
        {
            if (count == Count) return;
            Count = count;
            Time = 0;
            if (count == 0) Fighters.Clear();
            var config = BattleConfig.Instance;
            Add = count == 0 ? 0 : (count * config.comboBaseParam + config.comboModifyFactor * (int)(count / config.comboModifyParam)
                + config.comboEncourageFactor * (int)(count / config.comboEncourageParam)) / 100;
        }
        public void Update(float deltaTime)
        {
            if (Count < 1) return;
            Time += deltaTime;
            if (Time > BattleConfig.Instance.comboCD) Reset();
        }
        internal void Reset()
        {
            Set(0);
            (Time, Hits, Damage) = (0, 0, 0);
        }
    }

    readonly Chain left = new(), right = new();

    Chain Of(Fighter fighter) => Of(fighter.TeamSide);
    Chain Of(int side) => side == 0 ? left : right;
    /// <summary>What the player sees of a side's chain.</summary>
    public (int Links, int Hits, float Add, float Damage) Seen(int side)
    {
        var chain = Of(side);
        return (chain.Count, chain.Hits, chain.Add, chain.Damage);
    }

    public int ComboCount { get => left.Count; set => left.Set(value); }
    public int RightComboCount { get => right.Count; internal set => right.Set(value); }
    public int CountOf(Fighter fighter) => Of(fighter).Count;
    /// <summary>The hits that were shown.</summary>
    public int HitCount { get => left.Hits; set => left.Hits = value; }
    public int RightHitCount { get => right.Hits; set => right.Hits = value; }
    /// <summary>What the chain adds to the damage: 0.1 is a tenth more.</summary>
    public float ComboAdd { get => left.Add; internal set => left.Add = value; }
    public float RightComboAdd { get => right.Add; internal set => right.Add = value; }
    public float RecentLeftComboDamageTotal { get => left.Damage; set => left.Damage = value; }
    /// <summary>How much of the time for the next hit is left.</summary>
    public float ComboCdProgress =>
        left.Count < 1 ? 0 : BattleMath.Clamp01((BattleConfig.Instance.comboCD - left.Time) / BattleConfig.Instance.comboCD);

    internal void AddDamage(Fighter caster, float damage) => Of(caster).Damage += damage;
    internal void Continue(Fighter caster)
    {
        var chain = Of(caster);
        chain.Set(chain.Count + 1);
        AddComboCaster(caster);
    }

    /// <summary>More fighters in one chain are worth more. The left side's share counts only when somebody joins.</summary>
    internal void AddComboCaster(Fighter fighter)
    {
        var config = BattleConfig.Instance;
        if (!config.enable_multi_combo_adjust) return;
        var chain = Of(fighter);
        var joins = !chain.Fighters.Contains(fighter.InstanceId);
        if (joins) chain.Fighters.Add(fighter.InstanceId);
        if ((joins || chain == right) && chain.Add > 0) chain.Add *= chain.Fighters.Count switch
        {
            1 => config.comboAdjust1, 2 => config.comboAdjust2, 3 => config.comboAdjust3, 4 => config.comboAdjust4,
            5 => config.comboAdjust5, _ => 1,
        };
    }

    public float GetComboDamage(float damage, Fighter? caster, Fighter? target) =>
        caster?.BuffComboDamage(damage, Of(caster).Add, target) ?? damage;

    public void Update(float deltaTime)
    {
        left.Update(deltaTime);
        right.Update(deltaTime);
    }

    internal void Reset()
    {
        left.Reset();
        right.Reset();
    }
}
