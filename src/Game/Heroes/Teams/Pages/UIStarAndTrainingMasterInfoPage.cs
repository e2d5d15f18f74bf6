namespace Velmora.Game;

/// <summary>
/// A ladder of the cabins: what each of the four brings to it, the step that is reached, and what the next one takes and gives.
/// </summary>
[Page(PAGE_ID_STAR_TRAINING_MASTER, "ui/equipment:StarAndTrainMasterUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIStarAndTrainingMasterInfoPage : UIBasePage
{
    [Opened("type")] readonly int kind;
    [Opened("fellow", "fellowID")] readonly PlayerActor hero = null!;
    // Those of another captain's hero can only be looked at.
    [Opened("fellow")] readonly PlayerActor? stranger;

    const string frame = "ImgFrame/", ladder = frame + "GrpAttribute/";

    Cells<AdjutantCabinItem> cabins = null!;
    Cells<(string Name, string Amount)> now = null!, next = null!;
    FellowAdjutant mates = null!;
    bool Stars => kind == FellowAdjutant.MASTER_TYPE_STAR;
    bool IsOwn => stranger is null;

    string Key(string train, string star) => KeywordsMgr.T(Stars ? star : train);

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (hero.AdjutantData is { } set) mates = set; else Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cabins = Cells<AdjutantCabinItem>(frame + "GridContent", cabin => cabin.CabinID, FillInfo);
        now = Gifts("GrpBefore");
        next = Gifts("GrpAfter");
        Refills(FillAll, EID_ADJUTANT_FELLOW_CHANGE, EID_ADJUTANT_CABIN_LEVEL_UP);

        Cells<(string, string)> Gifts(string place) =>
            Cells<(string Name, string Amount)>(ladder + "Mask/List/" + place, gift => gift.Name, (cell, gift) =>
        {
            cell.Text("LblProperty", gift.Name);
            cell.Text("LblAmount", gift.Amount.Trim());
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
    }

    void FillAll()
    {
        FillText(Template, frame + "Title/Text", Key("MSG_MASTER_ADJUTANT_TRAIN", "MSG_MASTER_ADJUTANT_STAR"));
        cabins.Show(mates.CurAdjutantCabinItems?.OfType<AdjutantCabinItem>() ?? []);
        var (steps, level) = Stars ? (mates.StarMasterList, mates.CurrentStarMasterLevel)
            : (mates.TrainMasterList, mates.CurrentTrainMasterLevel);
        var title = Key("MSG_MASTER_ADJUTANT_TRAIN_LEVEL", "MSG_MASTER_ADJUTANT_STAR_LEVEL");
        FillText(Template, ladder + "TitleBefore",
            level == 0 ? Key("MSG_ADJUTANT_TRAIN_MASTER_ACTIVE", "MSG_ADJUTANT_STAR_MASTER_ACTIVE") : title.Fill(level));
        FillText(Template, ladder + "TitleAfter",
            level == steps.Length ? Key("MSG_ADJUTANT_TRAIN_MASTER_MAX", "MSG_ADJUTANT_STAR_MASTER_MAX") : title.Fill(level + 1));
        FillText(Template, frame + "LblNeed", level == steps.Length ? "" : steps[level].Needs);
        now.Show(Given(level));
        next.Show(Given(level + 1));

        IEnumerable<(string, string)> Given(int level) =>
            AdjutantMaster.GetAttributeNameList(level, steps).Zip(AdjutantMaster.GetAttributeCountList(level, steps));
    }

    void FillInfo(Cell cell, AdjutantCabinItem cabin)
    {
        // Stars are won by the mates, steps of training by their cabins.
        var (mate, room) = (Stars ? cabin.AdjutantFellow : null, cell["ImgCabin"]?.Get<Picture>());
        cell.Show("GrpFellow", mate is not null);
        cell.Show("ImgCabin", mate is null);
        HeroCard.Fill(cell["GrpFellow"], mate);
        if (Stars) UIUtility.FillCabinBg(cabin, room); else UIUtility.FillCabinItem(cabin, room);
        UIUtility.FillCabinName(cabin, cell["Name"]?.Get<Label>());
        cell.Tap(() => { if (IsOwn) OnBtnCabinItemInfo(cell.Index, mate); });
    }

    void OnBtnCabinItemInfo(int place, PlayerActor? mate)
    {
        if (!Stars) Pages.OpenOverlapPage(PAGE_ID_ADJUTANT_APPOINTMENT_INFO, new() { ["fellowID"] = hero.ID, ["cabinIndex"] = place });
        else if (mate is not null)
            Pages.OpenPage(PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = mate.ID, ["opentype"] = 1, ["skipCloseAnimation"] = true });
        else if (Player.FightTeamData.Shown is { } team
            && Array.FindIndex(team.TeamActors, member => member?.ActorId == hero.ID) is >= 0 and var member)
            Pages.OpenOverlapPage(PAGE_ID_FELLOW_CHANGE, new()
            {
                ["Adjutant"] = true, ["mPrevAdjutantId"] = 0, ["mTeamIndex"] = team.TeamIndex, ["mTeamMemberIndex"] = member,
                ["mCabinIndex"] = place, ["mFellowId"] = hero.ID,
            });
    }
}
