namespace Velmora.Game;

/// <summary>Stars: what the next one costs, and what it brings.</summary>
[Template("ui/fellow:StarUpPart")]
sealed class StarUpPart(UIFellowAttrPage page) : HeroPart(page)
{
    const int row = 6;
    static readonly string[] sparks = ["yellow", "purple", "red"];

    [Widget("ImgFrame/Star/Frame{i}", Count = row)] readonly Node[] frames = [];

    readonly StarUpPanel result = new(page);

    protected override void Initialize()
    {
        Page.Raises(Body!.Find("BtnGo"), OnClickStarUp);
        Listen(this, EID_FELLOW_STAR_UP, e => Risen(e, Hero.Star));
        // A smaller step on the way to the star.
        Listen(this, EID_FELLOW_ANGLE_UP, e => Risen(e, 0));
    }

    protected override void Fill()
    {
        var most = Hero.Star >= Hero.MaxStar;
        Show("ImgFrame/Max", most);
        Show("StarIsNotFull", !most);
        Show("ImgFrame/GrpPiece", !most);
        FillStars(most);
        Glow("ImgFrame/Star", most, "EFX_StarUpPart_liuguang_prefab");
        Glow("BtnGo", !most && Hero.CanStarUp(false));
        Show("BtnGo", !most);
        if (most) return;
        var (held, need) = (Hero.Soul, SoulInfo.Instance.GetSoul(Hero.ID, Hero.Star));
        var piece = Body!.Find("ImgFrame/GrpPiece")!;
        UIUtility.FillIcon(Hero.ID, piece.Find<Picture>("ImgFellow"));
        UIUtility.FillFragmentFrame(Hero.QualityRank, piece.Find<Picture>("ImgFrame"));
        Text("ImgFrame/GrpPiece/Bar/Amount", $"{UIUtility.ShowItemCount(held)}/{need}");
        piece.Find<Slider>("Bar")?.Value = need == 0 ? 1 : Math.Min((float)held / need, 1);
        Price("BtnGo", new((int)EItemID.GOLD, (int)EItemType.BASE, Hero.StarUpGold));
        FillNextStar();
    }

    /// <summary>Six places, and every six stars they begin again in another metal. The next one breathes.</summary>
    void FillStars(bool most)
    {
        Looks.Stars(frames.Select(frame => frame.Find("Star")), Hero.Star, "ui/fellowstar", "Fellow_star0");
        foreach (var (i, frame) in frames.Index())
        {
            var next = !most && i == Hero.Star % row;
            frame.Find("Next")?.Active = next;
            if (!next || frame.Find<SwitchSprite>("Next") is not { } change) continue;
            // Between the metal that is there and the one to come.
            change.sprites = [new("ui/fellowstar", $"Fellow_star0{Hero.Star / row + 1}"),
                new("ui/fellowstar", $"Fellow_star0{Math.Max(Hero.Star / row, 1)}")];
            change.SetImgList();
        }
    }

    /// <summary>Tries the next star on the hero himself and takes it off again.</summary>
    void FillNextStar()
    {
        var before = new Before(Hero);
        Hero.StarUp();
        try
        {
            Hero.DataDirty = RelationItem.IsTrial = true;
            Values("StarIsNotFull/GrpAttribute", id => before[id], id => $"+{before.GetDeltaAttr(id)}");
            Text("StarIsNotFull/Fight/Amount", $"+{Hero.CompareCombatPower - before.Power}");
        }
        finally
        {
            RelationItem.IsTrial = false;
            Hero.StarDown();
            Hero.DataDirty = true;
        }
    }

    [Click("ImgFrame/GrpPiece")]
    void OnClickSoulFind() =>
        UITipsMgr.Instance.ShowFindPathDlg(Hero.ID + PlayerActorUtil.SoulOffset, SoulInfo.Instance.GetSoul(Hero.ID, Hero.Star), false);

