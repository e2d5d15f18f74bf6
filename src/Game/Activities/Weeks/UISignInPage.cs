/*
 * Shows the month's sign-in board and sends off the player's claims. FillContent asks for fresh
 * data but fills the page at once from what SignInMgr holds; the events bound in InitializePage
 * bring Fill round again. Fill writes the labels, then leaves chests to FillChest and squares to
 * FillDay. Taps on either go through IsOfLastMonth before anything is claimed, and OnFrame watches
 * for a change of date while the page is shown.
 */
namespace Velmora.Game;

/// <summary>
/// The almanac: a square for each day of the month, a stamp on each that was
/// claimed, chests for many visits, and the guest whom the month brings.
/// </summary>
[Page(PAGE_ID_SIGN_IN, "ui/activity:SignUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UISignInPage : UIBasePage
{
    [Widget("GrpFrame/GrpKeepsakes")] readonly Node grpKeepsakes = null!;

    Cells<SignInItem> days = null!;
    /// <summary>
    /// Number of the square tapped last, counted from 1; the initial 0 matches no square. FillDay
    /// reads it on the next refill.
    /// </summary>
    int mSignDay;
    DateTime today;

    static SignInMgr Signs => Player.SignIn;

    protected override void InitializePage()
    {
        base.InitializePage();
        days = Cells<SignInItem>("GrpFrame/Mask", day => day.Cnt, FillDay, "Day");
        Refills(Fill, EID_ON_GET_SIGN_IN, EID_FRESH_SIGN_IN, EID_GET_SIGN_DAYS_PRIZE);
    }

    protected override void FillContent()
    {
        base.FillContent();
        // Set here so that OnFrame doesn't take the opening itself for a new day and ask twice.
        today = TimeSync.LocalToday;
        Ask(Signs.RequestSignInInfo);
        Fill();
        Show();
    }

    void Fill()
    {
        var month = TimeSync.LocalDateTime;
        FillText(Template, "GrpFrame/LblMonth", month.ToString("MMMM", System.Globalization.CultureInfo.InvariantCulture));
        FillText(Template, "GrpFrame/GrpChest/LblDays", KeywordsMgr.T("SIGN_DAYS").Fill(Signs.Sign_days.Count));
        for (var place = 0; place < SignInMgr.ChestDays.Length; place++) FillChest(place);
        days.Show(Signs.SignInList);
        // The month's guest is whoever's keepsakes lie on most days.
        var soul = Signs.SignInList.Select(day => day.Item).FirstOrDefault(item => item?.Type == (int)EItemType.SOUL);
        grpKeepsakes.Active = soul is not null;
        if (soul is null) return;
        // A needed count of zero or less means no more are wanted; it is kept out of the division,
        // and the bar stands full. With 15 held of 60 the bar shows 0.25; with 80 of 60 it stops
        // at 1, though the label reads 80/60.
        var hero = soul.ID - PlayerActorUtil.SoulOffset;
        var (held, needed) = (Player.Inventory.GetItemQuantity(soul.ID), PlayerActorUtil.GetSoulWanted(hero));
        Looks.Put(Template.Find<Picture>("GrpFrame/GrpGuest/ImgGuest"), "res/heropaint", $"role-{hero}", null);
        FillText(grpKeepsakes, "LblGuest", DataTableMgr.Instance.GetRoleTable(hero)?.Name);
        var aboard = Player.FellowInventory.ContainsID(hero);
        FillText(grpKeepsakes, "LblUse", needed <= 0 ? "" : KeywordsMgr.T(aboard ? "SIGN_GUEST_STAR" : "SIGN_GUEST").Fill(needed));
        grpKeepsakes.Find<Slider>("Bar")?.Value = needed <= 0 ? 1 : Math.Min((float)held / needed, 1);
        FillText(grpKeepsakes, "Bar/Amount", $"{held}/{(needed <= 0 ? KeywordsMgr.T("MSG_SHOP_STAR_MAX") : needed)}");
    }

    /// <summary>
    /// One index picks the node, the day and the entry in Signs.Chest. If that list is too short,
    /// the chest stays grey and a tap does nothing. BoxOpening counts as already emptied.
    /// </summary>
    void FillChest(int place)
    {
        var (button, day) = (Template.Find($"GrpFrame/GrpChest/Chest{place}")!, SignInMgr.ChestDays[place]);
        var chest = Signs.Chest.ElementAtOrDefault(place);
        button.Find("ImgEmptied")?.Active = chest?.State == BoxData.BoxOpening;
        button.Find<Picture>("ImgIcon")?.Grey = chest?.State != BoxData.BoxCanOpen;
        button.Find("Ready")?.Active = chest?.State == BoxData.BoxCanOpen;
        SetButtonEventListener(button.Get<Button>(), () =>
        {
            if (chest is null || IsOfLastMonth()) return;
            if (chest.State == BoxData.BoxCanOpen) Ask(() => Signs.RequestSignInPrize(day));
            else Pages.MessagePopUp(chest.State == BoxData.BoxOpening ? KeywordsMgr.T("MSG_SIGNIN_HAVEGET")
                : KeywordsMgr.T("SIGN_CHEST").Fill(day));
        });
    }

    void FillDay(Cell cell, SignInItem day)
    {
        cell.Text("LblDay", cell.Index + 1);
        var open = day.State is SignInMgr.State_CanSign or SignInMgr.State_CanSignAgain;
        void Tap() => OnClickSignInItem(day, cell.Index + 1);
        // The gift covers most of its square. While it waits, a tap takes it; otherwise it tells what it is.
        if (day.Item is not null) ItemCell.Fill(cell["GrpItem"]!, day.Item, tap: open ? Tap : null);
        cell.Show("GrpDouble", day.DoubleNumber != 0);
        cell.Text("GrpDouble/Double", KeywordsMgr.T("MSG_SIGNIN_DOUBLE").Fill(day.Vip));
        cell.Show("Effect", open);
        cell.Show("ImgUnsigh", open);
        cell.Show("Replenishment", day.State == SignInMgr.State_CanSignAgain);
        cell.Show("ImgAlpha", day.State == SignInMgr.State_Signed);
        if (cell.Index + 1 != mSignDay) cell["ImgAlpha/ImgSighed"]?.Get<Animator>()?.Play("Down", 1);
        cell.Tap(Tap);
    }

    /// <summary>Whoever touches a month that is over turns its page.</summary>
    bool IsOfLastMonth()
    {
        if (Signs.GetInfoMonth == TimeSync.LocalDateTime.Month) return false;
        Pages.MessagePopUp(KeywordsMgr.T("MSG_SIGNIN_NEW_MONTH"));
        Close();
        return true;
    }

    void OnClickSignInItem(SignInItem day, int number)
    {
        if (IsOfLastMonth()) return;
        // Kept before the request goes out, so that the refill after the answer can tell this
        // square from the others.
        mSignDay = number;
        switch (day.State)
        {
            case SignInMgr.State_CanSign: Ask(() => Signs.RequestSignIn(0)); break;
            case SignInMgr.State_CanSignAgain: Ask(() => Signs.RequestSignIn(number)); break;
            case SignInMgr.State_Signed: Pages.MessagePopUp(KeywordsMgr.T("MSG_SIGNIN_HAVEGET")); break;
            default: Pages.MessagePopUp(KeywordsMgr.T("MSG_SIGNIN_NEEDDAYS").Fill(number)); break;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The date moves on before anything is asked, so each new day is handled once, not on
        // every frame. When the month has changed too, nothing is asked; the next tap on a square
        // or chest closes the page.
        if (!IsShow || today == TimeSync.LocalToday) return;
        // Midnight brings the next gift. That of another month needs another page.
        today = TimeSync.LocalToday;
        if (Signs.GetInfoMonth == today.Month) Ask(Signs.RequestSignInInfo);
    }

    [Click("GrpFrame/BtnClose")] [Click("BtnClose")] void OnClickClose() => Close();
}
