using System.Globalization;

namespace Velmora.Game;

// The notice of the operators, which the player may put away for the day.
partial class LocalPlayerInfoData
{
    static readonly Stored<string> putAway = new("{name}_notice_show", "");
    bool bRequestedServerNotice;

    /// <summary>Once in a run.</summary>
    public void NewGetServerNotice()
    {
        if (bRequestedServerNotice) return;
        WhenReady(() =>
        {
            bRequestedServerNotice = true;
            Service.RequestServerNotice();
        });
    }

    public void ParseServerNotice(string content)
    {
        if (!JsonText.TryRead(content, out var answer) || ServiceAnswer.CodeOf(answer) < 0
            || answer["server_notice"] is not { Count: > 0 } notices)
        {
            Log.e("Server Notice Json Object Is Not Correct !!!");
            EventMgr.Raise(EID_GET_SERVER_NOTICE, failed);
            return;
        }
        GameMgr.Instance.OssNoticeServerTime = notices[0].Text("current_time", "");
        if (ShowNoticeToday) EventMgr.Raise(EID_GET_SERVER_NOTICE, answer);
    }

    /// <summary>False until the end of the day, as the service counts it, on which the player has put the notice away.</summary>
    public bool ShowNoticeToday
    {
        get => putAway.Value.Split('/') is not [not "0", var stamp, ..] || !long.TryParse(stamp, out var seconds)
            || ServiceTime is not { } now || DateTimeUtil.fromUTP(seconds) < now.Date;
        set => putAway.Value = value || ServiceTime is not { } now ? "" : $"1/{DateTimeUtil.toUTP(now)}";
    }

    static DateTime? ServiceTime =>
        DateTime.TryParse(GameMgr.Instance.OssNoticeServerTime, CultureInfo.InvariantCulture, out var time) ? time : null;
}
