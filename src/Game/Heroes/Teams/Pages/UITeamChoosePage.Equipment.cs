using System.Collections;

namespace Velmora.Game;

// What the chosen hero wears.
partial class UITeamChoosePage
{
    [Widget(middle + "GrpEquipmentLeft/BtnEquip{i}", Count = 3)] readonly Node[] left = [];
    [Widget(middle + "GrpEquipmentRight/BtnEquip{i}", Count = 3)] readonly Node[] right = [];
    [Widget(middle + "Treasure")] readonly Node treasure = null!;
    [Widget(middle + "Badge")] readonly Node badge = null!;
    [Widget(middle + "BtnReplace")] readonly Node btnReplace = null!;
    [Widget(middle + "BtnUp")] readonly Node btnUp = null!;
    [Widget(middle + "BtnMaster")] readonly Node btnMaster = null!;

    Routine? dressing;
    bool IsDressing => dressing is { Ended: false };
    internal override bool IsServing => base.IsServing || IsDressing;

    const string complete6 = "EFX_dungeonteammid_yellow_prefab", risen = "fx_DungeonTeamUIPage_up_prefab";
    static readonly (int Mark, string Name)[] improvements = [(ERD_EQUIP_STRENGTH, "Strengthen"), (ERD_EQUIP_REFINE, "Refine"),
        (ERD_EQUIP_ENCHANT, "Enchant")];

    Node SlotOf(int slot) => slot < left.Length ? left[slot] : right[slot - left.Length];
    void Shine(IEnumerable<int> slots) { foreach (var slot in slots) ShowEffect(risen, SlotOf(slot), 1); }

    void BindEquipment()
    {
        BindChanges();
        foreach (var (slot, node) in left.Concat(right).Index()) SetButtonEventListener(node.Get<Button>(), () => OnClickEquip(slot));
    }

    void FillEquip()
    {
        FillGem();
        var smithy = Player.FunctionOpen.CheckFunction(FunctionID.EquipUp);
        btnUp.Find("Lock")?.Active = !smithy;
        var price = IsOwn && smithy ? EquipItemNew.MoneyForAll(Hero?.EquipmentNew?.CurEquipItem.OfType<EquipItemNew>() ?? []) : 0;
        btnUp.Find("Column/Price")?.Active = price > 0;
        FillText(btnUp, "Column/Price/LblNumber", ShortNumber.Money(price));
        btnMaster.Active = IsOwn && smithy;
        FillText(btnMaster, "LV", $"Lv.{Hero?.EquipmentNew?.CurrentMasterLevel ?? 0}");
        foreach (var (slot, node) in left.Concat(right).Index())
        {
            var piece = Hero?.EquipmentNew?.CurEquipItem.ElementAtOrDefault(slot);
            node.Find("ImgNo")?.Active = piece is null;
            node.Find("ImgNo/Image")?.Active = IsOwn && Hero is not null && RedPointMgr.Lit(ERD_TEAM_FELLOW_EQUIP, slot + 1);
            node.Find("ImgEquipment")?.Active = piece is not null;
            RedPointMgr.Put(node, ERD_TEAM_FELLOW_EQUIP, IsOwn && piece is not null ? slot + 1 : 0, piece?.EquipQuality ?? 0);
            if (piece is null) continue;
            ItemCell.Fill(node.Find("ImgEquipment/Item"), piece, "", () => OnClickEquip(slot));
            FillText(node, "ImgEquipment/LblNumberLevel", $"{piece.EquipLevel}");
            Looks.Stars(node.Find("ImgEquipment/GrpStar"), piece.EnchantData.EnchantStar);
            // One thing at a time, and something better to wear before all others.
            var settled = !IsOwn || RedPointMgr.Lit(ERD_TEAM_FELLOW_EQUIP, slot + 1, piece.EquipQuality);
            var told = settled ? -1 : Array.FindIndex(improvements, one => RedPointMgr.Lit(one.Mark, piece.EquipID));
            foreach (var (i, one) in improvements.Index()) node.Find("ImgEquipment/GrpUp/" + one.Name)?.Active = i == told;
        }
        // All six made for one hero belong together.
        var complete = Hero?.EquipmentNew?.CurEquipItem is { } worn
            && worn.All(piece => piece is not null && piece.ExclusiveFellowID == Hero!.ID);
        foreach (var node in left.Concat(right))
            if (complete) ShowEffect(complete6, node); else node.Find(complete6)?.Active = false;
    }

