namespace Velmora.Game;

/// <summary>
/// Where the player chooses a game server. At the left his own servers, the recommended ones, and one row
/// for each page of eight, the newest first; at the right the servers of the chosen row.
/// </summary>
[Page(PAGE_ID_SERVER_LIST, "ui/servlistpage:ServerListUIPage")]
public sealed class UIServerList : UIBasePage
{
    const int mine = 0, recommended = 1, fixedRows = 2, size = Constants.SERVER_ROWS_PER_PAGE;

    [Widget("ImgServerList/ScrollRectServer/ScrollRectGridServer/itemServer")] readonly Node mLeftServerOrg = null!;
    [Widget("ImgContent/GridServerContent/itemContent")] readonly Node mRightServerOrg = null!;
    [Widget("ImgFrame/BtnClose")] readonly Button close = null!;

    int mLeftToggleIndex = recommended;
    // The player has chosen a row; until then it follows what arrives.
    bool chosen;
    // A page of servers is on its way.
    bool mbRequesting;

    static int PageCount => (Player.ServerCount + size - 1) / size;
    int RowCount => fixedRows + PageCount;
    /// <summary>The page of a row: the first rows show the newest servers.</summary>
    int PageOf(int row) => RowCount - row;

    protected override void InitOpenParam()
    {
        Player.CleanServersData();
        (mLeftToggleIndex, chosen, mbRequesting) = (recommended, false, true);
        Listen(this, EID_GOT_SERVERLIST, OnServerListGot);
        Listen(this, EID_GOT_USERSERVERLIST, OnServersGot);
        Listen(this, EID_GOT_RECOMMEND_SERVER, OnServersGot);
        Listen(this, EID_Data_LocalConfigLoaded, OnServersGot);
        Pages.NetConnectAnim = true;
        Player.NewGetServerUserInfo();
        base.InitOpenParam();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        mLeftServerOrg.Active = mRightServerOrg.Active = false;
        SetButtonEventListener(close, () =>
        {
            EventMgr.Raise(EID_CHANGE_SERVER, 0);
            Close();
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
    }

    void OnServerListGot(CoreEvent e)
    {
        mbRequesting = Pages.NetConnectAnim = false;
        Refill(this, FillAll);
    }
    void OnServersGot(CoreEvent e) { if (e.Code == 0) Refill(this, FillAll); }

    void FillAll()
    {
        if (AssetLoading || !mLeftServerOrg.IsAlive()) return;
        if (!chosen) mLeftToggleIndex = Player.AllUserInfo.Length > 0 ? mine : recommended;
        for (var row = 0; row < RowCount; row++) FillRow(Place(mLeftServerOrg, "ServerRow", row), row);
        HideFrom(mLeftServerOrg, "ServerRow", RowCount);
        var shown = Shown().ToArray();
        foreach (var (index, (server, role)) in shown.Index()) FillServer(Place(mRightServerOrg, "itemContent", index), server, role);
        HideFrom(mRightServerOrg, "itemContent", shown.Length);
    }

    /// <summary>What the chosen row holds; the newest server of a page comes first.</summary>
    IEnumerable<(ServerData Server, TeamData? Role)> Shown() => mLeftToggleIndex switch
    {
        mine => Player.AllUserInfo.Select(role => (role.SvrInfo, (TeamData?)role)),
        recommended => Player.RecommendServerList.Select(server => (server, (TeamData?)null)),
        var row => (Player.GetServersByRow(PageOf(row)) ?? []).Reverse().Select(server => (server, (TeamData?)null)),
    };

    static Node Place(Node template, string name, int index)
    {
        var place = template.Parent!.Find(name + index);
        if (place is null)
        {
            place = template.Copy(template.Parent);
            place.Name = name + index;
        }
        place.Active = true;
        return place;
    }
    static void HideFrom(Node template, string name, int index)
    {
        while (template.Parent!.Find(name + index++) is { } left) left.Active = false;
    }

    void FillRow(Node place, int row)
    {
        FillText(place, "LblServer", row switch
        {
            mine => KeywordsMgr.T("MSG_SERVER_LIST_MY"),
            recommended => KeywordsMgr.T("MSG_SERVER_LIST_RECOMMEND"),
            _ => KeywordsMgr.T("MSG_SERVER_LIST_AREA").Fill((PageOf(row) - 1) * size + 1,
                Math.Min(PageOf(row) * size, Player.ServerCount)),
        });
        Set(place, row == mLeftToggleIndex, on => { if (on) Choose(row); });
    }

    void Choose(int row)
    {
        if (!mbRequesting)
        {
            (mLeftToggleIndex, chosen) = (row, true);
            if (row >= fixedRows)
            {
                mbRequesting = true;
                Player.NewGetServerList(PageOf(row));
            }
        }
        Refill(this, FillAll);
    }

    void FillServer(Node place, ServerData server, TeamData? role)
    {
        place.Find("New")?.Active = server.ServerNew;
        place.Find("OwnFellow")?.Active = role is not null;
        var (state, colour) = server.ServerMaintain ? ("0", "grey") : server.ServerState switch
        {
            "1" => ("1", ColorInfo.green),
            "2" => ("2", ColorInfo.yellow),
            "3" => ("3", ColorInfo.red),
            _ => ("0", "grey"),
        };
        FillText(place, "LblServerName", server.ServerName);
        if (place.Find<Label>("LblServerName") is { } name && Colour.TryParse(colour, out var shade)) name.Colour = shade;
        Picture(place, "LblServerStatus", "res/atlas_login", "server_" + state);
        if (role is not null)
        {
            FillText(place, "OwnFellow/ImgLevel/LblLevel", role.TeamLevel);
            Picture(place, "OwnFellow/ImgMask/ImgPlayer", "ui/comm/herolib",
                int.TryParse(role.IconID, out var icon) && icon > 0 ? $"picon-{icon}" : "icon-9001");
        }
        Set(place, false, _ =>
        {
            Player.SetCurServer(server);
            Close();
        });
    }

    static void Picture(Node place, string path, string package, string name)
    {
        if (place.Find<Picture>(path) is { } picture) Load.Picture(package, name).Into(picture);
    }

    // Whoever fills a toggle wants no click from it, and none of what it did before.
    void Set(Node place, bool on, Action<bool> listener)
    {
        if (place.Get<Toggle>() is not { } toggle) return;
        toggle.Changed.Clear();
        toggle.IsOn = on;
        SetToggleEventListener(toggle, listener);
    }
}
