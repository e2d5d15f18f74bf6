namespace Velmora.Game;

/// <summary>Helping hands: whose heroes are in the yard just now, and who has helped whom.</summary>
[Page(PAGE_ID_GUILD_ACCELERATED_TRAINING, "ui/guild:GuildMemberAccelerationUIPage", Enter.Fade, Leave.AtOnce, IsTop = true,
    IsShow3DBackground = false)]
public sealed class UIGuildAcceleratedTrainingPage : GuildRoomPage
{
    const string root = "DonatePart/ImgFrame/", face = "Image/FellowBG/";

    [Widget("DonatePart/ImgFrame")] readonly Node mRoot = null!;
    Cells<GuildMemberData> members = null!;
    Cells<SpeedUpRecord> records = null!;

    static GuildTrainingData? Yard => Guild?.TrainingData;

    protected override void InitializePage()
    {
        base.InitializePage();
        members = Cells<GuildMemberData>(root + "Scroll", member => member.ID, FillMember, "Member");
        records = Cells<SpeedUpRecord>(root + "item0/Scroll/List", record => record,
            (cell, record) => cell.Text("Donate", Told(record)), "Item");
        Refills(FillPage, EID_GET_TRAIN_ACCELERATE_INFO);
        // Somebody else has begun to train.
        Listen(this, EID_Guild_Info, e => { if (e.Code == 0) Yard?.AskWhoTrains(); }, When.Shown);
        Each(1, Countdown);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Yard!.AskWhoTrains);
        FillPage();
        Show();
    }

    internal static string Told(SpeedUpRecord record) =>
        KeywordsMgr.T(record.Type == SpeedUpRecord.HelpedMe ? "MSG_GUILD_TRAIN_ACCELERATED_NAME" : "MSG_GUILD_MY_TRAIN_ACCELERATED_MEMBER")
            .Fill(PlayerText.Defuse(record.NickName));

    void FillPage()
    {
        if (Yard is not { } yard) { Close(); return; }
        var left = GuildRules.MostHelp - yard.AcceleratedOtherNum;
        FillText(mRoot, "item0/Text",
            KeywordsMgr.T(left > 0 ? "MSG_GUILD_TRAIN_ACCELERATED_COUNT" : "MSG_GUILD_TRAIN_ACCELERATED_COUNT_RED").Fill(left));
        // Each help changes who is done first.
        members.Update(yard.TrainingMember);
        records.Show(yard.SpeedUpRecords);
        mRoot.Find("NoMemberRecord")?.Active = yard.TrainingMember.Count == 0 && !yard.IsRequesting;
        mRoot.Find("NoRecord")?.Active = yard.SpeedUpRecords.Count == 0;
    }

    void FillMember(Cell cell, GuildMemberData member)
    {
        UIUtility.FillPortrait(member.IconId, cell[face + "ImgFellow"]?.Get<Picture>());
        UIUtility.FillGuildHonourNameIcon(cell[face + "Honor"]?.Get<Picture>(), member.CurrentHonourData?.Icon ?? "");
        cell.Text("Image/Name", PlayerText.Defuse(member.Name));
        cell.Text("Image/Time", Left(member));
        cell[face + "BtnSpeed"]?.Get<Picture>()?.Grey = member.BeAcceleratedCount >= GuildRules.MostHelp;
        cell.Tap(face + "BtnSpeed", () => Help(this, member));
    }
    static string Left(GuildMemberData member) => TimeLeft.Until(member.TrainEndTime).Clock;

    internal static void Help(UIBasePage page, GuildMemberData? member)
    {
        if (member is null || Yard is not { } yard) return;
        var refusal = member.BeAcceleratedCount >= GuildRules.MostHelp ? "MSG_GUILD_TRAIN_BE_ACCELERATED_NO_NUMBER"
            : yard.AcceleratedOtherNum >= GuildRules.MostHelp ? "MSG_GUILD_TRAIN_ACCELERATED_NO_NUMBER" : null;
        if (refusal is not null)
            Pages.MessagePopUp(KeywordsMgr.T(refusal));
        else page.Ask(() => yard.RequestAccelerateTraining(member.ID));
    }

    void Countdown()
    {
        if (Yard is not { } yard) return;
        // Whoever is done needs no help.
        if (yard.TrainingMember.RemoveAll(member => member.TrainEndTime <= (long)TimeSync.ServerTimeSeconds) > 0) FillPage();
        else foreach (var (place, member) in members.Items.Index()) FillText(members.CellOf(place), "Image/Time", Left(member));
    }

    [Click(root + "item0/BtnAnybody")]
    void OnClickRandomAccelerate()
    {
        var glad = Yard?.TrainingMember.FindAll(member => member.BeAcceleratedCount < GuildRules.MostHelp) ?? [];
        if (glad.Count > 0) Help(this, glad[RandUtils.Rand(0, glad.Count)]);
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_TRAIN_ACCELERATED_NO_PEOPLE"));
    }

    [Click(root + "item0/BtnDonate")] void OnClikDetails() => Pages.OpenOverlapPage(PID_GUILD_ACCELERATION_DETAILS);
    [Click(root + "BtnClose")] void OnClickClose() => Close();
}

/// <summary>Who has helped the captain along, and whom the captain has helped. Thanks are one button away.</summary>
[Page(PID_GUILD_ACCELERATION_DETAILS, "ui/guild:GuildAccelerationDetailsUIPage", Enter.Fade, Leave.AtOnce, IsTop = true,
    IsShow3DBackground = false)]
public sealed class UIGuildAccelerationDetailsPage : GuildRoomPage
{
    [Widget("Center/Tags/Tag{i}", Count = 2)] readonly Toggle[] tags = [];
    [Widget("NoRecord")] readonly Node mRecord = null!;
    Cells<SpeedUpRecord> records = null!;
    int mType = SpeedUpRecord.HelpedMe;

    protected override void InitializePage()
    {
        base.InitializePage();
        records = Cells<SpeedUpRecord>("Scroll", record => record, (cell, record) =>
        {
            cell.Text("Text", UIGuildAcceleratedTrainingPage.Told(record));
            cell.Show("BtnSpeed", record.Type == SpeedUpRecord.HelpedMe && Guild?.GetMember(record.Cid) is not null);
            cell.Tap("BtnSpeed", () => UIGuildAcceleratedTrainingPage.Help(this, Guild?.GetMember(record.Cid)));
        }, "Item");
        Refills(FillPage, EID_GET_TRAIN_ACCELERATE_INFO);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillPage();
        Show();
    }

    void FillPage()
    {
        if (Guild?.TrainingData is not { } yard) { Close(); return; }
        FillText(Template, "Foot/Times/Text",
            KeywordsMgr.T("MSG_GUILD_TRAIN_ACCELERATED_COUNT").Fill(GuildRules.MostHelp - yard.AcceleratedOtherNum));
        records.Show(yard.SpeedUpRecords.Where(record => record.Type == mType));
        mRecord.Active = records.Items.Count == 0;
    }

    // The first tab shows who helped the player.
    [Click("Center/Tags/Tag{i}", Count = 2)]
    void OnTag(int tag)
    {
        if (!tags[tag].IsOn) return;
        mType = SpeedUpRecord.HelpedMe - tag;
        FillPage();
    }
    [Click("BtnClose")] void OnClickClose() => Close();
}