    bool OnClickStarUp()
    {
        if (Page.mbDoingAnim) return true;
        if (!Hero.CanStarUp(true))
        {
            if (Hero.ConditionNotEnoughDes is { Length: > 0 } why) UIManager.Instance.MessagePopUp(why);
            return false;
        }
        asked = Page.Remember();
        return Page.AskAndWait(Hero.RequestStarUp) == RPCCallRecord.Sent;
    }

    Before? asked;

    void Risen(CoreEvent e, int star)
    {
        if (e.Code != 0) return;
        Page.Remember(asked);
        Page.FillFellowList();
        Page.FillGrpInfo();
        Refresh();
        // Whoever is shown by now may be another.
        if (Page.before?.Hero != Hero) return;
        Page.ShowAttrChange();
        if (star == 0) Page.Celebrate("fx_StarUpPart_small_prefab", frames[Hero.Star % row], 1);
        else Page.Celebrate($"fx_StarUpPart_small_{sparks[Math.Min((star - 1) / row, sparks.Length - 1)]}_prefab",
            frames[(star - 1) % row], 1, result);
    }
}

/// <summary>A hero with his new star, and what it has brought.</summary>
[Template("ui/fellow:StarUpUIPage")]
sealed class StarUpPanel(UIFellowAttrPage page) : HeroPart(page)
{
    protected override void Fill()
    {
        if (Page.before is not { } before) return;
        Lift();
        Looks.Stars(Body!.Find("GrpStar")!.Children.ToArray(), Hero.Star, "ui/fellowstar", "Fellow_star0");
        UIUtility.FillFellowMark(Hero, Body.Find<Picture>("GrpLeft/SAB"));
        // Until his picture has come, nobody else stands there.
        Looks.Put(Body.Find<Picture>("GrpLeft/HeroPaint"), "res/heropaint", $"role-{Hero.ID}");
        UIUtility.FillFellowName(Hero, Body.Find<Label>("GrpLeft/Name"));
        Values("ImgFrame/GrpAttribute", id => before[id], id => $"+{before.GetDeltaAttr(id)}");
        Text("ImgBGFight/GrpAmount/Text", $"{before.Power} {Toned.Change(Hero.CompareCombatPower - before.Power)}");
        if (Hero.Star > 0)
            Page.Later(0.7f, () => Page.ShowEffect("fx_StarUpUIPage_1_prefab", Body.Find("GrpStar")?.Children[(Hero.Star - 1) % 6], 1));
    }

    [Click("BtnClose")]
    void OnClickCloseStarUpPage()
    {
        Hide();
        CheckRelationActive();
    }

    /// <summary>A bond of the line-up may have grown with the star, and the cabin in which the hero serves.</summary>
    void CheckRelationActive()
    {
        var (hero, teams) = (Hero, Player.FightTeamData);
        var members = (teams.CurrentActiveTeamPrefab ?? teams.FightTeamPrefabs.FirstOrDefault())?.TeamActors ?? [];
        var bond = members.Any(member => member?.Actor?.FellowRelation?.CurRelationItems.Exists(bond =>
            bond.RelationItemID == hero.ID && bond.IsActivated && bond.CurrentRelationAttribute?.Star == hero.Star) == true);
        if (!bond) { TellMaster(); return; }
        // One page collects all of them; the other notice follows it.
        Listen(this, EID_FELLOW_RELATION_ACTIVE_CLOSE, _ => { told?.Invoke(); told = null; });
        told = TellMaster;
        UIManager.Instance.OpenOverlapPage(PAGE_ID_FELLOW_RELATION_STAR_UP_ACTIVE, new() { ["relationItemID"] = hero.ID });

        void TellMaster()
        {
            if (hero.Cabin?.MainFellow?.AdjutantData is { } master && master.BeforeStarMasterLevel < master.CurrentStarMasterLevel)
                UIManager.Instance.OpenOverlapPage(PAGE_ID_STAR_MASTER_LEVEL_UP,
                    new() { ["level_before"] = master.BeforeStarMasterLevel, ["level_after"] = master.CurrentStarMasterLevel });
            hero.Cabin?.MainFellow?.AdjutantData?.Settle();
        }
    }
    Action? told;
}