    void FillGem()
    {
        WornBadge.Fill(badge, Hero, IsOwn);
        var gem = Hero?.Gem;
        treasure.Active = Hero is not null && Player.FunctionOpen.CheckFunction(FunctionID.Gem);
        treasure.Find("GrpHave")?.Active = gem is not null;
        treasure.Find("GrpNoHave")?.Active = gem is null;
        treasure.Find("GrpNoHave/Plus")?.Active = IsOwn && Player.GemMgr.HaveUnEquipedGem;
        ItemCell.Fill(treasure.Find("GrpHave/Item"), gem, "", OnClickGem);
        if (IsOwn) RedPointMgr.Put(treasure, ERD_TEAM_GEM, gem?.GemID ?? 0);
    }

    [Click(middle + "Treasure")]
    void OnClickGem()
    {
        if (Hero is not { } hero) return;
        if (hero.Gem is { } gem)
            Pages.OpenOverlapPage(PAGE_ID_GEM_INFO, new() { ["gem"] = JsonValue.Live(gem), ["isOtherPlayer"] = !IsOwn });
        else if (IsOwn)
            Pages.OpenOverlapPage(PAGE_ID_CHANGE_GEM_LIST, new() { ["actorid"] = hero.ID });
    }

    void OnClickEquip(int slot)
    {
        if (Hero is not { } hero) return;
        if (hero.EquipmentNew?.CurEquipItem.ElementAtOrDefault(slot) is { } piece)
            Pages.OpenPage(PID_EQUIP_INFO_NEW,
                new() { ["fellow"] = JsonValue.Live(hero), ["equip"] = JsonValue.Live(piece), ["isOtherPlayer"] = !IsOwn });
        else if (IsOwn) Pages.OpenPage(PID_EQUIP_CHANGE_LIST, new() { ["equipKind"] = slot + 1, ["fellowID"] = hero.ID });
    }

    [Click(middle + "BtnMaster")]
    void OnClickStrengthenEquip() { if (Hero is { } hero) Pages.OpenPage(PID_EQUIP_MASTER, new() { ["fellowID"] = hero.ID }); }

    /// <summary>Puts on the best that there is.</summary>
    [Click(middle + "BtnReplace")]
    void OnClickChangeAllEquip()
    {
        if (IsDressing || Hero is not { EquipmentNew: { } worn } hero) return;
        var best = GetPowerulEquips(hero, worn).Where(piece => !worn.CurEquipItem.Contains(piece)).ToArray();
        if (best.Length == 0) { Pages.MessagePopUp(KeywordsMgr.T("MSG_EQUIP_CAN_NOT_DRESS")); return; }
        // What is finer may still have to be strengthened.
        var loss = hero.CompareCombatPower - Team!.Try(() =>
        {
            foreach (var piece in best) Team.SwitchActorEquipment(hero.ID, piece.EquipID, worn[piece.EquipSeq - 1]?.EquipID ?? 0);
        }, () => hero.CompareCombatPower);
        if (loss > 0) Pages.Confirm(KeywordsMgr.T("MSG_EQUIP_WEAKER").Fill(hero.Name, loss), Wear); else Wear();

        // Whoever goes on before all of it has come wears it all the same.
        void Wear() => dressing = World.Run(Dress(hero, best));
    }

