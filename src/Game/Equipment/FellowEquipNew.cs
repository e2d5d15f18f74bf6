namespace Velmora.Game;

/// <summary>
/// What a hero wears: six slots, and what all of it adds to his attributes. The pieces of the player's own heroes belong to the player.
/// </summary>
[Scripted]
public partial class FellowEquipNew(PlayerActor fellow) : IDisposable
{
    public const int EQUIPMENT_MAX = 6;

    readonly EquipAttributeDate sums = new();
    // Of sets, as the tables state it: flat, and in 1/10000.
    readonly EquipAttributeDate setScale = new(), setValue = new();
    int masterLevel;

    public PlayerActor Fellow => fellow;
    public int Count => CurEquipItem.Length;
    public EquipItemNew?[] CurEquipItem { get; private set; } = new EquipItemNew?[EQUIPMENT_MAX];
    IEnumerable<EquipItemNew> Worn => CurEquipItem.OfType<EquipItemNew>();

    public EquipItemNew? this[int index]
    {
        get => Has(index) ? CurEquipItem[index] : null;
        set => Wear([(index, value)]);
    }
    /// <summary>However many pieces change, everything is summed up once.</summary>
    internal void Wear(IEnumerable<(int Slot, EquipItemNew? Piece)> pieces)
    {
        foreach (var (slot, piece) in pieces) if (Has(slot)) CurEquipItem[slot] = piece;
        SetMasterLevel();
        SetGroupAtt();
        RefreshAttr(false);
    }
    bool Has(int index)
    {
        if ((uint)index < (uint)Count) return true;
        Log.e("超出引用装备下标！Index: {0}", index);
        return false;
    }
    public EquipItemNew? GetItem(int equipId) => Array.Find(CurEquipItem, piece => piece?.EquipID == equipId);

    /// <summary>By set how many of it are worn.</summary>
    public Keyed<int> GroupNum { get; } = [];
    public bool IsActivatedGroup(int groupId, out int num) => (num = GroupNum[groupId]) > 1;

    /// <summary>Rises whenever all six pieces have reached the next threshold.</summary>
    public int CurrentMasterLevel
    {
        get => masterLevel;
        set { masterLevel = value; RefreshAttr(false); }
    }
    /// <summary>As it was before the last request, for the pages that celebrate it.</summary>
    public int BeforeMasterLevel { get; set; }

    /// <summary>Counts the sets and finds the master level. The sums stay old until <see cref="RefreshAttr"/>.</summary>
    public void SetMasterLevel()
    {
        GroupNum.Clear();
        foreach (var piece in Worn) GroupNum[piece.GroupID]++;
        var lowest = CurEquipItem.Select(piece => piece?.EquipLevel ?? 0).DefaultIfEmpty().Min();
        masterLevel = EquipDataNew.MasterLevels.TakeWhile(level => lowest >= level).Count();
    }

    /// <summary>What the sets add. The steps that have been reached add up.</summary>
    public void SetGroupAtt()
    {
        setValue.Clear();
        setScale.Clear();
        foreach (var (set, worn) in GroupNum)
            foreach (var (pieces, results) in DataTableMgr.Instance.GetEquipGroupResultTable(set)?.data ?? [])
                foreach (var result in worn >= pieces ? results : [])
                {
                    if (!Serves(result) || result.EquipGroupOnResult is not [var id, var kind, var value, ..]) continue;
                    (kind == 0 ? setValue : setScale)[id] += value;
                }
    }
    internal bool Serves(EquipGroupResultTable.stEquipGroupResultParam result) => (result.FellowID == 0 || result.FellowID == fellow.ID)
        && (result.FellowCampID == 0 || result.FellowCampID == fellow.FellowCampID);

    /// <summary>What sets add, as a share and flat.</summary>
    public float GetGroupAttScale(int type) => setScale[type] / 10000;
    public float GetGroupAttValue(int type) =>
        EquipAttributeDate.IsPercent(type) ? setValue[type] / EquipAttributeDate.Factor : setValue[type];

    /// <summary>What pieces made for this hero add, as a share and flat.</summary>
    public float GetExclusiveAttScale(int type) => Sum(Made, (piece, id) => piece.ExclusiveAddScale[id] / 10000f, type);
    public float GetExclusiveAttValue(int type) => Sum(Made, (piece, id) => piece.ExclusiveAddValue[id], type);
    bool Made(EquipItemNew piece) => piece.ExclusiveFellowID == fellow.ID;

    // Single precision in the order of the slots, as the server adds it up.
    float Sum(Predicate<EquipItemNew> which, Func<EquipItemNew, int, float> value, int id)
    {
        var sum = 0f;
        foreach (var piece in CurEquipItem)
            if (piece is not null && which(piece)) sum += value(piece, id);
        return sum;
    }

    public int GetEquipMasterAtt(int masterLevel, int attKey) => EquipDataNew.EquipMasterAtt[masterLevel]?[attKey] ?? 0;

    /// <summary>Sums everything up again. Unless told otherwise, the player's power counts as changed.</summary>
    public void RefreshAttr(bool ignore)
    {
        for (var id = 1; id <= EquipAttributeDate.Most; id++)
            sums[id] = Sum(_ => true, (piece, id) => piece.GetCurAttrVal(id), id) + GetEquipMasterAtt(masterLevel, id)
                + GetGroupAttValue(id) + GetExclusiveAttValue(id);
        if (!ignore) LocalPlayerInfoData.PowerChanged();
    }

    public float GetAttr(int attrId) => sums[attrId];
    public int CombatPower => (int)Worn.Sum(piece => (float)piece.EquipFight);

    /// <summary>Empties the slots without touching the pieces, which may belong to the player.</summary>
    public void Dispose() => CurEquipItem = [];
}
