namespace Velmora.Game;

/// <summary>What makes one week's page differ from the others': its data, its marks, its texts and who waits on the quay.</summary>
/// <param name="Key">Begins the keys of its texts.</param>
/// <param name="Tab">Begins those of what there is to do on a day.</param>
/// <param name="Skin">Begins those of its pictures, which the scripts name.</param>
/// <param name="FirstMark">Of a day; task, gift and offer follow.</param>
sealed record WeekLook(LoginWeek Week, string Key, string Tab, string Skin, int FirstMark, int Hero);

/// <summary>A week aboard: a lamp for each day, and under it a gift, some tasks and a few offers.</summary>
public abstract class UILoginWeekPage : UIBasePage
{
    const int gift = 0, tasks = 1, offers = 2, sections = 3;
    // Marks of a day, in the order of their numbers.
    const int taskMark = 1, giftMark = 2, offerMark = 3;
    const int skinPictures = 10;
    const string shine = "EFX_SevenDayUI02_perfab", somebody = "EFX_SevenDayUI03_perfab";

    [Widget("ImgFrame/GrpPrize")] readonly Node mPrizePart = null!;
    [Widget("ImgFrame/GrpTask")] readonly Node mTaskPart = null!;
    [Widget("ImgFrame/GrpBuy")] readonly Node mBuyPart = null!;
    [Widget("ImgFrame/GrpPrize/BtnGet")] readonly Node btnGet = null!;
    [Widget("ImgFrame/GrpPrize/LblDes")] readonly Label lblDes = null!;
    [Widget("ImgFrame/Time")] readonly Label mLblEndTime = null!;

    Cells<ItemData> gifts = null!;
    Cells<TaskItem> list = null!;
    Cells<SevenDayHalfPriceItem> goods = null!;
    WeekLook look = null!;
    int mCurDay, section, openDay;
    bool setting;
    /// <summary>The gift was taken just now, and its stamp falls.</summary>
    bool stamps;

    private protected abstract WeekLook Look();
    LoginWeek Week => look.Week;
    SevenDaysItem Today => Week.SevenDayInfos[mCurDay - 1];
    Toggle DayTab(int day) => Template.Find<Toggle>($"ImgFrame/Mask/GrpDay/Tab{day - 1}")!;
    Toggle SectionTab(int part) => Template.Find<Toggle>($"ImgFrame/GrpTap/Tab{part}")!;

    protected override void InitializePage()
    {
        base.InitializePage();
        look = Look();
        gifts = Cells<ItemData>("ImgFrame/GrpPrize/GrpReward", item => item, FillGift);
        list = Cells<TaskItem>("ImgFrame/GrpTask/Mask", task => task.ID, FillTask);
        goods = Cells<SevenDayHalfPriceItem>("ImgFrame/GrpBuy/Mask", offer => offer.Place, FillOffer);
        for (var day = 1; day <= LoginWeek.Days; day++)
        {
            var chosen = day;
            SetToggleEventListener(DayTab(day), on => { if (on && !setting) Choose(chosen, section); });
            SetButtonEventListener(DayTab(day).Node.Find<Button>("Background"), () => Choose(chosen, section));
        }
        for (var part = 0; part < sections; part++)
        {
            var chosen = part;
            SetToggleEventListener(SectionTab(part), on => { if (on && !setting) Choose(mCurDay, chosen); });
        }
        Listen(this, EID_GET_SEVEN_DAYS_REFRESH, _ => Refill(this, Fill));
        Listen(this, EID_TASK_REWARDED, _ => Refill(this, Fill));
        Listen(this, EID_TASK_LIST_INFO, _ => Refill(this, Fill));
        Refills(AskStatus);
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (!Week.IsOpen) { End(); return; }
        FillText(Template, "ImgFrame/Title/Text", KeywordsMgr.T(look.Key + "_TITLE"));
        FillText(Template, "ImgFrame/GrpScene/Foot/LblPrize", KeywordsMgr.T(look.Key + "_PRIZE"));
        FillText(Template, "ImgFrame/GrpScene/Foot/LblLine", KeywordsMgr.T(look.Key + "_LINE"));
        Dress();
        Looks.Put(Template.Find<Picture>("ImgFrame/GrpScene/Cut/ImgHero"), "res/heropaint", $"role-{look.Hero}", null);
        // Its last day brings a hero.
        if (Week is SevenDaysActivityData) ShowEffect(somebody, Template.Find("ImgFrame/LastDay"));
        AskStatus();
        openDay = Week.OpenDay;
        // Whoever has taken today's gift wants to see what there is to do.
        Choose(openDay, Week.HasGift(openDay) ? tasks : gift);
        Show();
    }

