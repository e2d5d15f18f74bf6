namespace Velmora.Game;

// What a piece is worth. Battles are replayed with these numbers: single precision, in this order.
partial class EquipItemNew
{
    public const float Factor = EquipAttributeDate.Factor;

    readonly EquipAttributeDate initial = new(), current = new();
    int power;
    // Worked out when somebody asks: a piece is changed several times in a row while it is read.
    bool stale = true;

    /// <summary>The attributes that everybody has from it, and those that refining opens.</summary>
    public List<int> AttrHave { get; } = [];
    public List<int> HideAttrHave { get; } = [];
    /// <summary>All of them, each once.</summary>
    internal IEnumerable<int> Attributes => AttrHave.Union(HideAttrHave);
    /// <summary>By hidden attribute the refine count that opens it.</summary>
    public Keyed<int> OpenHideLevel { get; set; } = [];
    /// <summary>What the one hero for whom it is made gains: flat, and in 1/10000.</summary>
    public Keyed<float> ExclusiveAddValue { get; set; } = [];
    public Keyed<int> ExclusiveAddScale { get; set; } = [];
    /// <summary>What each strengthen level adds, and what each refining does.</summary>
    public EquipAttributeDate StrengthAdd { get; set; } = new();
    public EquipAttributeDate IntensifyBaseAdd { get; set; } = new();
    /// <summary>Of a hidden attribute: its value when it opens, and what each further refining adds.</summary>
    public EquipAttributeDate IntensifyHideBase { get; set; } = new();
    public EquipAttributeDate IntensifyHideAdd { get; set; } = new();
    /// <summary>[attribute, value] of the first breakthrough, and of each further one.</summary>
    public int[][] BreakthoughBaseAttr { get; private set; } = [];
    public int[][] BreakthoughDeltaAttr { get; private set; } = [];

    void Changed()
    {
        stale = true;
        LocalPlayerInfoData.PowerChanged();
    }

    /// <summary>The tables may have been exchanged since.</summary>
    internal void ReadTables()
    {
        (strengthMaterials, refineMaterials) = (null, null);
        Changed();
        row = Tables.GetEquipTable(ID);
        if (row is null) return;
        SwitchEquipPos(row.Pos, out slot);
        (GroupID, EquipQuality, QualityForBreakthough, ExclusiveFellowID) =
            (row.EquipGroupId, row.Quality, row.CampQuality, row.ExclusiveId);
        (ImageName, Prefix, CrystalUpperLimit) = (row.BigImage ?? "", row.PreName ?? "", row.CrystalLevel);
        if (row.CrystalAttrType is [var attack, ..]) AttackType = attack;
        (BreakthoughBaseAttr, BreakthoughDeltaAttr) = (row.BaseBreakAttributes, row.DeltaBreakAttributes);

        foreach (var list in new[] { initial, StrengthAdd, IntensifyBaseAdd, IntensifyHideBase, IntensifyHideAdd }) list.Clear();
        AttrHave.Clear();
        HideAttrHave.Clear();
        OpenHideLevel.Clear();
        ExclusiveAddValue.Clear();
        ExclusiveAddScale.Clear();
        foreach (var entry in Complete(row.BaseAttr, 3))
        {
            var id = entry[0];
            initial.SetAttr(id, entry[1]);
            StrengthAdd.SetAttr(id, entry[2]);
            if (entry is [_, _, _, var refining, ..]) IntensifyBaseAdd.SetAttr(id, refining);
            if (!AttrHave.Contains(id)) AttrHave.Add(id);
        }
        foreach (var entry in Complete(row.HiddenAttr, 4))
        {
            var id = entry[0];
            IntensifyHideBase.SetAttr(id, entry[1]);
            IntensifyHideAdd.SetAttr(id, entry[2]);
            OpenHideLevel.TryAdd(id, entry[3]);
            if (!HideAttrHave.Contains(id)) HideAttrHave.Add(id);
        }
        foreach (var entry in Complete(row.ExclusiveAttr.Where(entry => entry.Length > 0), 3))
        {
            var (id, flat, value) = (entry[0], entry[1] == 0, entry[2]);
            if (flat) ExclusiveAddValue[id] = EquipAttributeDate.Value(id, value); else ExclusiveAddScale[id] = value;
        }
    }

    IEnumerable<int[]> Complete(IEnumerable<int[]> entries, int length)
    {
        foreach (var entry in entries)
            if (entry.Length >= length) yield return entry;
            else Journal.WarnOnce($"Equipment {ID}: an attribute [{string.Join(", ", entry)}] should have {length} numbers");
    }

