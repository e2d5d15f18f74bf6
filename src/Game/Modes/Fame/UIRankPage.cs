namespace Velmora.Game;

/// <summary>The tab of one list: the first place apart, the others below each other, and the player's own at the foot.</summary>
public abstract class FameTab<T> : Component where T : class, IRecord, new()
{
    Cells<T>? places;
    protected UIBasePage Page => Node.Above<UIBasePage>()!;
    protected abstract FameList<T> Data { get; }
    protected abstract int PlaceOf(T place);
    protected abstract void Fill(Node row, T place);
    protected abstract void Tap(T place);

    protected override void OnStart()
    {
        Data.ui = this;
        if (Node.Find("Mask") is { } list)
        {
            places = new(Page, list, place => PlaceOf(place), (cell, place) => FillItem(cell.Node, place), "Item");
            list.Get<CellList>()?.Changed.Add(at => { if (at.Y >= 1) Page.Ask(Data.RequestNext); });
        }
        // The list shall know what the player's team is worth today.
        GameMgr.Player.RequestUpdateFightPower();
        Data.Reset();
        Page.Ask(Data.RequestNext);
    }
    // What came while another tab was open is shown now.
    protected override void OnEnabled() { if (places is not null && Data.dirty) FillContent(); }
    protected override void OnDestroyed() { if (Data.ui == this) Data.ui = null; }

    internal void FillContent()
    {
        if (!Node.IsActive) return;
        var known = Data.end || Data.items.Count > 0;
        Page.FillText(Node, "Rank", Data.myRankValue > 0 ? Data.myRankValue : known ? KeywordsMgr.T("FAME_NOT_YET") : "");
        Page.FillText(Node, "Fight", Data.myFightingValue > 0 ? Data.myFightingValue : "");
        FillItem(Node.Find("RankFirst"), Data.items.FirstOrDefault());
        places?.Show(Data.items.Skip(1));
        FillOwn();
        Data.dirty = false;
    }
    protected virtual void FillOwn() { }

    void FillItem(Node? item, T? place)
    {
        if (item is null) return;
        item.Active = place is not null;
        if (place is null) return;
        ItemCell.Tap(item, () => Tap(place));
        var row = item.Find("GrpRank") ?? item;
        if (PlaceOf(place) is > 1 and var rank)
        {
            Places.Ground(row.Get<Picture>(), rank);
            Places.Fill(row, rank);
        }
        Fill(row, place);
    }

    static readonly Colour orange = new(0.914f, 0.475f, 0.035f), cream = new(1, 0.98f, 0.816f);
    protected static void Own(Node row, bool own)
    {
        row.Find("Select")?.Active = own;
        // The card with the crown is of brass itself.
        row.Find<Label>("Name")?.Colour = own && row.Find("Crown") is null ? orange : cream;
    }
}

public sealed class FightRank : FameTab<FightRankItem>
{
    protected override FameList<FightRankItem> Data => FightRankDataMgr.Instance;
    protected override int PlaceOf(FightRankItem place) => place.rankValue;
    protected override void Tap(FightRankItem place) =>
        FightRankDataMgr.Instance.RequestFightRankDetail(place.characterid);

    protected override void Fill(Node row, FightRankItem place)
    {
        UIUtility.FillPlayerIcon(place.iconId, row.Find<Picture>("Head"));
        Page.FillText(row, "Name", PlayerText.Defuse(place.name));
        Page.FillText(row, "Level", $"Lv.{place.level}");
        Page.FillText(row, "Fight", place.fightingValue);
        row.Find("VIP")?.Active = place.vipLevel > 0;
        if (place.vipLevel > 0) Looks.Put(row.Find<Picture>("VIP"), "res/atlas_vip", $"vip_{place.vipLevel}", null);
        Own(row, place.characterid == GameMgr.Player.ID);
    }
}

public sealed class FellowRank : FameTab<FellowRankItem>
{
    protected override FameList<FellowRankItem> Data => FellowRankDataMgr.Instance;
    protected override int PlaceOf(FellowRankItem place) => place.rankValue;
    protected override void Tap(FellowRankItem place) =>
        FellowRankDataMgr.Instance.RequestFellowRankDetail(place.characterid, place.fellowId);

    protected override void FillOwn()
    {
        var best = GameMgr.Player.FightTeamData.CurrentActiveTeamPrefab?.Actors.MaxBy(hero => hero.CombatPower);
        if (Node.Find("Hero") is not { } own) return;
        own.Active = best is not null;
        if (best is null) return;
        Looks.Icon(own.Find<Picture>("ImgHero"), best);
        Looks.Frame(own.Find<Picture>("ImgFrame"), best);
        Page.FillText(own, "LblNumberLevel", best.Level);
        Looks.Stars(own.Find("GrpFellowStar"), best.Star);
        Page.FillText(Node, "Fight", best.CombatPower);
    }

