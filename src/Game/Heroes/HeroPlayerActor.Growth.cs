namespace Velmora.Game;

partial class HeroPlayerActor
{
    const int mostStars = RoleGrowAttributeData.MostStars;

    static LocalPlayerInfoData Player => GameMgr.Player;

    public override int Star
    {
        // Scripts see only what this class declares.
        get => base.Star;
        set
        {
            if (value == Star) return;
            StoreStar(value);
            if (GameMgr.Instance?.LocalPlayerInfo is not { } player || !player.IsFightMember(ID)) return;
            player.FightPowerDirty = true;
            if (FellowState == FELLOW_STATE_AS_ADJUTANT) Cabin?.MainFellow?.AdjutantData?.SetStarMasterLevel();
        }
    }
    public override void StarUp() => StoreStar(Math.Min(Star + 1, MaxStar));
    public override void StarDown() => StoreStar(Math.Max(Star - 1, 1));
    bool AtLastStar => Star >= mostStars || Star >= MaxStar;

    public override int Soul => Player.Inventory.GetItemQuantity(ID + PlayerActorUtil.SoulOffset);
    /// <summary>What the next star takes; -1 at the last one.</summary>
    public override int SoulMax => AtLastStar ? -1 : SoulInfo.Instance.GetSoul(ID, Star);
    public override int SoulToFellow => PlayerActorUtil.SoulsTo(ID, Star);

    /// <summary>Experience up to the highest level, where it stays full.</summary>
    public override void LevelUp(int exp)
    {
        if (Level >= LevelMax && Exp >= ExpMax) return;
        var total = (long)Exp + exp;
        while (total >= ExpMax && ExpMax > 0 && Level < LevelMax)
        {
            total -= ExpMax;
            Level++;
        }
        Exp = (int)Math.Min(total, int.MaxValue);
        if (Level >= LevelMax) Roster.FillUp(this);
    }

    public void ResetSkill()
    {
        foreach (var skill in Skills ?? [])
            if (skill?.Level > 1) skill.Level = 1;
    }

    /// <summary>Says why not, or opens the page that helps.</summary>
    public override bool CanStarUp(bool showTips)
    {
        if (AtLastStar) return Not(KeywordsMgr.T("MSG_FELLOWINFO_MAX_STAR"));
        if (Player.Gold < StarUpGold)
        {
            if (!showTips) return Not(KeywordsMgr.T("CURRENCY_GOLD_NOT_ENOUGH"));
            UITipsMgr.Instance.OfferGulls(StarUpGold);
            return Not("");
        }
        var need = SoulInfo.Instance.GetSoul(ID, Star);
        if (Soul >= need) return true;
        if (!showTips) return Not(KeywordsMgr.T("MSG_ITEM_SOUL_NOT_ENOUGH"));
        UITipsMgr.Instance.ShowFindPathDlg(ID + PlayerActorUtil.SoulOffset, need, true);
        return Not("");

        bool Not(string why)
        {
            ConditionNotEnoughDes = why;
            return false;
        }
    }

    /// <summary>Tells the player what is missing.</summary>
    public override bool CanRequestQualityUp()
    {
        if (Level < QualityData.LevelLimit)
        {
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_WORLDMAP_LOW_LEVEL"));
            return false;
        }
        if (QualityData.MoneyCost is { ID: (int)EItemID.GOLD or (int)EItemID.DIAMOND } money && Costs.Missing([money]) is { } lack)
        {
            lack.Offer();
            return false;
        }
        var needs = QualityData.Materials.Select(material => new ItemData(material.ID, material.Type, material.Count));
        if (Costs.Missing(needs) is not { } missing) return true;
        UITipsMgr.Instance.ShowNotEnoughTip(NotEnoughType.MATERIAL_NOT_ENOUGH);
        missing.Offer();
        return false;
    }
}
