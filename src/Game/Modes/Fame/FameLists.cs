namespace Velmora.Game;

/// <summary>A list of fame: its first hundred places, twenty at a time. It is fetched anew when it has grown old.</summary>
public abstract partial class FameList<T> where T : class, IRecord, new()
{
    public const int EachRquestCount = 20, MaxRankCount = 100;
    const float keeps = 30;

    readonly string method;
    Gate gate = new(opensOnLoss: true);
    float lastResetTime;

    protected FameList(string method)
    {
        this.method = method;
        Listen(this, EID_LOGOUT_GAME, _ => Forget());
    }

    public List<T> items { get; } = [];
    public int myRankValue { get; private set; }
    public int myFightingValue { get; private set; }
    public bool end { get; protected set; }
    /// <summary>There is more than its tab has shown.</summary>
    public bool dirty { get; set; } = true;
    internal FameTab<T>? ui { get; set; }

    void Forget()
    {
        // An answer that is still on its way belongs to the list before.
        gate = new(opensOnLoss: true);
        items.Clear();
        (myRankValue, myFightingValue, dirty, end, lastResetTime) = (0, 0, true, false, 0);
    }

    public void Reset()
    {
        var now = (float)World.Current.Clock.Real;
        if (lastResetTime <= 0 || now >= lastResetTime + keeps)
        {
            Forget();
            lastResetTime = now;
        }
        ui?.FillContent();
    }

    public void RequestNext()
    {
        if (end || items.Count >= MaxRankCount) return;
        var (asked, first) = (gate, items.Count + 1);
        gate.Send<FamePage>(method, [first, Math.Min(items.Count + EachRquestCount, MaxRankCount)], page =>
        {
            if (asked != gate) return;
            // Where places are missing the list ends.
            T[] following = [.. page.Places.TakeWhile((row, place) => row.Int(0) == first + place).Select(Reading.Record<T>)];
            items.AddRange(following);
            end = following.Length < EachRquestCount;
            (myRankValue, myFightingValue, dirty) = (page.Own[0], page.Own[^1], true);
            ui?.FillContent();
        }, mode: Wire.BodyMode.Xor);
    }
}

[Scripted]
public sealed class FightRankDataMgr() : FameList<FightRankItem>("rank_of_char_might_history")
{
    public static FightRankDataMgr Instance => field ??= new();
    /// <summary>Who was asked for last.</summary>
    public ProtoUserSummary? SelectDetail { get; set; }

    /// <summary>Shows a captain, on the page of the lists or on the short one.</summary>
    public void RequestFightRankDetail(long player, int page = PAGE_ID_RANK_FIGHT_DETAIL)
    {
        UIManager.Instance.AskHere(stays => Look(player, reply =>
        {
            SelectDetail = reply;
            if (stays()) UIManager.Instance.OpenOverlapPage(page);
        }));
    }
    internal static int Look(long player, Action<ProtoUserSummary> seen) => new Gate().Send("get_digest_of_some_user", player, seen);
}

[Scripted]
public sealed class FellowRankDataMgr() : FameList<FellowRankItem>("rank_of_char_team_fellow")
{
    public static FellowRankDataMgr Instance => field ??= new();
    /// <summary>Who was asked for last, with all that he wears.</summary>
    public PlayerActor? SelectDetail { get; set; }

    public void RequestFellowRankDetail(long player, int hero)
    {
        UIManager.Instance.AskHere(stays => new Gate().Send<CrewSeen>("get_target_team_info", player, crew =>
        {
            SelectDetail = Crews.Of(crew.Heroes, crew.Ships, crew.Captain).FirstOrDefault(one => one.ID == hero);
            if (SelectDetail is not null && stays()) UIManager.Instance.OpenOverlapPage(PAGE_ID_RANK_FELLOW_DETAIL);
        }));
    }
}
