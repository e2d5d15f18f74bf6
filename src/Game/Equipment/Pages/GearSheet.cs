namespace Velmora.Game;

/// <summary>Everything that can be said about a piece: what it gives, to whom it gives more, its crystals and its set.</summary>
static class GearSheet
{
    /// <param name="Value">A heading has none.</param>
    internal readonly record struct Line(string Name, string? Value, bool Active = true);

    /// <param name="hero">Who wears it. Without him a piece of the tables counts as active, one that lies in the bag doesn't.</param>
    internal static IEnumerable<Line> Lines(EquipItemNew piece, PlayerActor? hero)
    {
        var shown = hero is null && piece.EquipID == 0;
        return [.. Own(piece, hero, shown), .. Set(piece, hero, shown), .. Master(hero?.EquipmentNew)];
    }

    static IEnumerable<Line> Own(EquipItemNew piece, PlayerActor? hero, bool shown)
    {
        yield return new(piece.EquipLevel > 1 ? KeywordsMgr.T("MSG_EQUIP_BASE_ATTIRIBUTE_LEVEL").Fill(piece.EquipLevel)
            : KeywordsMgr.T("MSG_EQUIP_BASE_ATTIRIBUTE"), null);
        foreach (var id in piece.Attributes)
        {
            var open = piece.AttrHave.Contains(id) || piece.GetOpenHideAttr(id) > 0;
            yield return new(EquipAttributeDate.GetAttrName(id), open ? Stat.Amount(id, piece.GetCurAttrVal(id))
                : KeywordsMgr.T("MSG_EQUIP_NEED_REFINE_COUNT") + piece.OpenHideLevel[id], open);
        }
        if (piece.ExclusiveFellowID != 0)
        {
            var made = shown || hero?.ID == piece.ExclusiveFellowID;
            yield return new(KeywordsMgr.T("MSG_EQUIP_EXCLUSIVE_FELLOW").Fill(ColorInfo.orange,
                PlayerActorUtil.GetRoleName(piece.ExclusiveFellowID)), null);
            foreach (var (id, value) in piece.ExclusiveAddValue)
                yield return new(EquipAttributeDate.GetAttrName(id), Stat.Amount(id, value), made);
            foreach (var (id, value) in piece.ExclusiveAddScale) yield return new(EquipAttributeDate.GetAttrName(id), Share(value), made);
        }
        foreach (var bonus in piece.EnchantData.CampPlusList) yield return new(bonus.GetDes(), bonus.GetValueDes());
    }

    static IEnumerable<Line> Set(EquipItemNew piece, PlayerActor? hero, bool shown)
    {
        if (DataTableMgr.Instance.GetEquipGroupTable(piece.GroupID) is not { } set) yield break;

        var worn = hero?.EquipmentNew?.GroupNum[piece.GroupID] ?? 0;
        yield return new(KeywordsMgr.T("MSG_EQUIP_ACTIVE_NUM")
            .Fill(Quality.Coloured(set.EquipGroupName ?? "", piece.Quality), worn), null);
        foreach (var (pieces, results) in DataTableMgr.Instance.GetEquipGroupResultTable(piece.GroupID)?.data ?? [])
            foreach (var result in results)
            {
                if (result.EquipGroupOnResult is not [var id, var kind, var value, ..]) continue;
                var whom = (result.FellowCampID is > 0 and var camp && camp < CrystalCamps.Names.Length
                    ? $" ({KeywordsMgr.T(CrystalCamps.Names[camp])})" : "")
                    + (result.FellowID != 0 ? $" ({PlayerActorUtil.GetRoleName(result.FellowID)})" : "");
                yield return new(
                    $"{KeywordsMgr.T("MSG_EQUIP_WEAR_GROUP_NUMBER").Fill(pieces)}: {EquipAttributeDate.GetAttrName(id)}{whom}",
                    kind != 0 ? Share(value) : Stat.Amount(id, EquipAttributeDate.Value(id, value)),
                    shown || worn >= pieces && hero?.EquipmentNew?.Serves(result) == true);
            }
    }

    /// <summary>What all six pieces together give, and what the next step would.</summary>
    static IEnumerable<Line> Master(FellowEquipNew? worn)
    {
        if (worn is null) yield break;
        var master = worn.CurrentMasterLevel;
        yield return new(KeywordsMgr.T("MSG_EQUIP_MASTER_LEVEL").Fill(master), null);
        foreach (var level in (int[])[master, master + 1])
        {
            if (EquipDataNew.EquipMasterAtt[level] is not { Count: > 0 } gains) continue;
            yield return new(KeywordsMgr.T("MSG_EQUIP_MASTER_NEED_LEVEL").Fill(UIEquipMasterPage.Needed(level)), "", level == master);
            foreach (var (id, value) in gains) yield return new(EquipAttributeDate.GetAttrName(id), $"+{value}", level == master);
        }
    }

    static string Share(int tenThousandths) => $"+{tenThousandths / 100f:0.##}%";

    internal static void Fill(Cell cell, Line line)
    {
        string Toned(string text) => line.Value is null ? $"<color={ColorInfo.yellow}>{text}</color>" : line.Active ? text
            : $"<color=#8fa3a8>{text}</color>";
        cell.Text("LblName", Toned(line.Name));
        cell.Text("LblNumber", Toned(line.Value ?? ""));
        cell.Text("LblUp", "");
    }
}
