namespace Velmora.Game;

/// <summary>Sound, picture and the account. What is changed here counts at once and is kept when the page closes.</summary>
[Page(PAGE_ID_SETTINGS, "ui/pages:SettingsUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UISettingsPage : UIBasePage
{
    const string frame = "ImgFrame/", password = "GrpPassword/GrpFrame/", gift = "GrpGift/GrpFrame/";
    const int shortest = 4;

    [Widget(frame + "GrpMusic")] readonly Node grpMusic = null!;
    [Widget(frame + "GrpSound")] readonly Node grpSound = null!;
    [Widget(frame + "GrpPicture/Tab{i}", Count = 3)] readonly Toggle[] qualities = [];
    [Widget(frame + "LblGuest")] readonly Node lblGuest = null!;
    [Widget(frame + "LblHarbour")] readonly Label lblHarbour = null!;
    [Widget("GrpPassword")] readonly Node grpPassword = null!;
    [Widget(password + "InpPassword")] readonly Field inpPassword = null!;
    [Widget(password + "InpAgain")] readonly Field inpAgain = null!;
    [Widget(password + "LblProblem")] readonly Label lblProblem = null!;
    [Widget("GrpGift")] readonly Node grpGift = null!;
    [Widget(gift + "InpCode")] readonly Field inpCode = null!;
    [Widget(gift + "LblProblem")] readonly Label lblUnknown = null!;

    static MusicMgr? Music => MusicMgr.Instance;

    protected override void InitializePage()
    {
        base.InitializePage();
        Loudness(grpMusic, Music?.MusicVolume ?? 0, Music?.MuteMusic == true, loud => Music?.MusicVolume = loud,
            mute => Music?.MuteMusic = mute);
        Loudness(grpSound, Music?.SoundVolume ?? 0, Music?.MuteSound == true, loud => Music?.SoundVolume = loud,
            mute => Music?.MuteSound = mute);
        for (var i = 0; i < qualities.Length; i++)
        {
            var (level, toggle) = (i, qualities[i]);
            toggle.Interactable = GameSettings.Instance.IsGraphicLevelValid(level);
            toggle.Node.Find("ImgLock")?.Active = !toggle.Interactable;
            toggle.IsOn = level == GameSettings.Instance.GraphicLevel;
            SetToggleEventListener(toggle, on => { if (on) UIUtility.SetGameGraphicQuality(level); });
        }
        Listen(this, EID_SEND_GIFT_CODE, e => OnGift(e.Code));
    }

    void Loudness(Node row, float volume, bool mute, Action<float> set, Action<bool> silence)
    {
        var (slider, toggle) = (row.Find<Slider>("Slider")!, row.Find<Toggle>("Toggle")!);
        (slider.Value, toggle.IsOn) = (volume, !mute);
        Tell(volume);
        slider.Changed.Add(loud => { set(loud); Tell(loud); });
        SetToggleEventListener(toggle, on => silence(!on));

        void Tell(float loud) => FillText(row, "LblValue", $"{MathF.Round(loud * 100)}");
    }

    protected override void FillContent()
    {
        base.FillContent();
        Fill();
        Show();
    }

    void Fill()
    {
        var guest = Player.IsGuest;
        lblGuest.Active = guest;
        lblHarbour.Node.Active = !guest;
        lblHarbour.Text = Player.CurServer?.ServerName ?? "";
        FillText(Template, frame + "LblAccount", Player.Name);
        FillText(Template, frame + "LblVersion", KeywordsMgr.T("SETTINGS_VERSION").Fill(Constants.GetFullVersion()));
        FillText(Template, frame + "LblNumber", KeywordsMgr.T("SETTINGS_NUMBER").Fill(Player.ID));
        FillText(Template, frame + "BtnPassword/Text", KeywordsMgr.T(guest ? "SETTINGS_PASSWORD_GUEST" : "SETTINGS_PASSWORD_NEW"));
        UIUtility.SyncSetImage(Template.Find<Picture>(frame + "ImgHead"), Looks.Heroes, $"picon-{Player.PortraitIconID}");
    }

    [Click(frame + "BtnAgreement")] void OnClickAgreement() => Pages.OpenOverlapPage(PAGE_ID_AGREEMENT);

    [Click(frame + "BtnPassword")]
    void OnClickPassword()
    {
        inpPassword.Text = inpAgain.Text = lblProblem.Text = "";
        FillText(Template, password + "LblName", Player.Name);
        grpPassword.Active = true;
    }
    [Click(password + "BtnClose")] void OnClosePassword() => grpPassword.Active = false;

    [Click(password + "BtnCommit")] [Click(password + "InpPassword")] [Click(password + "InpAgain")]
    void OnKeepPassword()
    {
        if (inpPassword.Text.Length < shortest) lblProblem.Text = KeywordsMgr.T("LOGIN_PASSWORD_SHORT");
        else if (inpPassword.Text != inpAgain.Text) lblProblem.Text = KeywordsMgr.T("SETTINGS_PASSWORDS_DIFFER");
        else if (!IsServing)
        {
            var wait = Ask(Asking.Begin);
            Run(Player.ChangePassword(inpPassword.Text, done =>
            {
                wait.End(0);
                if (!done) { lblProblem.Text = KeywordsMgr.T("SETTINGS_PASSWORD_FAILED"); return; }
                grpPassword.Active = false;
                Fill();
                Pages.MessagePopUp(KeywordsMgr.T("SETTINGS_PASSWORD_KEPT").Fill(Player.Name));
            }));
        }
    }

    [Click(frame + "BtnAccount")]
    void OnClickAccount() => Pages.Confirm(KeywordsMgr.T(Player.IsGuest ? "SETTINGS_GUEST_LEAVES" : "SETTINGS_ACCOUNT_LEAVES"),
        () => GameMgr.Instance.HandleLogout());

    [Click(frame + "BtnGift")]
    void OnClickGift()
    {
        inpCode.Text = lblUnknown.Text = "";
        grpGift.Active = true;
    }
    [Click(gift + "BtnClose")] void OnCloseGift() => grpGift.Active = false;
    [Click(gift + "BtnCommit")] [Click(gift + "InpCode")]
    void OnOpenGift() { if (inpCode.Text.Length > 0) Ask(() => Player.RequestSendGiftCode(inpCode.Text)); }

    void OnGift(int code)
    {
        if (code == 0) { grpGift.Active = false; return; }
        if (code < 0) return;
        Refused.Say();
        lblUnknown.Text = KeywordsMgr.T("SETTINGS_GIFT_UNKNOWN");
    }

    public override void Hide()
    {
        if (IsShow) GameSettings.Instance.Save();
        base.Hide();
    }
}

/// <summary>What holds aboard every ship. Whoever opens it with "asks" finds the answer in <see cref="GameMgr.AgreeProtocal"/>.</summary>
[Page(PAGE_ID_AGREEMENT, "ui/login:AgreementUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIAgreementPage : UIBasePage
{
    [Opened("asks")] readonly bool asks;

    protected override void FillContent()
    {
        base.FillContent();
        var row = Template.Find("ImgFrame/Mask/List/Item")!;
        foreach (var (i, text) in GameMgr.Instance.GetUserProtocal().Index())
            (i == 0 ? row : row.Copy(row.Parent!)).Get<Label>()!.Text = text;
        Template.Find("ImgFrame/BtnClose")?.Active = !asks;
        Template.Find("ImgFrame/GrpAgree")?.Active = asks;
        Show();
    }

    [Click("ImgFrame/GrpAgree/BtnAgree")]
    void OnClickAgree()
    {
        GameMgr.Instance.AgreeProtocal = true;
        Close();
    }
}
