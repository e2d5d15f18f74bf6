namespace Velmora.Game;

[Scripted]
public sealed partial class GuildRankDataMgr() : FameList<GuildRankItem>("rank_of_alliance_history_max_might_sum")
{
    public static GuildRankDataMgr Instance => field ??= new();
    /// <summary>The guild that was asked for last.</summary>
    public ProtoGuildSummary? SelectDetail { get; set; }

    public void RequestGuildRankDetail(int rankValue)
    {
        if (items.ElementAtOrDefault(rankValue - 1) is not { } place) return;
        UIManager.Instance.AskHere(stays => new Gate().Send<ProtoGuildSummary>("alliance_digest", place.guildId, reply =>
        {
            SelectDetail = reply;
            if (stays()) UIManager.Instance.OpenOverlapPage(PAGE_ID_RANK_GUILD_DETAIL);
        }));
    }
}

/// <summary>The guilds' tab among the lists of fame.</summary>
public sealed class GuildRank : FameTab<GuildRankItem>
{
    protected override FameList<GuildRankItem> Data => GuildRankDataMgr.Instance;
    protected override int PlaceOf(GuildRankItem place) => place.rankValue;
    protected override void Tap(GuildRankItem place) => GuildRankDataMgr.Instance.RequestGuildRankDetail(place.rankValue);

    protected override void Fill(Node row, GuildRankItem place)
    {
        row.Find("Head")?.Active = false;
        var colour = DataTableMgr.Instance.GetAllianceIconAndColorTable(place.guildColorId)?.EntryValue ?? GuildFlagItem.UsualColour;
        GuildCrest.Fill(row.Find("GrpFlag"), new(UIUtility.GetAllianceFlagIcon(place.guildIconId), colour),
            new(place.guildAchievementLevel));
        Page.FillText(row, "Active", place.activeValue);
        Page.FillText(row, "Fight", place.fightingValue);
        Page.FillText(row, "Name", PlayerText.Defuse(place.name));
        Page.FillText(row, "People", $"{place.peopleCount}/{place.maxPeopleCount}");
        Own(row, place.guildId == GameMgr.Player.GuildID);
    }
}
