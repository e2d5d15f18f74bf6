namespace Velmora.Game;

// What a gem adds to its hero. Values are those of the tables; shares are stored 800 times as large as heroes count them.
partial class GemItem
{
    const float Factor = 800, whole = 10000;
    const int shares = 0x37c00, lastShare = 17, flat = 0, buff = 1;

    Keyed<int> others = [], scales = [];

    public int MainAttrType { get; private set; }
    public int FightAttrType { get; private set; }
    /// <summary>What the level gives, without blessings.</summary>
    public int QualityMainAttr { get; private set; }
    public int QualityFightAttr { get; private set; }
    public int BlessMainAttr { get; private set; }
    public int BlessFightAttr { get; private set; }
    public int BlessCount { get; private set; }
    /// <summary>Further attributes.</summary>
    public Keyed<int> OtherAttrDic => others;
    /// <summary>The buffs with which its hero begins each fight.</summary>
    public List<int> BuffID { get; private set; } = [];

    /// <summary>For a gem that somebody else wears.</summary>
    public void InitGem(int blessMattr, int blessFattr) => (BlessMainAttr, BlessFightAttr) = (blessMattr, blessFattr);

    void ClearAttributes()
    {
        (others, scales, BuffID) = ([], [], []);
        (QualityMainAttr, QualityFightAttr, MainAttrType, FightAttrType) = (0, 0, 0, 0);
    }

    void Apply(TreasureAttrFellowTable.stAttrFellowParam gift)
    {
        if (gift.Attribute is not [var kind, var id, ..]) return;
        if (kind == buff) { BuffID.Add(id); return; }
        if (gift.Attribute is not [_, _, var value, ..] || gift.ActingOnFellow.Length > 0 && !gift.ActingOnFellow.Contains(wearer)) return;
        if (kind != flat) scales[id] = value;
        else if (gift.AttrType != 0 && id == MainAttrType) QualityMainAttr = value;
        else if (gift.AttrType != 0 && id == FightAttrType) QualityFightAttr = value;
        else others[id] = value;
    }

    static bool IsShare(int attribute) => attribute is >= 0 and <= lastShare && (shares >> attribute & 1) != 0;
    /// <summary>What a value of the tables is to a hero.</summary>
    internal static float Counted(int attribute, float value) => IsShare(attribute) ? value / Factor : value;

    public float MainAttr => Counted(MainAttrType, QualityMainAttr + BlessMainAttr);
    public float FightAttr => Counted(FightAttrType, QualityFightAttr + BlessFightAttr);

    /// <summary>What it adds to an attribute of its hero.</summary>
    public float GetAttr(int attrid) => Counted(attrid, GetAttrValue(attrid));
    /// <summary>The same in the values of the tables.</summary>
    public float GetAttrValue(int attrid)
    {
        var own = attrid == MainAttrType ? QualityMainAttr + BlessMainAttr
            : attrid == FightAttrType ? QualityFightAttr + BlessFightAttr : 0;
        return (own + others[attrid]) * (scales[attrid] / whole + 1);
    }

    public int FightPower
    {
        get
        {
            var weights = GameMgr.Player.Equip.FightFormula;
            return others.Keys.Prepend(FightAttrType).Prepend(MainAttrType)
                .Sum(attribute => (int)(GetAttrValue(attribute) * weights[attribute] / whole));
        }
    }

    int Limit(int attribute) => Progress.BlessingLimit(attribute, GameMgr.Player.Level);
    public int MaxBlessMainAttr => Limit(MainAttrType) is not 0 and var limit ? limit : 1;
    public int MaxBlessFightAttr => Limit(FightAttrType) is not 0 and var limit ? limit : 1;
    public bool IsBlessAttrMax => BlessMainAttr >= Limit(MainAttrType) && BlessFightAttr >= Limit(FightAttrType);
}