    void AskStatus() => Ask(() => Week.RequestQuestStatus(() => Refill(this, Fill)));

    /// <summary>The weeks share a template; the scripts say which pictures differ.</summary>
    void Dress()
    {
        var package = KeywordsMgr.ActivityBgT("SEVENDAY_ACTIVITY_ATLAS");
        for (var i = 1; i <= skinPictures; i++)
        {
            var (path, name) = (KeywordsMgr.ActivityBgT($"{look.Skin}_BG_PATH_{i}"), KeywordsMgr.ActivityBgT($"{look.Skin}_BG_NAME_{i}"));
            if (package.Length > 0 && path.Length > 0 && name.Length > 0) Looks.Put(Template.Find<Picture>(path), package, name, null);
        }
    }

    void Choose(int day, int part)
    {
        (mCurDay, section, stamps) = (day, part, false);
        if (part == offers && day <= Week.OpenDay) SeenOffers.Add(Week, day);
        Fill();
    }

    void Fill()
    {
        if (mCurDay == 0 || IsDisposed) return;
        setting = true;
        try
        {
            for (var day = 1; day <= LoginWeek.Days; day++)
            {
                DayTab(day).Node.Active = day <= Week.DayCount;
                DayTab(day).IsOn = day == mCurDay;
                DayTab(day).Node.Find("Lock")?.Active = day > Week.OpenDay;
                RedPointMgr.Put(DayTab(day).Node, look.FirstMark, day);
            }
            for (var part = 0; part < sections; part++) SectionTab(part).IsOn = part == section;
        }
        finally { setting = false; }
        foreach (var (part, mark) in ((int, int)[])[(gift, giftMark), (tasks, taskMark), (offers, offerMark)])
            RedPointMgr.Put(SectionTab(part).Node, look.FirstMark + mark, mCurDay);
        string[] titles = ["MSG_SEVEN_WELFARE", look.Tab + mCurDay, "MSG_SEVEN_DISCOUNT"];
        foreach (var (part, title) in titles.Index())
            foreach (var label in (string[])["LblUp", "LblDown"]) FillText(SectionTab(part).Node, label, KeywordsMgr.T(title));
        (mPrizePart.Active, mTaskPart.Active, mBuyPart.Active) = (section == gift, section == tasks, section == offers);
        if (section == gift) FillPrizePart();
        else if (section == tasks) list.Show(Today.TodayTarget);
        else goods.Show(Today.HalfPriceItems);
    }

    void FillPrizePart()
    {
        var come = mCurDay <= Week.OpenDay;
        btnGet.Active = come && !Today.IsGetWelfare;
        lblDes.Node.Active = !come;
        lblDes.Text = KeywordsMgr.T("MSG_SEVEN_LOCK_DES").Fill(mCurDay);
        gifts.Show(Today.WelfareItem);
    }

    void FillGift(Cell cell, ItemData item)
    {
        var thing = VirtualItem.Creator(item);
        ItemCell.Fill(cell.Node, thing);
        cell.Text("LblName", Quality.Coloured(thing));
        cell.Show("Get", Today.IsGetWelfare);
        // Whoever comes back finds it lying there.
        if (Today.IsGetWelfare && !stamps) cell["Get/Image"]?.Get<Animator>()?.Play("Down", 1);
        if (cell.Index > 0) return;
        // The party shows off what can't be taken.
        var waits = Week is PartyDayActivityData ? Today.IsGetWelfare || mCurDay > Week.OpenDay : !Today.IsGetWelfare;
        if (waits) ShowEffect(shine, cell.Node); else cell.Show(shine, false);
    }

    [Click("ImgFrame/GrpPrize/BtnGet")]
    void OnClickGet()
    {
        stamps = true;
        Ask(() => Week.RequestGetSevenDaysWelfare(mCurDay));
    }

    void FillTask(Cell cell, TaskItem task)
    {
        var come = mCurDay <= Week.OpenDay;
        Looks.Put(cell["ImgIcon"]?.Get<Picture>(), "symbols", task.Icon);
        cell.Text("LblName", task.Name);
        var done = task.IsDone ? task.Target : Math.Min(task.Data, task.Target);
        cell.Text("LblTaskState", task.IsDone ? "" : task.GetTaskStatus());
        cell["Bar"]?.Get<Slider>()?.Value = task.Target > 0 ? (float)done / task.Target : 0;
        for (var place = 0; cell[$"GrpRewards/GrpRewardsDetail{place}"] is { } reward; place++)
        {
            reward.Active = place < task.Reward.Length;
            if (reward.Active) ItemCell.Fill(reward, task.Reward[place]);
        }
        cell.Show("BtnGo", come && task.IsClaimable);
        cell.Show("BtnOperating", come && !task.IsDone && TaskWays.Leads(task.Type));
        cell.Show("ImgFinishMark", task.IsGetReward);
        SetButtonEventListener(cell["BtnGo"]?.Get<Button>(),
            () => Ask(() => Week.RequestTaskReward(task, _ => Refill(this, Fill))));
        SetButtonEventListener(cell["BtnOperating"]?.Get<Button>(), () => TaskWays.Go(task.Type, task.Condition));
    }

