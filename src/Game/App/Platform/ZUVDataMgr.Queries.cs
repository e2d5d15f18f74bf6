/*
 * Sends the queries and keeps each in calling until its answer comes or the connection goes. A
 * Request method gives Ask the fields and the values to sign; Ask takes a place and sends, and
 * Answer frees the place and hands the result to mCmdParse. Update looks at calling to notice
 * silence, while init and Reset empty it without raising an event.
 */
using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Game;

partial class ZUVDataMgr
{
    // The queries of the version check share one place; one query of each other kind may be open beside them.
    const int versions = REQUEST_PACKAGE_UPDATE;
    /// <summary>
    /// The key is the Place, but the value keeps the real kind, because AnswerAll must answer a
    /// package list as such and not as a package update.
    /// </summary>
    readonly Dictionary<int, (int Kind, double Since)> calling = [];
    static int Place(int kind) => kind is REQUEST_PACKAGE_LIST or REQUEST_FIRST_DIALOG ? versions : kind;

    static string Version => Constants.GetVersionString();
    static string Partner => Constants.GetPartnerId();

    public void RequestFirstDialog() => Ask(REQUEST_FIRST_DIALOG, "game_api/first_dialog", [("partner_id", Partner)], Partner);
    /// <summary>
    /// The partner is signed first although the version leads in the address; the order changes the
    /// signature.
    /// </summary>
    public void RequestPackageUpdate() =>
        Ask(REQUEST_PACKAGE_UPDATE, "game_api/package_update", [("version", Version), ("partner_id", Partner)], Partner, Version);
    public void RequestPackageList() =>
        Ask(REQUEST_PACKAGE_LIST, "game_api/package_list", [("version", Version), ("partner_id", Partner)], Partner, Version);
    public void RequestServerNotice() =>
        Ask(REQUEST_SERVER_NOTICE, "game_api/server_notice", [("version_id", Version), ("partner_id", Partner)], Partner, Version);
    public void RequestRecommendServer() =>
        Ask(REQUEST_RECOMMEND_SERVER, "game_api/sever_recommed", [("version", Version), ("partner_id", Partner)], Version, Partner);
    public void RequestUserServer(string account) =>
        Ask(REQUEST_USER_SERVER, "user_server/get_user_server", [("user_account", account), ("version", Version), ("partner_id", Partner)],
            account, Version, Partner);
    public void RequestServerList(int index)
    {
        var (page, rows) = ($"{index}", $"{Constants.SERVER_ROWS_PER_PAGE}");
        Ask(REQUEST_SERVER_LIST, "game_api/server_list_v2",
            [("current_page", page), ("page_row", rows), ("version", Version), ("partner_id", Partner)], page, rows, Version, Partner);
    }

    /// <summary>A query of that kind is on its way.</summary>
    public bool IsCalling(int kind) => calling.ContainsKey(Place(kind));

    void Ask(int kind, string path, (string, string)[] fields, params ReadOnlySpan<string> signed)
    {
        // While the place is taken, a further query is dropped without an event.
        if (!calling.TryAdd(Place(kind), (kind, Now))) return;
        // Update measures the waiting display and the final timeout from here.
        if (Place(kind) == versions) beginConnectZuvTime = Now;
        Rpc.Send(CLIENT_OSS_QUERY, kind, LoginParams.Query(path, fields, signed));
    }

    void Answer(int errcode, int kind, string result)
    {
        if (kind is < REQUEST_PACKAGE_UPDATE or > REQUEST_FIRST_DIALOG) return;
        // Freed before the result is handed on, so that a listener can send the next query of this
        // place at once.
        calling.Remove(Place(kind));
        mCmdParse.OssResult(errcode, kind, result);
    }

    // The connection has gone; nobody else will answer.
    void AnswerAll() { foreach (var (kind, _) in calling.Values.ToArray()) Answer(OSS_CONNECT_ERROR, kind, ""); }
}
