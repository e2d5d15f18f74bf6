namespace Velmora.Game;

/// <summary>The bracket of the Regatta: who meets whom, where one may still bet, and the way to the boats.</summary>
[Page(PAGE_GUILD_BATTLE_LIST, "ui/guild:GuildFightUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildListBattlePage : UIBasePage
{
    const string battle = "GrpBattle/", doors = battle + "GrpSystem/";
    const int betLetters = 8, final = 14, minute = 60;
    const float quiet = 0.33f;

    [Widget("GrpGuilds")] readonly Node guilds = null!;
    [Widget("GrpLine")] readonly Node lines = null!;
    [Widget("GrpGuess")] readonly Node bets = null!;
    [Widget("GrpBattle")] readonly Node grpBattle = null!;
    [Widget("GrpFinish")] readonly Node finish = null!;
    [Widget("GrpCenter/Final")] readonly Node theFinal = null!;
    [Widget("GrpBattle/BtnGO")] readonly Button go = null!;

    static GuildBattleData War => Player.GuildBattleData;
    BetPart? guess;
    FavouritesPart? rank;
    RegattaRulePart? rule;

    protected override void InitializePage()
    {
        base.InitializePage();
        (guess, rank, rule) = (new(this), new(this), new(this));
        Refills(Fill, EID_GUILD_BATTLE_INFO, EID_GUILD_BATTLE_GUESS, EID_GUILD_BATTLE_TOTAL_END, EID_GUILD_BATTLE_FIELD_END);
        // Without a bracket there is nothing to see; why has been told.
        Listen(this, EID_GUILD_BATTLE_INFO, e => { if (e.Code != 0 && War.GuildItems.Count == 0) Close(); }, When.Shown);
        Listen(this, EID_GUILD_BATTLE_FRESH_SUPPORTCOUNT, e => { if (e.Code == 0) rank.Show(Template); }, When.Shown);
        Listen(this, EID_GUILD_BATTLE_TIME_NOTIFY, _ => War.RequestGuildBattleInfo(true), When.Shown);
        Listen(this, EID_GUILD_BATTLE_ENTER_FIELD, e =>
        {
            if (e.Code is 0 or RegattaRules.AlreadyThere) Pages.OpenWhenIdle(PAGE_GUILD_BATTLE_FIGHT, null);
        }, When.Shown);
        Each(1, Look);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Ask(() => War.RequestGuildBattleInfo(false));
        Fill();
        Show();
    }

    void Fill()
    {
        guilds.Active = War.GuildItems.Count > 0;
        foreach (var (place, guild) in War.GuildItems.Index())
        {
            if (guilds.Find($"Grp{place / 2}/GrpGuild{place % 2}") is not { } cell) continue;
            cell.Get<Group>()?.Alpha = guild.Active ? 1 : quiet;
            var name = PlayerText.Defuse(guild.Name);
            FillText(cell, "Name", guild.ID == Player.GuildID && guild.ID != 0 ? $"<color={ColorInfo.orange}>{name}</color>" : name);
            Fly(cell, guild);
            cell.Find("Support")?.Active = guild.Support;
        }
        foreach (var line in lines.Tree(inactive: true))
            if (int.TryParse(line.Name, out var number))
                Looks.Put(line.Get<Picture>(), "res/guildatlas", $"Guildwar_line{War.GetLineState(number)}");
        FillBets();
        var (left, sunday) = (War.ActiveGuildCount(), War.Date == DayOfWeek.Sunday);
        (grpBattle.Active, finish.Active, theFinal.Active) = (!(sunday && left == 1), sunday && left == 1, sunday && left == 2);
        foreach (var trophy in (string[])["Image1", "Image"]) grpBattle.Find(trophy)?.Active = sunday && left == 2;
        FillText(finish, "Name", PlayerText.Defuse(War.ChampionGuild?.Name ?? ""));
        go.Node.Active = grpBattle.Find("GrpSystem")!.Active = War.IsFightMember;
        // It was founded since.
        grpBattle.Find("NotDrawn")?.Active = guilds.Active && !War.GuildItems.Exists(guild => guild.ID == Player.GuildID);
        FillTime();
    }

    internal static void Fly(Node? cell, GuildBattleItem guild) => UIUtility.FillGuildFlag(
        cell?.Find<Picture>("GrpFlag/Logo"), cell?.Find<Picture>("GrpFlag/bg"), guild.IconID, guild.ColourID);

    void FillBets()
    {
        foreach (var bet in bets.Children) if (int.TryParse(bet.Name.AsSpan(betLetters), out var number))
            FillBet(bet, number, War.GetGuessState(number));
        if (grpBattle.Find("BtnGuess") is { } last) FillBet(last, final, War.GetFinalGuessState());
    }
    void FillBet(Node bet, int number, int state)
    {
        const int open = 2;
        bet.Active = state > 0 && War.SinceStart < 0;
        bet.Find("Guess")?.Active = state == open;
        bet.Find("AlreadyGuess")?.Active = state != open;
        SetButtonEventListener(bet.Get<Button>(), () =>
        {
            guess!.Number = number;
            guess.Show(Template);
        });
    }

    void Look()
    {
        // After Sunday's midnight there is no bracket until the next one is drawn.
        if (WarRound.Of(TimeSync.LocalDateTime.DayOfWeek) is null)
        {
            Close();
            Pages.OpenWhenIdle(PAGE_GUILD_BATTLE_PREPARE, null);
            return;
        }
        FillTime();
        // Nobody bets on boats that are out.
        if (War.SinceStart >= 0)
        {
            guess!.Hide();
            FillBets();
        }
        // While they sail, the lines follow them.
        if (War.SinceStart is > minute and < RegattaRules.Lasts + minute) War.RequestGuildBattleInfo(true);
        // What was asked for before the captain sat down says nothing of his guild.
        else if (!War.HasGotData) War.RequestGuildBattleInfo(false);
    }

    void FillTime()
    {
        // The last minute is one too.
        var left = TimeSpan.FromMinutes(Math.Ceiling(-War.SinceStart / (double)minute));
        FillText(Template, battle + "Tip",
            War.BattleTitle.Length == 0 ? "" : left <= TimeSpan.Zero ? KeywordsMgr.T("MSG_GUILD_IS_FIGHTINT")
            : left.TotalHours < 1 ? KeywordsMgr.T("REGATTA_SOON").Fill(left.Minutes, War.BattleTitle)
            : $"{(int)left.TotalHours:D2}:{left.Minutes:D2}{KeywordsMgr.T("MSG_GUILD_AFTER_DO")}{War.BattleTitle}");
        UIUtility.SetGreyMaterial(go.Node.Get<Picture>(), War.CanEnterBattleField());
    }

    [Click(battle + "BtnGO")]
    void OnClickGo()
    {
        if (War.CanEnterBattleField()) Ask(War.RequestEnterGuildBattleField); else Pages.MessagePopUp(War.EnterFieldErrorMsg);
    }

    [Click("GrpTop/BtnInfo")] void OnClickInfo() => rule!.Show(Template);
    [Click("GrpTop/BtnRank")] void OnClickRank() => Ask(War.RequestFreshSupportInfo);
    [Click(doors + "GrpBackpack/BtnBackpack")] void OnClickTeam() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM, null);
    [Click(doors + "GrpHero/BtnHero")] void OnClickHeroes() => Pages.OpenPage(PAGE_ID_FELLOW, null);
    [Click(doors + "GrpBag/BtnBag")] void OnClickBag() => Pages.OpenPage(PAGE_ID_INVENTORY, null);
    [Click(doors + "GrpTask/BtnTask")] void OnClickShip() => Pages.OpenPage(PID_SHIP_DETAIL, null);
}

/// <summary>Two flags, one bet.</summary>
[Template("ui/guild:GuildFightGuessUIPage")]
sealed class BetPart(UIGuildListBattlePage page) : UIBasePanel(page)
{
    [Widget("GrpFrame")] readonly Node frame = null!;
    // The ids that are shown: the bracket may change meanwhile.
    long[] shown = [];
    static GuildBattleData War => Player.GuildBattleData;

    public int Number { get; set; }

    protected override void Fill()
    {
        var guilds = War.GetGuessGuild(Number);
        shown = [.. guilds.Select(guild => guild.ID)];
        var bet = guilds.Any(guild => guild.Support);
        for (var side = 0; side < 2; side++)
        {
            var part = frame.Find($"Guild{side}")!;
            var guild = guilds.ElementAtOrDefault(side);
            Page.FillText(part, "Name", PlayerText.Defuse(guild?.Name ?? ""));
            if (guild is not null) UIGuildListBattlePage.Fly(part, guild);
            Page.FillText(part, "ImgBGFight/GrpAmount/Text", guild?.FightForce ?? 0);
            part.Find("Support")?.Active = guild is { Support: true };
            part.Find("BtnGo")?.Active = guilds.Length > 1 && !bet;
        }
        Page.FillText(frame, "Title", War.BattleTitle + KeywordsMgr.T("MSG_GUILD_BATTLE_GUESS"));
        Page.FillText(frame, "LblStake", KeywordsMgr.T("REGATTA_STAKE").Fill(RegattaRules.Stake));
        if (War.GetGuessReward() is not { } reward) return;
        UIUtility.FillSpesialIcon(reward.ID, frame.Find<Picture>("Reward"));
        Page.FillText(frame, "Reward/LblNum", reward.Count);
    }

    [Click("GrpFrame/Guild{i}/BtnGo", Count = 2)]
    void OnClickSide(int side)
    {
        if (Costs.Missing([new((int)EItemID.GOLD, (int)EItemType.BASE, RegattaRules.Stake)]) is { } lack) { lack.Offer(); return; }
        Hide();
        if (side < shown.Length) Page.Ask(() => War.RequestGuess(shown[side]));
    }
    [Click("BtnClose")] void OnClickOutside() => Hide();
    [Click("GrpFrame/BtnClose")] void OnClickClose() => Hide();
}

/// <summary>Who most captains have bet on.</summary>
[Template("ui/guild:GuildFightRankUIPage")]
sealed class FavouritesPart(UIGuildListBattlePage page) : UIBasePanel(page)
{
    Cells<(GuildBattleItem Guild, int Place)> list = null!;

    protected override void Initialize()
    {
        list = Cells<(GuildBattleItem Guild, int Place)>("ImgFrame/Mask", entry => entry.Guild.ID, (cell, entry) =>
        {
            Places.Fill(cell["GrpRank"], entry.Place + 1, "RankImg", "RankTxt", Places.Medals);
            UIGuildListBattlePage.Fly(cell["GrpRank"], entry.Guild);
            cell.Text("GrpRank/Name", PlayerText.Defuse(entry.Guild.Name));
            cell.Text("GrpRank/Support", entry.Guild.SupportCount);
        });
    }
    protected override void Fill() => list.Show(Player.GuildBattleData.SortedGuilds.Select((guild, place) => (guild, place)));
    [Click("ImgFrame/BtnClose")] void OnClickClose() => Hide();
}

[Template("ui/guild:GuildFightRuleUIPage")]
sealed class RegattaRulePart(UIGuildListBattlePage page) : UIBasePanel(page)
{
    protected override void Fill() =>
        Cells<string>("GrpFrame/Mask/List", rule => rule, (cell, rule) => cell.Text("Text", rule)).Show(GuildBattleData.Rules);
    [Click("GrpFrame/BtnClose")] void OnClickClose() => Hide();
}
