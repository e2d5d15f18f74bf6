namespace Velmora.Game;

/// <summary>The captain: name, portrait and frame, which can be changed here, and how far he has come.</summary>
[Page(PAGE_ID_PLAYER_INFOR, "ui/pages:LegionInfoUIPage", Enter.Grow, Leave.Fade, IsTop = true)]
public sealed class UIPlayerInforPage : UIBasePage
{
    const string profile = "GrpLegionPage/", editor = "GrpChangeName/", portraits = "GrpChangePortrait/ImgFrame/",
        frames = "GrpChangePortrainFrame/ImgFrame/";

    [Widget(profile + "ImgPortrait/ImgIcon")] readonly Picture imgPortrait = null!;
    [Widget(profile + "ImgPortrait/ImgPortraitFrame")] readonly Picture imgFrame = null!;
    [Widget(profile + "LblName")] readonly Label lblName = null!;
    [Widget(profile + "NubLegionLevel")] readonly Label lblLevel = null!;
    [Widget(profile + "BarExperience")] readonly Slider barExperience = null!;
    [Widget(profile + "BarExperience/Amount")] readonly Label lblExperience = null!;
    [Widget(profile + "GrpLegionInformation/NubFellowLevelUpperLimit")] readonly Label lblHeroes = null!;
    [Widget(profile + "GrpLegionInformation/NubID")] readonly Label lblAccount = null!;
    [Widget(editor + "InpName")] readonly Field inpName = null!;
    [Widget("GrpChangeName")] readonly Node grpName = null!;
    [Widget("GrpChangePortrait")] readonly Node grpPortraits = null!;
    [Widget("GrpChangePortrainFrame")] readonly Node grpFrames = null!;

    Cells<PortraitItem> faces = null!;
    Cells<FrameItem> edges = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        Choose(null);
        UIUtility.LimitName(inpName, CompanyRules.LongestName);
        faces = Cells<PortraitItem>(portraits + "Mask", face => face.ID, (cell, face) =>
        {
            UIUtility.FillPlayerIcon(face.ID, cell["ImgIcon"]?.Get<Picture>());
            cell.Show("ImgSelectMark", cell.Chosen);
            cell.Tap(() => { if (face.ID != Player.PortraitIconID) Ask(() => Player.RequestChangeHeadId(face.ID)); Choose(null); });
        });
        edges = Cells<FrameItem>(frames + "Mask", frame => frame.ID, (cell, frame) =>
        {
            UIUtility.FillPlayerFrame(frame.ID, cell["ImgFrame"]?.Get<Picture>());
            cell.Show("ImgSelectMark", cell.Chosen);
            cell.Tap(() =>
            {
                if (frame.ID != Player.PortraitFrameIconID) Ask(() => Player.RequestChangeHeadFrame(frame.ID));
                Choose(null);
            });
        });
        Listen(this, EID_UI_REFRESH, _ => Refill(this, Changed));
    }

    protected override void FillContent()
    {
        base.FillContent();
        Fill();
        Show();
    }

    void Fill()
    {
        UIUtility.FillPlayerIcon(Player.PortraitIconID, imgPortrait);
        UIUtility.FillPlayerFrame(Player.PortraitFrameIconID, imgFrame);
        lblName.Text = Player.NickName;
        lblLevel.Text = $"{Player.Level}";
        barExperience.Value = Player.MaxExp > 0 ? (float)Player.CurrentExp / Player.MaxExp : 1;
        lblExperience.Text = Player.MaxExp > 0 ? $"{Player.CurrentExp} / {Player.MaxExp}" : KeywordsMgr.T("HAD_MAX_LEVEL");
        lblHeroes.Text = $"{Player.GetMaxFellowLevel(Player.Level)}";
        lblAccount.Text = Player.Name;
        FillPrice();
    }

    void Changed()
    {
        Fill();
        EventMgr.Raise(EID_PLAYER_INFOR_UPDATE, new JsonValue
        {
            ["LblName"] = Player.NickName, ["ImgIcon"] = Player.PortraitIconID, ["ImgFrame"] = Player.PortraitFrameIconID,
        });
    }

    /// <summary>Shows one of the panels on which something is chosen, or none.</summary>
    void Choose(Node? panel) { foreach (var each in (Node[])[grpName, grpPortraits, grpFrames]) each.Active = each == panel; }

    /// <summary>What the next name costs, or which face is worn, is known when the last choice has been answered.</summary>
    void Open(Node panel, Action fill) => Player.WhenFree(() =>
    {
        if (IsDisposed) return;
        Choose(panel);
        fill();
    });

    [Click(profile + "BtnChangeName")]
    void OnClickBtnChangeName() => Open(grpName, () =>
    {
        inpName.Text = Player.NickName;
        FillPrice();
    });
    void FillPrice()
    {
        var price = RenamePrice.After(Player.ChangeNameNum);
        FillText(grpName, "BtnCommit/Price/LblNumber", price > 0 ? Toned.Price(price, Player.Credit) : "");
        grpName.Find("BtnCommit/Price/ImgIcon")?.Active = price > 0;
    }

    [Click(profile + "BtnChangePortrait")]
    void OnClickBtnChangePortrait() => Open(grpPortraits, () =>
        faces.Show(PortraitData.Instance.Portraits.Where(face => face.IsUnLocked() || Player.HasHead(face.ID)), Player.PortraitIconID));

    [Click(profile + "BtnChangePortraitFrame")]
    void OnClickBtnChangePortraitFrame() => Open(grpFrames, () =>
        edges.Show(PortraitData.Instance.Frames.Where(frame => frame.IsUnLocked()), Player.PortraitFrameIconID));

    [Click(editor + "BtnCommit")]
    void OnClickBtnCommit()
    {
        var wanted = inpName.Text.Trim();
        if (wanted != Player.NickName)
        {
            if (Player.Credit < RenamePrice.After(Player.ChangeNameNum)) { UITipsMgr.Instance.OfferGlints(); return; }
            Ask(() => Player.RequestChangeNickName(wanted));
        }
        Choose(null);
    }

    [Click(editor + "BtnClose")] [Click(portraits + "BtnClose")] [Click(frames + "BtnClose")] void OnClickBtnCancel() => Choose(null);

    [Click(profile + "BtnSettings")] void OnClickSettings() => Pages.OpenOverlapPage(PAGE_ID_SETTINGS);

    [Click(profile + "BtnLeave")]
    void OnClickLeave() =>
        Pages.Confirm(KeywordsMgr.T("CITY_LEAVE"), () => GameMgr.Instance.HandleLogout(), "CITY_LEAVE_YES", "CITY_LEAVE_NO");
}
