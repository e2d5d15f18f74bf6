namespace Velmora.Game;

/// <summary>Something that was paid for and brings a gift on each day while it runs.</summary>
/// <param name="countsToday">The last date on which it lasts is counted, too.</param>
public abstract class PaidGift(int id, bool countsToday)
{
    protected const int notHave = 0, waits = 1, taken = 2;
    const int wholeTerm = 30;

    protected Gate Gate { get; } = new(opensOnLoss: true);
    protected static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>The offer that was bought.</summary>
    public int ProductID { get; } = id;
    /// <summary>The server's number of the running one.</summary>
    public int KeyID { get; private set; }
    public int RestDays => Left > 0 ? (int)(Left / 86400) + (countsToday ? 1 : 0) : wholeTerm;
    /// <summary>Midnight brings the next gift of one that still runs.</summary>
    protected int State => Left <= 0 ? notHave : DateTimeUtil.fromUTP(claimed).Date == TimeSync.LocalToday ? taken : waits;
    long until, claimed;
    double Left => until - TimeSync.ServerTimeSeconds;

    private protected int Claim(string method, int number, int done) => Gate.Send(method, [number], items =>
    {
        Intake.Take(ProtoItemInfo.ParseArray(items)).Show();
        claimed = (long)TimeSync.ServerTimeSeconds;
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }, done: done);

    /// <summary>It is the same one, made anew.</summary>
    internal void Follow(PaidGift before) => (KeyID, until, claimed) = (before.KeyID, before.until, before.claimed);

    internal void Read(string key, CardState card) =>
        (KeyID, until, claimed) = (int.TryParse(key, out var number) ? number : 0, card.Until, card.Claimed);
}

/// <summary>All of one kind, as the tables offer them and the server last told of them.</summary>
public abstract class PaidGifts<T> where T : PaidGift
{
    readonly Gate gate = new(opensOnLoss: true);
    readonly FromTables<Dictionary<int, T>> all;
    JsonValue last = JsonValue.Null;
    Dictionary<int, T> known = [];

    private protected PaidGifts(int kind)
    {
        all = new(tables =>
        {
            var made = tables.Rows<VipChargeTable>().Where(row => row.IsMonth == kind).ToDictionary(row => row.id, row => Make(row.id));
            Read(made);
            // The last status knows nothing of gifts that were taken since.
            foreach (var (id, gift) in made) if (known.TryGetValue(id, out var before)) gift.Follow(before);
            return known = made;
        });
    }

    protected abstract T Make(int id);
    private protected Dictionary<int, T> All => all.Value;

    /// <summary>Takes a <see cref="CardState"/> under the number of each; what is shaped otherwise is passed over.</summary>
    private protected void Set(JsonValue status)
    {
        if (status.Kind != JsonKind.Map) return;
        last = status.Copy();
        Read(All);
        RedPointMgr.Changed(Mark);
    }
    protected abstract int Mark { get; }

    void Read(Dictionary<int, T> gifts)
    {
        foreach (var (key, entry) in last.Kind == JsonKind.Map ? last.Pairs : [])
            if (entry is { Kind: JsonKind.List, Count: >= 6 } && entry[5].Count >= 1 && entry[0].Count >= 2
                && Reading.Record<CardState>(entry) is var card && gifts.GetValueOrDefault(card.Offer) is { } gift)
                gift.Read(key, card);
    }

    private protected int Request(string method, int done) => gate.Send(method, [], Set, done: done);
}
