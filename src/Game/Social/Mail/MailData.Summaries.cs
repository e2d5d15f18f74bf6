namespace Velmora.Game;

// What scripts may show of letters and events outside of the mailbox.
public sealed partial class MailData
{
    const int anyEvent = -1;
    const double halfHour = 1800;

    readonly Gate summaries = new(opensOnLoss: true);
    double? toldAt;
    bool knowsEvents;

    /// <summary>Items that the page shows after the next success.</summary>
    public List<VirtualItem> RewardsGet { get; set; } = [];
}

public sealed class ProtoIWatchEmailContents : ProtoBase
{
    /// <summary>[[type, number, title, text, sender, hours …] …] as JSON; empty when there are none.</summary>
    public string EmailContents { get; private set; } = "";

    public override void Read(JsonValue json)
    {
        foreach (var row in json)
        {
            if (DataTableMgr.Instance.GetEmailSettingTable(row.Int(0))?.Items[row.Int(1)] is not { } words) continue;
            string[] known = [words.Subject ?? "", words.Content ?? "", words.Sender ?? "", $"{words.EndTime}"];
            for (var i = 0; i < known.Length; i++) if (row.Text(2 + i, "").Length == 0) row[2 + i] = known[i];
        }
        EmailContents = json.Count > 0 ? json.ToString() : "";
    }
}

public sealed class ProtoIWatchEventContents : ProtoBase
{
    public string EventContents { get; private set; } = "";

    public override void Read(JsonValue json) => EventContents = json.Count > 0 ? json.ToString() : "";
}