    protected override void Fill(Node row, FellowRankItem place)
    {
        row.Find("Head")?.Active = false;
        row.Find("Frame")?.Active = false;
        var hero = HeroLook.Of(place.fellowId, place.quality, place.star, place.level);
        HeroCard.Fill(row.Find("Hero/SkinFellow"), hero, tap: () => Tap(place));
        Page.FillText(row, "FellowName", hero.Name);
        Page.FillText(row, "Name", PlayerText.Defuse(place.charactername));
        Page.FillText(row, "Fight", place.fightingValue);
        Own(row, place.characterid == GameMgr.Player.ID);
    }
}

/// <summary>Lists of fame: captains, guilds, heroes.</summary>
[Page(PAGE_ID_RANK, "ui/rank:RankUIPage", Enter.Fade, IsTop = true, IsShow3DBackground = false, FillsOnce = true)]
public sealed class UIRankPage : UIBasePage
{
    static readonly string[] groups = ["GrpFightRank", "GrpGuildRank", "GrpFellowRank"];

    protected override void InitializePage()
    {
        base.InitializePage();
        foreach (var (tab, group) in groups.Index())
            if (Template.Find<Toggle>($"ImgFrame/GrpTap/Tab{tab}") is { } toggle) SetToggleEventListener(toggle, on =>
            {
                if (on) Turn(tab);
            });
    }

    protected override void FillContent()
    {
        base.FillContent();
        Turn(0);
        Show();
    }

    void Turn(int tab)
    {
        foreach (var (place, group) in groups.Index())
        {
            if (Template.Find("ImgFrame/" + group) is not { } list) continue;
            list.Active = place == tab;
            if (place == tab)
                _ = place switch { 0 => list.Need<FightRank>(), 1 => list.Need<GuildRank>(), _ => (Component)list.Need<FellowRank>() };
        }
    }
}

/// <summary>Who holds a time on the wall of a clash, and with whom.</summary>
[Page(PAGE_ID_GOLDCLASH_RANK, "ui/dungeon:GoldClashRankUIPage", Enter.Grow)]
[Page(PAGE_ID_MAGICCLASH_RANK, "ui/dungeon:GoldClashRankUIPage", Enter.Grow)]
public sealed class UIClashRankPage : UIBasePage
{
    [Opened("rank")] readonly int rank;

    const string up = "ImgFrame/GrpUp/";
    ClashRank? who;
    FightTeamPrefab? team;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        // The list may be fetched anew meanwhile; whoever was tapped stays.
        var mode = PageID == PAGE_ID_MAGICCLASH_RANK ? (ClashFights)Player.SceneMgr.MagicClashScene : Player.SceneMgr.GoldClashScene;
        who = mode.Rankitems.ElementAtOrDefault(rank);
        if (who is null) Close();
    }

    protected override void FillContent()
    {
        base.FillContent();
        var captain = who!;
        UIUtility.FillPlayerIcon(captain.head_icon_id, Template.Find<Picture>(up + "Head"));
        FillText(Template, up + "Name", PlayerText.Defuse(captain.name));
        FillText(Template, up + "Guild",
            captain.alliance_name.Length > 0 ? PlayerText.Defuse(captain.alliance_name) : KeywordsMgr.T("CLASH_NO_GUILD"));
        FillText(Template, up + "GameObject_Server/Text_ServerName", DataTableMgr.Instance.GetServerNameDesTable(captain.serverId)?.Name);
        FillText(Template, up + "Fight", captain.fight);
        team = FightTeamPrefab.Of(captain.fight, captain.chapter_id, captain.Heroes);
        // What they wear is seen on the page of the line-up.
        team.RequestGlobalTeamInfo(captain.serverId, captain.characterId);
        for (var place = 0; place < 5; place++)
        {
            var (here, at) = (place < captain.FellowLength, place);
            var slot = Template.Find($"ImgFrame/GrpDown/GrpFellow/Item{place}");
            slot?.Find("ImgNo")?.Active = !here;
            slot?.Find("ImgFrame")?.Active = here;
            slot?.Find("ImgCaptain")?.Active = here && captain.fellow_id[place] == captain.chapter_id;
            if (here) HeroCard.Fill(slot?.Find("ImgFrame")?.Children.FirstOrDefault(), team.TeamActors[place]?.Actor,
                tap: () => OnClickPlayer(at));
        }
        Show();
    }

    void OnClickPlayer(int place) => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM,
        new() { ["OtherPlayerTeam"] = JsonValue.Live(team!), ["OtherPlayerName"] = who!.name, ["openIndex"] = place, ["hideAll"] = true });
}
