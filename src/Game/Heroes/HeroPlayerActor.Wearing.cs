namespace Velmora.Game;

partial class HeroPlayerActor
{
    public override void WearEquip(List<EquipItemNew?> equips) => Wear(equips);
    public override void WearEquip(EquipItemNew?[] equips) => Wear(equips);
    void Wear(IReadOnlyList<EquipItemNew?>? pieces)
    {
        if (pieces is not { Count: > 0 }) return;
        var worn = pieces.Take(FellowEquipNew.EQUIPMENT_MAX);
        EquipmentNew.Wear(worn.Select((piece, slot) => (slot, piece)));
        foreach (var piece in worn.OfType<EquipItemNew>()) piece.WearFellow = ID;
    }

    /// <summary>Six pieces that nobody owns.</summary>
    public override void WearEquipment(int[] equips, int[] level)
    {
        if (equips.Length != FellowEquipNew.EQUIPMENT_MAX || level.Length != equips.Length) { Log.e("equipment count error"); return; }
        EquipmentNew.Wear(equips.Select((id, slot) => (slot, (EquipItemNew?)new EquipItemNew(id, level[slot]))));
    }

    public override void DropEquipment(long equipid) { if (!Drop(piece => piece.EquipID == equipid)) Log.e("drop equip faild"); }
    public override void DropAllEquipment() => Drop(_ => true);
    bool Drop(Predicate<EquipItemNew> which)
    {
        var dropped = false;
        for (var slot = 0; slot < EquipmentNew.Count; slot++)
        {
            if (EquipmentNew[slot] is not { } piece || !which(piece)) continue;
            piece.WearFellow = 0;
            EquipmentNew[slot] = null;
            dropped = true;
        }
        return dropped;
    }

    public override void DropGem() => EquipGem(null);
    public override void EquipGem(GemItem? gem)
    {
        FellowRelation.IsChangeGemRelation = true;
        if (this.gem is { } old) old.WearFellow = 0;
        this.gem = gem;
        if (gem is not null) gem.WearFellow = ID;
    }

    List<int>? exclusive;
    /// <summary>Up to six pieces that are made for him.</summary>
    public override List<int> ExclusiveEquip => exclusive ??=
        [.. DataTableMgr.Instance.Rows<EquipTable>().Where(row => row.ExclusiveId == ID).Take(FellowEquipNew.EQUIPMENT_MAX)
            .Select(row => row.id)];

    /// <summary>
    /// Pieces to recommend for a slot: those of the highest quality that the player's progress has
    /// opened, beginning with that of the piece worn now, and those of the next quality.
    /// </summary>
    public override List<int> GetRecommendEquipIDs(int currentEquipID, int pos)
    {
        if (DataTableMgr.Instance.GetHeroEquipmentRecommendationTable(ID) is not { } row) return [];
        (int[] Pieces, int[] Common, int[] Elite)[] tiers =
        [
            (row.EquipmentGreen, row.EquipmentGreenNormalSceneRange, row.EquipmentGreenEliteSceneRange),
            (row.EquipmentBlue, row.EquipmentBlueNormalSceneRange, row.EquipmentBlueEliteSceneRange),
            (row.EquipmentPurple, row.EquipmentPurpleNormalSceneRange, row.EquipmentPurpleEliteSceneRange),
            (row.EquipmentOrange, row.EquipmentOrangeNormalSceneRange, row.EquipmentOrangeEliteSceneRange),
            (row.EquipmentExclusive, row.EquipmentExclusiveNormalSceneRange, row.EquipmentExclusiveEliteSceneRange),
        ];
        var chapters = GameMgr.Player.SceneMgr;
        var (common, elite) = (chapters.GetCurrentTurn(1), chapters.GetCurrentTurn(2));
        bool Open(int[] range, int progress) => range is [var first, ..] && progress >= first;

        var worn = new EquipItemNew(currentEquipID, 1);
        IEnumerable<int> candidates = [];
        for (var tier = worn.Type == (int)EItemType.EQUIP ? Math.Max(worn.Quality - 2, 0) : 0; tier < tiers.Length - 1; tier++)
        {
            candidates = tiers[tier].Pieces;
            var next = tiers[tier + 1];
            if (Open(next.Common, common) || Open(next.Elite, elite)) continue;
            candidates = candidates.Concat(next.Pieces);
            break;
        }
        return [.. candidates.Where(id => id != currentEquipID && new EquipItemNew(id, 1).EquipSeq == pos)];
    }

    public override bool IsARelationHero(int heroId) => FellowRelation.GetRelationItemById(heroId) is not null;
    public override bool ActivatedRelationItem(int heroId) => FellowRelation.GetRelationItemById(heroId) is { IsActivated: true };
}
