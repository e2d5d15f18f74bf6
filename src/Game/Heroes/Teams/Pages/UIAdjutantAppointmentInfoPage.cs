namespace Velmora.Game;

/// <summary>One cabin of a hero in the line-up: who serves there, what that gives, and what would make the cabin better.</summary>
[Page(PAGE_ID_ADJUTANT_APPOINTMENT_INFO, "ui/adjutant:AdjutantAppointmentInfoUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIAdjutantAppointmentInfoPage : UIBasePage
{
    [Opened("fellowID")] readonly int id;
    [Opened("cabinIndex")] readonly int position;

    const string frame = "ImgFrame/", left = frame + "GrpLeft/", right = frame + "GrpRight/", better = right + "NoMax/";

    [Widget(left + "BtnCabin")] readonly Node btnCabin = null!;
    [Widget(left + "GrpFellowUp")] readonly Node grows = null!;

    static FellowData Roster => Player.FellowInventory;

    Cells<ItemData> materials = null!;
    CabinRaisedPanel raised = null!;
    (int Team, int Member, int Position) place;
    PlayerActor hero = null!;
    AdjutantCabinItem cabin = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        var team = Player.FightTeamData.Shown;
        var member = Array.FindIndex(team?.TeamActors ?? [], member => member?.ActorId == id);
        // Only whoever stands in the line-up has cabins.
        if (member < 0 || Roster.GetFellow(id) is not { } found
            || found.AdjutantData?.CurAdjutantCabinItems?.ElementAtOrDefault(position) is not { } item)
        {
            Close();
            return;
        }
        (hero, cabin, place) = (found, item, (team!.TeamIndex, member, position));
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        materials = Cells<ItemData>(better + "GridContent", item => item.ID, (cell, item) => CostCell.Fill(cell.Node, item));
        Listen(this, EID_ADJUTANT_FELLOW_CHANGE, e =>
        {
            if (e.Code != 0) return;
            if (cabin.AdjutantFellow is null) { Close(); return; }
            Refill(this, FillAll);
            TellSteps(stars: true);
        });
        raised = new(this, closed: () => TellSteps(stars: false));
        Listen(this, EID_ADJUTANT_CABIN_LEVEL_UP, e =>
        {
            if (e.Code != 0) return;
            Refill(this, FillAll);
            raised.Show(cabin, PageBody!);
        });
        foreach (var type in (int[])[EID_UI_FELLOW_DETAIL_CLOSE, EID_UI_REFRESH]) Listen(this, type, _ => Refill(this, FillAll));
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
    }

    void FillAll()
    {
        FillLeft();
        FillRight();
    }

    static string Percent(AttributeStruct bonus) => bonus.IsShare ? FormattableString.Invariant($"{bonus.AttributeValue / 100f:0.00}%")
        : $"{bonus.AttributeValue}";

    void FillLeft()
    {
        var (mate, attribute) = (cabin.AdjutantFellow, EquipAttributeDate.GetAttrName(cabin.CurrentAttribute.AttributeType));
        FillText(Template, frame + "Title/Text", cabin.Name);
        FillText(Template, frame + "CalculationFormula", hero.Name + KeywordsMgr.T("MSG_ADJUTANT_CALCULATION_FORMULA")
            .Fill(mate is null ? KeywordsMgr.T("MSG_ADJUTANT_PALYER_IS_NULL") : cabin.GetAddAttributeDes(),
                attribute.ToLowerInvariant(), cabin.Name));
        btnCabin.Find("ImgNo")?.Active = mate is null;
        UIUtility.FillCabinBg(cabin, btnCabin.Find<Picture>("ImgNo/ImgCabin"));
        btnCabin.Find("ImgNo/Image")?.Active = Roster.GetFreeFellowNum() > 0;
        btnCabin.Find("GrpFellow")?.Active = mate is not null;
        HeroCard.Fill(btnCabin.Find("GrpFellow"), mate);
        FillGrowth(mate);
        Template.Find(left + "GrpButton")?.Active = mate is not null;
        FillText(Template, left + "FellowName", mate is null ? KeywordsMgr.T("MSG_ADJUTANT_NEED_ADJUTNT") : Quality.Coloured(mate));
        FillText(Template, left + "Value",
            mate is null ? "" : $"{attribute} {(int)mate.GetOwnAttr(cabin.CurrentAttribute.AttributeType)}");
    }

    /// <summary>Whoever can rise now is a tap away from it.</summary>
    void FillGrowth(PlayerActor? mate)
    {
        var (star, quality) = (mate is not null && RedPointMgr.Lit(ERD_FELLOW_START_UP, mate.ID),
            mate is not null && RedPointMgr.Lit(ERD_FELLOW_QUALITY_UP, mate.ID));
        grows.Active = star || quality;
        grows.Find("Star")?.Active = star;
        grows.Find("Quality")?.Active = !star;
    }
    [Click(left + "GrpFellowUp")]
    void OnClickUpButton() { if (cabin.AdjutantFellow is { } mate) OpenMate(mate, grows.Find("Star") is { Active: true } ? 1 : 0); }
    static void OpenMate(PlayerActor mate, int part) =>
        Pages.OpenPage(PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = mate.ID, ["opentype"] = part, ["skipCloseAnimation"] = true });

    ItemData[] Needs => [.. cabin.NeedMoney is { } money ? (ItemData[])[money] : [], .. cabin.NeedMaterial];

    void FillRight()
    {
        var highest = cabin.Level >= cabin.MaxLevel;
        FillText(Template, right + "Level", Quality.Coloured(cabin.LevelName.Trim(), cabin.Quailty));
        var (now, next) = (cabin.CurrentAttribute, cabin.NextAttribute);
        FillText(Template, right + "Effect", Percent(now));
        var more = next with { AttributeValue = next.AttributeValue - now.AttributeValue };
        FillText(Template, right + "Next", highest ? "" : $"+{Percent(more)}");
        Template.Find(right + "Max")?.Active = highest;
        Template.Find(right + "NoMax")?.Active = !highest;
        if (highest) return;
        materials.Show(Needs);
        var ready = Player.Level >= cabin.NextNeedLevel;
        Template.Find(better + "BtnGo")?.Active = ready;
        Template.Find(better + "BtnNo")?.Active = !ready;
        FillText(Template, better + "BtnGo/Text", KeywordsMgr.T(cabin.IsEvolution ? "MSG_ADJUTANT_EVOLUTION" : "MSG_ADJUTANT_LEVEL_UP"));
        FillText(Template, better + "BtnNo/Text", KeywordsMgr.T("MSG_ADJUTANT_CABIN_UP_NEED_LEVEL").Fill(cabin.NextNeedLevel));
    }

    [Click(better + "BtnGo")]
    void OnBtnLevelUp()
    {
        if (Costs.Missing(Needs) is { } lack) { lack.Offer(); return; }
        AskAndWait(() => cabin.RequestLevelUp(place.Team, place.Member, place.Position));
    }

    /// <summary>All cabins together have reached another step: by the stars of the mates, or by their own levels.</summary>
    void TellSteps(bool stars)
    {
        if (hero.AdjutantData is not { } all) return;
        if (stars && all.BeforeStarMasterLevel < all.CurrentStarMasterLevel)
            Told(PAGE_ID_STAR_MASTER_LEVEL_UP, all.BeforeStarMasterLevel, all.CurrentStarMasterLevel);
        if (!stars && all.BeforeTrainMasterLevel < all.CurrentTrainMasterLevel)
            Told(PAGE_ID_TRAIN_MASTER_LEVEL_UP, all.BeforeTrainMasterLevel, all.CurrentTrainMasterLevel);
        (all.BeforeStarMasterLevel, all.BeforeTrainMasterLevel) = (all.CurrentStarMasterLevel, all.CurrentTrainMasterLevel);

        static void Told(int page, int before, int now) =>
            Pages.OpenOverlapPage(page, new() { ["level_before"] = before, ["level_after"] = now });
    }

    void ChooseMate() => Pages.OpenOverlapPage(PAGE_ID_FELLOW_CHANGE, new()
    {
        ["Adjutant"] = true, ["mPrevAdjutantId"] = cabin.AdjutantFellowID, ["mTeamIndex"] = place.Team,
        ["mTeamMemberIndex"] = place.Member, ["mCabinIndex"] = place.Position, ["mFellowId"] = hero.ID,
    });

    [Click(left + "BtnCabin")]
    void OnBtnChooseAdjutant()
    {
        if (cabin.AdjutantFellow is { } mate) OpenMate(mate, 1); else ChooseMate();
    }
    [Click(left + "GrpButton/BtnChange")] void OnBtnChangeAdjutant() => ChooseMate();
    [Click(left + "GrpButton/BtnDown")]
    void OnBtnCancelAdjutant() =>
        Ask(() => hero.AdjutantData!.RequestEditCabin(place.Team, place.Member, place.Position, 0, cabin.AdjutantFellowID));

    public override int Close(JsonValue? parameter = null)
    {
        if (IsOpened) EventMgr.Raise(EID_ADJUTANT_CABIN_CLOSE, 0);
        return base.Close(parameter);
    }
}