    internal static List<EquipItemNew> GetPowerulEquips(PlayerActor hero, FellowEquipNew worn)
    {
        var (all, chosen) = (Player.Equip, new List<EquipItemNew>());
        all.ClearClassifyEquip();
        foreach (var piece in worn.CurEquipItem.OfType<EquipItemNew>()) all.AddQualityClassifiedEquip(piece, true);
        all.ClassifyEquipByQuality();
        // The larger part of a set comes before the smaller ones.
        for (var round = 0; round < FellowEquipNew.EQUIPMENT_MAX; round++)
            for (var count = FellowEquipNew.EQUIPMENT_MAX - chosen.Count; count > 0; count--)
            {
                all.ClassifyEquipByGroup();
                if (all.GetMaxFightPowerGroupEquip(hero, count) is not { Count: > 0 } found) continue;
                chosen.AddRange(found);
                round += found.Count - 1;
            }
        // What bears a dot is worn even if no set has a use for it.
        for (var slot = 1; slot <= FellowEquipNew.EQUIPMENT_MAX; slot++)
        {
            var planned = (chosen.Find(piece => piece.EquipSeq == slot) ?? worn[slot - 1])?.EquipQuality ?? 0;
            if (TeamMarks.Finer(slot, planned).MaxBy(piece => (piece.EquipQuality, piece.EquipLevel)) is not { } finer) continue;
            chosen.RemoveAll(piece => piece.EquipSeq == slot);
            chosen.Add(finer);
        }
        return chosen;
    }

    // What all pieces bring together is told at the end.
    IEnumerator Dress(PlayerActor hero, EquipItemNew[] pieces)
    {
        var teams = Teams;
        foreach (var piece in pieces)
        {
            while (teams.Requesting) yield return null;
            // He may have come back meanwhile, and asked for it again.
            if (hero.EquipmentNew?.CurEquipItem is not { } worn || worn.Contains(piece)) continue;
            Ask(() => teams.SwitchActorEquipment(hero.ID, piece.EquipID, worn[piece.EquipSeq - 1]?.EquipID ?? 0));
        }
        while (teams.Requesting) yield return null;
        dressing = null;
        if (IsDisposed) yield break;
        ShowChange();
        if (Hero == hero) Shine(pieces.Select(piece => piece.EquipSeq - 1));
    }
    void StopDressing()
    {
        dressing?.Stop();
        dressing = null;
    }

    [Click(middle + "BtnUp")]
    void OnClickEquipUp()
    {
        if (IsDressing || Hero is not { } hero || !Pages.MayEnter(FunctionID.EquipUp)) return;
        var worn = hero.EquipmentNew!.CurEquipItem.OfType<EquipItemNew>().ToArray();
        var answer = AskAndWait(hero.RequestAllEquipUp);
        // As at the smithy, whoever lacks something hears where there is more.
        if (answer is 2 or 3 && worn.FirstOrDefault(piece => piece.CanEquipLevelUp() == answer) is { } poor
            && Costs.Missing(poor.Progress.LevelPrice(poor.EquipLevel + 1)) is { } lack && lack.Offer()) return;
        if (answer switch
        {
            1 => worn.Length == 0 ? "MSG_EQUIP_NOTHING_WORN" : "MSG_EQUIP_CAN_NOT_STRENGTEN",
            2 => "MATERIAL_NOT_ENOUGH",
            3 => "CURRENCY_GOLD_NOT_ENOUGH",
            _ => null,
        } is { } refusal) Pages.MessagePopUp(KeywordsMgr.T(refusal));
    }

    /// <summary>All that the hero wears has reached another strength.</summary>
    void CelebrateMaster(PlayerActor hero, int from, int to)
    {
        if (to <= from) return;
        Celebrate(1, () => Pages.OpenWhenIdle(PAGE_ID_MASTER_LEVEL_UP,
            new() { ["overlap"] = true, ["fellowID"] = hero.ID, ["level_before"] = from, ["level_after"] = to }));
    }
}
