namespace Velmora.Game;

/// <summary>All equipment that the player owns. Heroes and line-ups hold the same objects.</summary>
[Scripted]
public sealed partial class EquipDataNew
{
    public const int EQUIPMENT_MAX = FellowEquipNew.EQUIPMENT_MAX, LevelMax = 9;
    /// <summary>So many that nobody wears fit into the bag.</summary>
    public const int EQUIP_MAX_COUNT = BagRules.MostEquipment;

    List<EquipItemNew> pieces = [];
    Dictionary<long, EquipItemNew> byNumber = [];

    public EquipDataNew() => Listen(this, EID_Data_AllConfigLoaded, _ => { foreach (var piece in pieces) piece.ReadTables(); });

    /// <summary>The list itself: worn pieces first, the best first; what has been won since stands at the end.</summary>
    public List<EquipItemNew> AllEquipItem => pieces;
    public int TotalEquipNum => pieces.Count;
    /// <summary>A list has arrived: questions are answered from memory.</summary>
    public bool IsGotEquipItemList { get; set; }

    /// <summary>The push at the login. An empty one is that of a player who owns nothing.</summary>
    public void SyncEquipItemList(JsonValue list)
    {
        if (list.Kind != JsonKind.List) return;
        if (list.Count > 0) Take(list);
        IsGotEquipItemList = true;
    }

    /// <summary>Takes a list in place of everything. Pieces that are held already stay the same objects.</summary>
    void Take(JsonValue list)
    {
        var sent = new Dictionary<long, EquipItemNew>();
        foreach (var piece in Reading.List(list, Read, lenient: true))
            if (piece.EquipID != 0 && !sent.TryAdd(piece.EquipID, piece)) Log.w("equipment {0} was sent twice", piece.EquipID);
        (byNumber, pieces) = (sent, [.. sent.Values]);
        SortAllEquipItem();
        foreach (var hero in pieces.Select(piece => piece.WearActor).OfType<PlayerActor>().Distinct()) Refresh(hero);
        IsGotEquipItemList = true;
    }

    EquipItemNew Read(JsonValue sent)
    {
        var record = Reading.Record<GearRecord>(sent);
        var number = Number(record.Number);
        var piece = GetEquipItemByEquipID(number) is { } held && held.ID == record.Item ? held
            : new EquipItemNew(record.Item, record.Level) { EquipID = number };
        (piece.EquipLevel, piece.WearFellow, piece.EquipRefineCount, piece.LockState) =
            (record.Level, record.Wearer, record.Refines, record.IsLocked);
        const int whole = 11;
        if (sent.Count < whole) return piece;
        (piece.BreakthroughLevel, piece.EnchantData.EnchantCount) = (record.Breakthroughs, record.Imbued);
        piece.EnchantData.SetUseCrystal(record.Crystals);
        return piece;
    }

    /// <summary>Of the server's numbers only the lower half counts.</summary>
    static long Number(long told) => unchecked((int)told);

    /// <summary>What a hero wears has changed its worth.</summary>
    internal static void Refresh(PlayerActor? wearer)
    {
        wearer?.EquipmentNew?.SetMasterLevel();
        wearer?.EquipmentNew?.RefreshAttr(false);
    }

    /// <summary>A piece that the player has won.</summary>
    public void AddEquipItem(long equipId, int itemId)
    {
        if (equipId <= 0 || byNumber.ContainsKey(equipId)) return;
        var piece = new EquipItemNew(itemId, (int)equipId, 1) { IsNew = true };
        byNumber.Add(equipId, piece);
        pieces.Add(piece);
        ListChanged();
    }

    public void RemoveEquipItem(long equipId)
    {
        if (!byNumber.Remove(equipId, out var piece)) return;
        pieces.Remove(piece);
        // Line-ups that are ashore keep theirs without a wearer.
        foreach (var place in GameMgr.Player.FightTeamData.FightTeamPrefabs.SelectMany(team => team?.Members ?? []))
            place.Forget(equipId, 0);
        ListChanged();
    }

    static void ListChanged()
    {
        RedPointMgr.Changed(ERD_EQUIP_TOP);
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }

    public EquipItemNew? GetEquipItemByEquipID(long equipID) => byNumber.GetValueOrDefault(equipID);
    public bool HaveEquip(int id) => pieces.Exists(piece => piece.ID == id);
    /// <summary>Those of one slot, from 1 to 6.</summary>
    public List<EquipItemNew> GetClassifiedEquipItem(int type) => pieces.FindAll(piece => piece.EquipSeq == type);
    public List<EquipItemNew> GetNoWearEquips() => pieces.FindAll(piece => !piece.IsEquipped);
    /// <summary>Other pieces of the kind that nobody wears, which a breakthrough may use up.</summary>
    public List<EquipItemNew> GetCanUseEquips(long curEquipId, int id) =>
        pieces.FindAll(piece => piece.ID == id && piece.EquipID != curEquipId && !piece.IsEquipped);
    public int GetCanUseEquipCount(long curEquipId, int id) => GetCanUseEquips(curEquipId, id).Count;
}