    EquipAttributeDate Current
    {
        get
        {
            if (stale) CalculateEquipFight();
            return current;
        }
    }

    /// <summary>What it counts for the combat power.</summary>
    public int EquipFight
    {
        get
        {
            if (stale) CalculateEquipFight();
            return power;
        }
    }

    public void CalculateEquipFight()
    {
        CalBaseAttr();
        stale = false;
        power = 0;
        foreach (var (id, weight) in EquipDataNew.Formula) power += (int)(GetAttr(id) * weight / 10000);
    }

    public void CalBaseAttr()
    {
        for (var id = 1; id <= EquipAttributeDate.Most; id++)
        {
            var opened = GetOpenHideAttr(id);
            var hidden = opened >= 1 ? IntensifyHideBase[id] + IntensifyHideAdd[id] * (refined - opened) : 0;
            var value = hidden + (initial[id] + (level - 1) * StrengthAdd[id] + refined * IntensifyBaseAdd[id]);
            if (breakthrough > 0) value += BreakthroughGain(id, breakthrough);
            current[id] = value;
        }
    }

    /// <summary>What all breakthroughs up to a level add. Shares are not converted here, nor are they by the server.</summary>
    internal int BreakthroughGain(int id, int level)
    {
        return level < 1 ? 0 : Of(BreakthoughBaseAttr) + Of(BreakthoughDeltaAttr) * (level - 1);
        int Of(int[][] gains) => Array.Find(gains, gain => gain is [var attribute, _, ..] && attribute == id) is { } found ? found[1] : 0;
    }

    /// <summary>The refine count that has opened a hidden attribute; 0 while it is closed.</summary>
    public int GetOpenHideAttr(int attr) => OpenHideLevel[attr] is var opens && refined >= opens ? opens : 0;

    public float GetCurAttrVal(int id) => Current[id];
    /// <summary>In the numbers of the tables, by which the power is reckoned.</summary>
    public float GetAttr(int id) => Current[id] * (EquipAttributeDate.IsPercent(id) ? Factor : 1);
    /// <summary>As pages show it, now and as it was made.</summary>
    public void GetTotalAttr(int id, out float value, out string Des, out string fill) =>
        Current.GetAttr(id, out value, out Des, out fill);
    public void GetAttr(int id, out float value, out string Des, out string fill) => initial.GetAttr(id, out value, out Des, out fill);
    public void SetAttr(int id, int value)
    {
        initial.SetAttr(id, value);
        Changed();
    }
    public void AddAttr(int id, int value)
    {
        initial[id] += EquipAttributeDate.Value(id, value);
        Changed();
    }

    // Whole numbers for the scripts; shares are therefore 0.
    int Whole(int id) => (int)Current[id];
    public int Power => Whole(PlayerActor.Attr_Power);
    public int Agility => Whole(PlayerActor.Attr_Agility);
    public int Intelligence => Whole(PlayerActor.Attr_Intelligence);
    public int Life => Whole(PlayerActor.Attr_Life);
    public int Attack => Whole(PlayerActor.Attr_Attack);
    public int MagicAttack => Whole(PlayerActor.Attr_MagicAttack);
    public int Defense => Whole(PlayerActor.Attr_Defense);
    public int MagicDefense => Whole(PlayerActor.Attr_MagicDefense);
    public int ArmorPenetration => Whole(PlayerActor.Attr_ArmorPenetration);
    public float Crit => Whole(PlayerActor.Attr_Crit);
    public float MagicCrit => Whole(PlayerActor.Attr_MagicCrit);
    public float CritResistance => Whole(PlayerActor.Attr_CritResistance);
    public float Dodge => Whole(PlayerActor.Attr_Dodge);
    public float Accuracy => Whole(PlayerActor.Attr_Accuracy);
    public int Lifesteal => Whole(PlayerActor.Attr_Lifesteal);
    public float Heal => Whole(PlayerActor.Attr_Heal);
    public float Counter => Whole(PlayerActor.Attr_Counter);
    public float ManaRegeneration => Whole(PlayerActor.Attr_ManaRegeneration);
    public float RageRegeneration => Whole(PlayerActor.Attr_RageRegeneration);
    public int SkillLvUp => Whole(PlayerActor.Attr_SkillLvUp);
    public int MagicPenetration => Whole(PlayerActor.Attr_MagicPenetration);
    public int Physique => Whole(PlayerActor.Attr_Physique);
    public int Perception => Whole(PlayerActor.Attr_Perception);
}
