/*
 * Sorts pieces by quality, gathers the sets among the highest quality, and picks one for a hero by
 * comparing his combat power. The calls build on each other: ClearClassifyEquip,
 * ClassifyEquipByQuality, ClassifyEquipByGroup, then GetMaxFightPowerGroupEquip. That search
 * strikes pieces from byQuality but not from bySet, so ClassifyEquipByGroup has to run again
 * before another search can see the change.
 */
namespace Velmora.Game;

// Which set would serve a hero best. Candidates are really put on, and taken off again.
partial class EquipDataNew
{
    // By quality the best copy of each piece; by set those of the highest quality.
    readonly Keyed<Keyed<EquipItemNew>> byQuality = [];
    readonly Keyed<List<EquipItemNew>> bySet = [];

    /// <summary>
    /// ClassifyEquipByQuality only adds; without this call, pieces sorted in earlier would stay.
    /// </summary>
    public void ClearClassifyEquip() => byQuality.Clear();
    public void ClassifyEquipByQuality() { foreach (var piece in pieces) AddQualityClassifiedEquip(piece, false); }

    public void AddQualityClassifiedEquip(EquipItemNew equip, bool includeDressed)
    {
        if (equip.IsEquipped && !includeDressed) return;
        // Keyed by item ID, so several copies of one kind count once towards a set. At equal
        // levels the copy that came first stays.
        var known = byQuality[equip.EquipQuality] ??= [];
        if (known[equip.ID] is not { } other || equip.EquipLevel > other.EquipLevel) known[equip.ID] = equip;
    }

    public int GetMaxQuality() => byQuality.Keys.Where(quality => quality > 0).DefaultIfEmpty().Max();
    public Keyed<EquipItemNew>? GetEquipByQuality(int quality) => quality < 1 ? null : byQuality[quality];
    public Keyed<EquipItemNew>? GetMaxQualityEquip() => GetEquipByQuality(GetMaxQuality());

    public void ClassifyEquipByGroup()
    {
        bySet.Clear();
        foreach (var piece in GetMaxQualityEquip()?.Values ?? Enumerable.Empty<EquipItemNew>())
            if (piece.GroupID > 0) (bySet[piece.GroupID] ??= []).Add(piece);
    }
    public List<int> GetGroupIDsByGroupEquipNum(int num, List<int>? groupdIds = null)
    {
        // The count must match exactly: with num 4, a set with 5 pieces is left out. Hits are
        // appended to a list that is passed in.
        groupdIds ??= [];
        groupdIds.AddRange(bySet.Where(set => set.Value.Count == num).Select(set => set.Key));
        return groupdIds;
    }

    public void RemoveEquipInQualityClassifiedByPos(int pos) => RemoveClassified(piece => piece.EquipSeq == pos);
    public void RemoveEquipInQualityClassifiedByEquip(EquipItemNew equip) =>
        RemoveClassified(piece => piece.ID == equip.ID && piece.EquipQuality == equip.EquipQuality);
    void RemoveClassified(Predicate<EquipItemNew> which)
    {
        // Both loops run over copies because they remove as they go. An emptied quality has to
        // leave too, or GetMaxQuality would still name it and lower ones would not come up.
        foreach (var (quality, known) in byQuality.ToArray())
        {
            foreach (var piece in known.Values.Where(piece => which(piece)).ToArray()) known.Remove(piece.ID);
            if (known.Count == 0) byQuality.Remove(quality);
        }
    }

    /// <summary>Puts pieces on without telling the server. Better ones stay on.</summary>
    public void SwitchEquip(PlayerActor? actor, List<EquipItemNew>? equips)
    {
        if (actor?.EquipmentNew is not { } worn) return;
        // An empty slot compares as null, which is never greater, so it is filled. Equal quality
        // replaces as well.
        foreach (var piece in equips ?? [])
            if (piece.EquipSeq <= worn.Count && !(worn[piece.EquipSeq - 1]?.EquipQuality > piece.EquipQuality))
                worn[piece.EquipSeq - 1] = piece;
    }

    /// <summary>Of the sets of which so many pieces are at hand the one that makes the hero strongest; null when none does.</summary>
    public List<EquipItemNew>? GetMaxFightPowerGroupEquip(PlayerActor actor, int num)
    {
        var candidates = GetGroupIDsByGroupEquipNum(num).ConvertAll(id => bySet[id]!);
        if (candidates.Count == 0 || actor.EquipmentNew is not { } worn) return null;
        // A copy, since trying on overwrites the slots; Old and Restore both need what he came
        // with.
        EquipItemNew?[] old = [.. worn.CurEquipItem];
        var before = Power();
        List<EquipItemNew>? best;
        try { best = candidates is [var only] ? Single(only) : Strongest(candidates); }
        finally { Restore(); }

        foreach (var piece in best ?? []) RemoveEquipInQualityClassifiedByPos(piece.EquipSeq);
        return best;

        EquipItemNew? Old(EquipItemNew piece) => old[piece.EquipSeq - 1];

        int Power()
        {
            actor.DataDirty = true;
            return actor.CompareCombatPower;
        }

        void Restore()
        {
            actor.DropAllEquipment();
            actor.WearEquip(old);
        }

        List<EquipItemNew>? Single(List<EquipItemNew> set)
        {
            SwitchEquip(actor, set);
            var after = Power();
            if (after == before)
            {
                // The next quality gets its turn.
                foreach (var piece in set) RemoveEquipInQualityClassifiedByEquip(piece);
                return null;
            }
            // Where the old piece is better, SwitchEquip left it on. If the power fell, equal
            // quality goes too: against an old piece of quality 4, a new one of 4 stays when power
            // went from 900 to 950, but not at 850. The result may be empty without being null.
            set.RemoveAll(piece => Old(piece) is { } previous
                && (after > before ? previous.EquipQuality > piece.EquipQuality : previous.EquipQuality >= piece.EquipQuality));
            return set;
        }

        // An accepted set stays on while the next ones are tried; after a rejected one the hero wears again what he came with.
        List<EquipItemNew>? Strongest(List<List<EquipItemNew>> sets)
        {
            var (found, power) = ((List<EquipItemNew>?)null, before);
            foreach (var set in sets)
            {
                // A set made for this hero, judged by its first piece, ends the search without
                // being measured.
                if (set is [{ ExclusiveFellowID: var made }, ..] && made == actor.ID) { found = set; break; }
                SwitchEquip(actor, set);
                var now = Power();
                // A loss of power is accepted only if each piece fills an empty slot or beats the
                // quality of the one he came with.
                if (now < power && !set.TrueForAll(piece => Old(piece) is not { } previous || piece.EquipQuality > previous.EquipQuality))
                {
                    Restore();
                    continue;
                }
                if (now == power) foreach (var piece in set) RemoveEquipInQualityClassifiedByEquip(piece);
                (found, power) = (set, now);
            }
            found?.RemoveAll(piece => Old(piece) is { } previous && previous.EquipQuality > piece.EquipQuality);
            return found;
        }
    }
}
