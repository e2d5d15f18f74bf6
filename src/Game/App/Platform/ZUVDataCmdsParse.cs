/*
 * Sorts each answer by the kind of its query and raises the event for it. Answers about server
 * lists, a player's servers, notices and recommendations go out as they came, error code and raw
 * text, so their listeners must judge failures themselves. Package answers and the first dialog
 * are read here through Read, which gives null for a failure; their handlers then raise the
 * failure event or let the start go on.
 */
using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Game;

/// <summary>Turns the answers of the platform service into events.</summary>
public sealed class ZUVDataCmdsParse
{
    /// <summary>
    /// The optype is the kind of the query; one without a case here raises nothing.
    /// </summary>
    public void OssResult(int errcode, int optype, string result)
    {
        switch (optype)
        {
            case REQUEST_PACKAGE_UPDATE: OnPackageUpdateResponse(errcode, result); break;
            case REQUEST_PACKAGE_LIST: OnPackageListResponse(errcode, result); break;
            case REQUEST_SERVER_LIST: EventMgr.Raise(EID_RESPONSE_SERVER_LIST, new object[] { errcode, result }); break;
            case REQUEST_USER_SERVER: EventMgr.Raise(EID_RESPONSE_USER_SERVER, new object[] { errcode, result }); break;
            case REQUEST_SERVER_NOTICE: EventMgr.Raise(EID_RESPONSE_SERVER_NOTICE, new object[] { errcode, result }); break;
            case REQUEST_RECOMMEND_SERVER: EventMgr.Raise(EID_RESPONSE_RECOMMEND_SERVER_OK, new object[] { errcode, result }); break;
            case REQUEST_FIRST_DIALOG: OnFirstDialogResponse(errcode, result); break;
        }
    }

    public void OnPackageUpdateResponse(int retCode, string result)
    {
        Log.w("OnPackageUpdateResponse: ret={0},resut={1}", retCode, result);
        // TextOf gives an empty text for anything but a JSON text, so a flag sent as a bare number
        // can't be parsed and counts as a failed check.
        if (Read(retCode, result, "Fetch Package_update failed:{0}") is not { } answer
            || !int.TryParse(ServiceAnswer.TextOf(answer, "update_flag"), out var flag))
        {
            NotifyCheckResUpdateFail();
            return;
        }
        const int required = 2;
        // A flag of "2" raises true with the address; "1" raises false and an empty address, even
        // if the answer holds one.
        EventMgr.Raise(EID_CHECK_PACKAGE_UPDATE_OK,
            new object[] { flag == required, flag == required ? ServiceAnswer.TextOf(answer, "update_url") : "" });
    }

    public void OnPackageListResponse(int retCode, string result)
    {
        Log.w("OnPackageListResponse: ret={0},resut={1}", retCode, result);
        // An empty or missing source_url fails the check, while a missing max_version goes out as
        // an empty text.
        if (Read(retCode, result, "fetch PackageList failed:{0}") is not { } answer
            || ServiceAnswer.TextOf(answer, "source_url") is not { Length: > 0 } source)
        {
            NotifyCheckResUpdateFail();
            return;
        }
        EventMgr.Raise(EID_CHECK_PACKAGE_LIST_OK, new object[] { source, ServiceAnswer.TextOf(answer, "max_version") });
    }

    public void NotifyCheckResUpdateFail() => EventMgr.Raise(EID_GET_CHECK_RES_FAIL, 0);

    /// <summary>Chooses what the dialog would show. Whatever comes, it closes, and the version check goes on.</summary>
    public void OnFirstDialogResponse(int retCode, string result)
    {
        Log.w("OnFirstDialogResponse: ret={0},result={1}", retCode, result);
        JsonValue? chosen = null;
        if (Read(retCode, result, "Fetch FirstDialog failed:{0}") is { } answer)
        {
            var dialogs = answer["result"].ToArray();
            // The first dialog whose group_type is a text that parses to 0 wins; Find gives null
            // if there is none, and one is drawn at random.
            if (dialogs.Length == 0) Log.e("Fetch FirstDialog failed, result list is empty");
            else chosen = Array.Find(dialogs, dialog => dialog["group_type"] is { Kind: JsonKind.Text } group
                && int.TryParse(group.Text(), out var number) && number == 0)
                ?? dialogs[World.Current.Platform.Random.Next(0, dialogs.Length)];
        }
        // After a failure or an empty list, an open dialog is still called, with null.
        if (FirstDialogCtrl.Instance is { } open) open.setContent(chosen); else FirstDialogCtrl.GoOn();
    }

    /// <summary>The answer of a service that reports success; else the reason is logged.</summary>
    static JsonValue? Read(int retCode, string result, string refused)
    {
        if (retCode != OSS_RESULT_OK) { Log.e("retCode != ClientCmdsCodes.OSS_RESULT_OK"); return null; }
        // The code is null for unreadable text as well as for a document without a numeric
        // return_code, so both are logged as missing.
        var code = ServiceAnswer.Read(result, out var answer);
        if (code == ServiceAnswer.Success) return answer;
        if (code is null) Log.e("return_code is missing"); else Log.e(refused, code);
        return null;
    }
}