    void FillOffer(Cell cell, SevenDayHalfPriceItem offer)
    {
        var thing = VirtualItem.Creator(offer.item);
        cell.Text("LblName", thing.Name);
        ItemCell.Fill(cell["ImgItem"]!, thing);
        cell.Text("ImgPriceBeforeBG/PriceAmount", offer.beforePrice);
        cell.Text("ImgPriceAfterBG/PriceAmount", Toned.Short($"{offer.afterPrice}", !offer.isBuy && Player.Credit < offer.afterPrice));
        var buy = cell["BtnBuy"]!;
        var (day, open) = (mCurDay, mCurDay <= Week.OpenDay && !offer.isBuy);
        buy.Active = mCurDay <= Week.OpenDay;
        buy.Get<Button>()!.Interactable = open;
        cell.Text("BtnBuy/Text", KeywordsMgr.T(offer.isBuy ? "MSG_VIP_HAVE_BUY" : "MSG_VIP_CAN_BUY"));
        SetButtonEventListener(buy.Get<Button>(), () =>
        {
            if (Player.Credit < offer.afterPrice) UITipsMgr.Instance.OfferGlints();
            else Ask(() => Week.RequestBuySevenDaysGift(day, offer.Place));
        });
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mCurDay == 0) return;
        var left = Week.CalculationEndTime - TimeSync.LocalDateTime;
        if (left <= TimeSpan.Zero) { End(); return; }
        mLblEndTime.Text = KeywordsMgr.T("MSG_SEVEN_DAY_DATA").Fill(left.Days, left.Hours, left.Minutes, left.Seconds);
        // Midnight brings the next lamp.
        if (Week.OpenDay is var now && now != openDay) { openDay = now; Fill(); }
    }

    /// <summary>Whoever leaves has seen that there are offers, and needn't come back for their mark.</summary>
    public override void Dispose()
    {
        if (!IsDisposed && mCurDay > 0)
        {
            for (var day = 1; day <= openDay; day++) SeenOffers.Add(Week, day);
            RedPointMgr.Changed(ERD_SIGN_IN);
        }
        base.Dispose();
    }

    /// <summary>The week is over.</summary>
    void End()
    {
        mCurDay = 0;
        if (Week is LaterWeek) EventMgr.Raise(EID_REFRESH_SEVERDAY, 0);
        Close();
    }
}

[Page(PAGE_ID_SEVEN_DAYS_ACTIVITY, "ui/activity:SevenDayUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UISevenDaysActivityPage : UILoginWeekPage
{
    private protected override WeekLook Look() =>
        new(Player.SevenDaysData, "WEEK_1", "MSG_SEVEN_DAY_TASK_TAB_", "SEVENDAY_ACTIVITY", ERD_SEVEN_DAY_DAY, 9038);
}

[Page(PAGE_ID_PARTY_DAY, "ui/activity:PartyDayUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIPartyDayActivityPage : UILoginWeekPage
{
    private protected override WeekLook Look() =>
        new(PartyDayActivityData.Instance, "WEEK_2", "MSG_SECOND_WEEK_TASK_TAB_", "", ERD_PARTY_DAY_DAY, 9012);
}

[Page(PAGE_ID_THIRD_WEEK_ACTIVITY, "ui/activity:SevenDayUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIThirdWeekActivityPage : UILoginWeekPage
{
    private protected override WeekLook Look() =>
        new(Player.ThirdWeekActivityData, "WEEK_3", "MSG_THIRD_WEEK_TASK_TAB_", "THIRD_WEEK_ACTIVITY", ERD_THIRD_WEEK_DAY, 9022);
}

[Page(PAGE_ID_FOURTH_WEEK_ACTIVITY, "ui/activity:SevenDayUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIFourthWeekActivityPage : UILoginWeekPage
{
    private protected override WeekLook Look() =>
        new(Player.FourthWeekActivityData, "WEEK_4", "MSG_FOURTH_WEEK_TASK_TAB_", "FOURTH_WEEK_ACTIVITY", ERD_FOURTH_WEEK_DAY, 9020);
}
