namespace Velmora.Game;

/// <summary>A place in the list of guilds by the most power that their captains ever had together.</summary>
[Scripted]
public sealed class GuildRankItem(JsonValue row)
{
    public int rankValue => row.Int(0);
    public int guildId => row.Int(1);
    public string name => row.Text(2);
    public int peopleCount => row.Int(3);
    public int maxPeopleCount => row.Int(4);
    public int fightingValue => row.Int(5);
    public int activeValue => row.Int(6);
    public int guildIconId => row.Int(7);
    public int guildColorId => row.Int(8);
    public int guildAchievementLevel => row.Int(9);
}

/// <summary>What others may know of a guild.</summary>
public sealed partial class ProtoGuildSummary : ProtoBase
{
    [At(0)] public int aid;
    [At(1)] public string alli_name = "";
    [At(2)] public int icon_id;
    [At(3)] public int color_id;
    [At(4)] public int achievement_level;
    [At(5)] public int frame_id;
    [At(6)] public int level;
    [At(7)] public int len_member;
    [At(8)] public int max_len;
    [At(9)] public int min_level;
    [At(10)] public int total_history_might;
    [At(11)] public int contribution;
    [At(12)] public string anno = "";
    [At(13)] public int? requestingFlag;
}

/// <summary>The first hundred guilds, twenty at a time.</summary>
[Scripted]
public sealed class GuildRankDataMgr
{
    public const int EachRquestCount = 20, MaxRankCount = 100;
    const float keeps = 30;

    static GuildRankDataMgr? instance;
    public static GuildRankDataMgr Instance => instance ??= new();

    Gate gate = new(opensOnLoss: true);
    float lastResetTime;

    GuildRankDataMgr() => Listen(this, EID_LOGOUT_GAME, _ => Forget());

    public List<GuildRankItem> items { get; } = [];
    public int myRankValue { get; private set; }
    public int myFightingValue { get; private set; }
    public bool dirty { get; set; } = true;
    public bool end { get; private set; }
    public bool requesting => gate.Busy;
    internal GuildRank? ui { get; set; }
    public ProtoGuildSummary? SelectDetail { get; set; }
    public void OnRankTableEnd() => end = true;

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
        gate.Send("rank_of_alliance_history_max_might_sum", [first, Math.Min(items.Count + EachRquestCount, MaxRankCount)], reply =>
        {
            if (asked != gate) return;
            GuildRankItem[] more = [.. reply[0].Select(row => new GuildRankItem(row))];
            // Where places are missing the list ends.
            GuildRankItem[] following = [.. more.TakeWhile((item, place) => item.rankValue == first + place)];
            items.AddRange(following);
            end = following.Length < EachRquestCount;
            (myRankValue, myFightingValue, dirty) = (reply[1].Int(0), reply[1].Int(1), true);
            ui?.FillContent();
        });
    }

    public void RequestGuildRankDetail(int rankValue)
    {
        if (items.ElementAtOrDefault(rankValue - 1) is not { } place) return;
        new Gate().Send<ProtoGuildSummary>("alliance_digest", place.guildId, reply =>
        {
            SelectDetail = reply;
            UIManager.Instance.OpenOverlapPage(PAGE_ID_RANK_GUILD_DETAIL);
        });
    }
}

/// <summary>The guilds' tab among the lists of fame: the first place apart, the others below each other.</summary>
public sealed class GuildRank : Component
{
    static GuildRankDataMgr Data => GuildRankDataMgr.Instance;
    Cells<GuildRankItem>? places;
    UIBasePage Page => Node.Above<UIBasePage>()!;

    protected override void OnStart()
    {
        Data.ui = this;
        if (Node.Find("Mask") is { } list)
        {
            places = new(Page, list, place => place.rankValue, (cell, place) => FillItem(cell.Node, place), "Item");
            list.Get<CellList>()?.Changed.Add(place => { if (place.Y >= 1) Data.RequestNext(); });
        }
        Data.Reset();
        Data.RequestNext();
    }
    protected override void OnDestroyed() { if (Data.ui == this) Data.ui = null; }

    public void FillContent()
    {
        if (!Node.IsActive) return;
        Page.FillText(Node, "Rank", Data.myRankValue > 0 ? Data.myRankValue : KeywordsMgr.T("FAME_NOT_YET"));
        Page.FillText(Node, "Fight", Data.myFightingValue > 0 ? Data.myFightingValue : "");
        FillItem(Node.Find("RankFirst"), Data.items.FirstOrDefault());
        places?.Show(Data.items.Skip(1));
        Data.dirty = false;
    }

    void FillItem(Node? item, GuildRankItem? place)
    {
        const string backs = "res/atlas_arenalist";
        if (item is null) return;
        item.Active = place is not null;
        if (place is null) return;
        ItemCell.Tap(item, () => Data.RequestGuildRankDetail(place.rankValue));
        var target = item.Find("GrpRank") ?? item;
        target.Find("Head")?.Active = false;
        GuildCrest.Fill(target.Find("GrpFlag"), new(UIUtility.GetAllianceFlagIcon(place.guildIconId), DataTableMgr.Instance.GetAllianceIconAndColorTable(place.guildColorId)?.EntryValue ?? GuildFlagItem.UsualColour),
            new(place.guildAchievementLevel));
        Page.FillText(target, "Active", place.activeValue);
        if (place.rankValue > 1)
        {
            var number = place.rankValue switch { 2 => "2nd", 3 => "3rd", <= 10 => $"{place.rankValue}", _ => null };
            Looks.Put(target.Get<Picture>(), backs, $"arena_rankbg_{(place.rankValue <= 3 ? place.rankValue : 5)}", null);
            target.Find("ImgRank")?.Active = number is not null;
            target.Find("LblRank")?.Active = number is null;
            if (number is not null) Looks.Put(target.Find<Picture>("ImgRank"), "res/atlas_maincity", "arena_num_" + number);
            Page.FillText(target, "LblRank", place.rankValue);
        }
        var own = place.guildId == GameMgr.Player.GuildID;
        Page.FillText(target, "Fight", place.fightingValue);
        Page.FillText(target, "Name", PlayerText.Defuse(place.name));
        Page.FillText(target, "People", $"{place.peopleCount}/{place.maxPeopleCount}");
        target.Find("Select")?.Active = own;
        target.Find<Label>("Name")?.Colour = UIUtility.IntToColor(own ? 0xe97909ff : 0xfffad0ff);
    }
}
