namespace Velmora.Game;

// The badge of the guild.
partial class UIGuildHallPage
{
    int mCurLogoID;

    void InitLogo() => SetButtonEventListener(GrpLogo.Find<Button>("ImgFrame/BtnClose"), () => GrpLogo.Active = false);

    [Click(drawer + "BtnChange")]
    void OnClickChangeLogo()
    {
        if (Guilds.CurGuildItem is not { } guild) return;
        mCurLogoID = guild.IconId;
        GrpLogo.Active = true;
        FillLogos();
    }

    void FillLogos()
    {
        UIUtility.FillGuildIcon(mCurLogoID, GrpLogo.Find<Picture>("ImgFrame/ImgNow"));
        var list = GrpLogo.Find("ImgFrame/GrpChange/List")!;
        var (open, locked, own) = (list.Find("GrpUnlock")!, list.Find("GrpLock")!, Guilds.CurGuildItem?.IconId);
        open.Active = locked.Active = false;
        GrpLogo.Find("ImgFrame/LblOurs")?.Active = mCurLogoID == own;
        // Those that can be had come first, the newest of them before the others.
        var icons = PortraitData.Instance.GuildIcons.ToLookup(icon => icon.IsUnLocked());
        foreach (var icon in icons[true].Reverse().Concat(icons[false]))
        {
            var unlocked = icon.IsUnLocked();
            var name = $"IconItem{icon.ID}";
            if (list.Find(name) is not { } item) (item = (unlocked ? open : locked).Copy(list)).Name = name;
            item.Active = true;
            UIUtility.FillGuildIcon(icon, item.Find<Picture>("ImgLogo"));
            item.Find("ImgLogo/ImgBar")?.Active = icon.ID == own;
            item.Find("ImgSelect")?.Active = icon.ID == mCurLogoID;
            FillText(item, "LblLevel", icon.Des);
            SetButtonEventListener(item.Get<Button>(), () =>
            {
                if (!icon.IsUnLocked()) { Pages.MessagePopUp(icon.UnLockDes); return; }
                mCurLogoID = icon.ID;
                FillLogos();
            });
        }
    }

    /// <summary>The colour stays as it is.</summary>
    [Click("GrpLogo/ImgFrame/BtnGO")]
    void OnClickSaveLogo()
    {
        if (Guilds.CurGuildItem is not { } guild) return;
        if (mCurLogoID == guild.IconId
            || Ask(() => guild.RequestSetGuild(GuildItem.SET_TYPE_ICON, mCurLogoID, guild.ColorId)) == RPCCallRecord.Sent)
            GrpLogo.Active = false;
    }
}
