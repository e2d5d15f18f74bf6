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
        public float Time, Add;

        public void Set(int count)
        {
            if (count == Count) return;
            Count = count;
            Time = 0;
            if (count == 0) Fighters.Clear();
            var config = BattleConfig.Instance;
            Add = count == 0 ? 0 : (count * config.comboBaseParam + config.comboModifyFactor * (int)(count / config.comboModifyParam)
                + config.comboEncourageFactor * (int)(count / config.comboEncourageParam)) / 100;
        }
        /// <returns>Whether it has just ended.</returns>
        public bool Update(float deltaTime)
        {
            if (Count < 1) return false;
            Time += deltaTime;
            if (Time <= BattleConfig.Instance.comboCD) return false;
            Set(0);
            Hits = 0;
            return true;
        }
    }

    readonly Chain left = new(), right = new();

    Chain Of(Fighter fighter) => fighter.TeamSide == 0 ? left : right;

    public int ComboCount { get => left.Count; set => left.Set(value); }
    public int RightComboCount { get => right.Count; set => right.Set(value); }
    public int CountOf(Fighter fighter) => Of(fighter).Count;
    /// <summary>The hits that were shown.</summary>
    public int HitCount { get => left.Hits; set => left.Hits = value; }
    public int RightHitCount { get => right.Hits; set => right.Hits = value; }
    /// <summary>What the chain adds to the damage: 0.1 is a tenth more.</summary>
    public float ComboAdd { get => left.Add; set => left.Add = value; }
    public float RightComboAdd { get => right.Add; set => right.Add = value; }
    public float RecentLeftComboDamageTotal { get; set; }
    /// <summary>How much of the time for the next hit is left.</summary>
    public float ComboCdProgress =>
        left.Count < 1 ? 0 : BattleMath.Clamp01((BattleConfig.Instance.comboCD - left.Time) / BattleConfig.Instance.comboCD);

    internal void Continue(Fighter caster)
    {
        var chain = Of(caster);
        chain.Set(chain.Count + 1);
        AddComboCaster(caster);
    }

    /// <summary>More fighters in one chain are worth more. The left side's share counts only when somebody joins.</summary>
    public void AddComboCaster(Fighter fighter)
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
        if (left.Update(deltaTime)) RecentLeftComboDamageTotal = 0;
        right.Update(deltaTime);
    }

    public void Reset()
    {
        foreach (var chain in new[] { left, right })
        {
            chain.Set(0);
            (chain.Time, chain.Hits) = (0, 0);
        }
        RecentLeftComboDamageTotal = 0;
    }
}
