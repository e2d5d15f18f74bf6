using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Before the Regatta: how the player's guild stands, what there is to win, and
/// Coralie, who is there already. From Thursday on it leads to the bracket.
/// </summary>
[Page(PAGE_GUILD_BATTLE_PREPARE, "ui/guild:GuildFightReadyUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIGuildBattlePreparePage : UIBasePage
{
    const int thursday = 4;
    const float look = 1;

    [Widget("ImgFrame")] readonly Node mGrpFrame = null!;
    static GuildBattleData War => Player.GuildBattleData;
    Cells<GuildRankReward> rewards = null!;
    float mRunTime;

    protected override void InitializePage()
    {
        base.InitializePage();
        rewards = Cells<GuildRankReward>("ImgFrame/GrpItem/Mask/List", reward => reward.Key, (cell, reward) =>
        {
            Looks.Icon(cell["ImgItem"]?.Get<Picture>(), reward);
            Looks.Frame(cell["ImgFrame"]?.Get<Picture>(), reward);
            cell.Tap(() => Pages.OpenPage(PAGE_ID_BOXREWORD,
                new() { ["boxId"] = reward.ID, ["overlap"] = true, ["title"] = reward.Name }));
        }, "Item");
        Refills(FillInfo, EID_GUILD_BATTLE_BASE);
        // On Monday everybody begins anew.
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => War.RequestBaseInfo());
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (War.Rewards.Count == 0) War.ConfigReward();
        Cells<string>("ImgFrame/Rules", rule => rule, (cell, rule) => cell.Text("Text", rule)).Show(GuildBattleData.Rules);
        FillInfo();
        Show();
        Ask(() => { War.RequestBaseInfo(); return RPCCallRecord.Sent; });
        mRunTime = look;
    }

    void FillInfo()
    {
        var guild = Player.GuildMgr.CurGuildItem;
        FillText(mGrpFrame, "InfoPart/Name", PlayerText.Defuse(guild?.Name ?? ""));
        if (guild is not null) GuildCrest.Fill(mGrpFrame.Find("InfoPart/GrpFlag"), guild);
        // Whoever sits in a guild has a place; before the answer nothing is known of it.
        var known = War.ActiveRank > 0;
        FillText(mGrpFrame, "InfoPart/Liveness/Amount", known ? War.ActivePoint : "");
        FillText(mGrpFrame, "InfoPart/Rank/LblPlace", KeywordsMgr.T("REGATTA_PLACE").Fill(GuildBattleData.MaxGuildNum));
        FillText(mGrpFrame, "InfoPart/Rank/Amount", (known ? $"{War.ActiveRank}" : "")
            + (War.ActiveRank > GuildBattleData.MaxGuildNum ? KeywordsMgr.T("MSG_GUILD_BATTLE_OUT_RANK") : ""));
        mGrpFrame.Find("Champion")?.Active = War.LastChampionName.Length > 0;
        FillText(mGrpFrame, "Champion/Name", PlayerText.Defuse(War.LastChampionName));
        rewards.Show(War.Rewards);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsOnTop || (mRunTime += Clock.Delta) < look) return;
        mRunTime = 0;
        // The guilds are drawn when the day of play begins, not at midnight.
        if (Math.Min(TimeInfo.Weekday, TimeInfo.GameWeekday) < thursday) return;
        Close();
        Pages.OpenWhenIdle(PAGE_GUILD_BATTLE_LIST, null);
    }
}

/// <summary>After a fight at the Regatta. It leads back to the water by itself.</summary>
[Page(PAGE_ID_GUILDBATTLE_RESULT, "ui/battle:BattleWinUIPage", Enter.Fade, Game.Leave.AtOnce, IsTop = true)]
public sealed class UIGuildBattleEndPage : UIBattleEndPage
{
    [Opened("result")] readonly bool HasWon = true;

    const int rest = 3;

    private protected override bool? IsWon => HasWon;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (!HasWon) StrAssetBundle = ["ui/battle:BattleLoseUIPage"];
    }
    protected override void InitializePage()
    {
        base.InitializePage();
        // The race may end with this very fight, a moment after he has seen the end of it.
        Listen(this, EID_GUILD_BATTLE_FIELD_END, _ => FillOutcome());
    }
    protected override void FillContent()
    {
        base.FillContent();
        FillOutcome();
        Show();
        Run(SailOn());
    }

    void FillOutcome()
    {
        var war = Player.GuildBattleData;
        // The other one may have been back long before.
        var (isMended, mended) = (war.HasCounted && war.MySelf.Alive, war.MySelf.Until - (long)TimeSync.ServerTimeSeconds);
        FillText(Template, "Outcome", KeywordsMgr.T(war.BattleFieldEnd && !war.HasCounted ? "REGATTA_OVERTIME"
            : HasWon ? "REGATTA_WON" : war.BattleFieldEnd ? "REGATTA_OVER" : isMended ? "REGATTA_LOST_BEFORE" : "REGATTA_LOST")
            .Fill(PlayerText.Defuse(war.Rival?.Name ?? ""), HasWon ? RegattaRules.Honour
                : war.HasCounted && mended > 0 ? mended : RegattaRules.Mends));
    }

    IEnumerator SailOn()
    {
        yield return Wait.Seconds(rest);
        // Not while somebody reads who did what.
        yield return OnTop();
        Leave();
    }

    [Click("BtnBack")] void OnClickBack() => Leave();
    [Click("Button")] void OnClickWho() => ShowStatistics();
}
