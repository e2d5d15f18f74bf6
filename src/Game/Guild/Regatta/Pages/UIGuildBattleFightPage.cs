using System.Numerics;

namespace Velmora.Game;

/// <summary>The race: two guilds on one stretch of water. Touch the sea to sail there, a boat of the others to fight it.</summary>
[Page(PAGE_GUILD_BATTLE_FIGHT, "ui/guild:GuildFightBattleUIPage", Enter.Fade, Game.Leave.Fade,
    IsTop = true, IsShow3DBackground = false, FillsOnce = true)]
public sealed partial class UIGuildBattleFightPage : UIBasePage
{
    const string middle = "GrpMiddle/";
    const int width = 2560, seen = 1280, red = 121;
    /// <summary>Between them no sign covers a boat or its name.</summary>
    const int lowest = -220, highest = 165;

    [Widget("GrpMiddle")] readonly Node GrpMiddle = null!;
    [Widget("GrpMiddle/GrpShip")] readonly Node GrpShip = null!;
    [Widget("GrpMiddle/GrpShip/ImgBackground")] readonly Node BackImg = null!;
    [Widget("GrpMiddle/GrpShip/Waves")] readonly Node Waves = null!;
    [Widget("GrpMiddle/GrpShip/Ship")] readonly Node OrigeShip = null!;
    [Widget("GrpMiddle/Time")] readonly Node timeGroup = null!;
    [Widget("GrpMiddle/BtnLeft")] readonly Node LeaveBtn = null!;

    static GuildBattleData War => Player.GuildBattleData;
    static GuildBattleMemberData Self => War.MySelf;
    readonly Dictionary<long, ShipCtrl> mAllShipCtrl = [];
    ResultPart? result;
    /// <summary>What the captain is asked on the water.</summary>
    UIBasePage? question;
    bool BattleEned;
    bool mBattleStart => War.SinceStart >= 1;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (War.MyGuildData is null || War.EnemyGuildItem is null) Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        result = new(this);
        OrigeShip.Active = false;
        foreach (var water in BackImg.Tree(inactive: true)) GuildBattleMapEvent.Get(water).onClick = OnClickMap;
        Listen(this, EID_GUILD_BATTLE_START, e => { if (e.Code == 0) War.EnterFight(); });
        Listen(this, EID_GUILD_BATTLE_MEMBER_DIE, _ =>
        {
            foreach (var ship in mAllShipCtrl.Values) ship.FreshKillNum();
            FillInfo();
        });
        Listen(this, EID_GUILD_BATTLE_LEAVE_FIELD, _ => Close());
        Each(1, Look);
        Each(0.5f, Order);
    }

    protected override void FillContent()
    {
        base.FillContent();
        BattleEned = false;
        // While nobody looked they have sailed on.
        foreach (var member in War.MyGuildData!.Members.Concat(War.EnemyGuildItem!.Members))
            if (member != Self) member.RevertPos(member.Pos);
        FreshShips();
        // Boats may start below the clock.
        if (Self.Pos.Y > highest) Self.SetPos(Self.Pos.X, highest);
        InitPos();
        FillInfo();
        FillTime();
        Show();
        War.MeetAttacker();
    }

    /// <summary>One for each who is afloat.</summary>
    void FreshShips()
    {
        War.HaveNewPlayer = false;
        foreach (var guild in new[] { War.EnemyGuildItem!, War.MyGuildData! })
            foreach (var member in guild.Members.Where(member => member.Alive || member == Self))
            {
                if (mAllShipCtrl.TryGetValue(member.ID, out var known) && known is { IsAlive: true, Member: not null })
                {
                    if (!known.StateShow) { known.SetMember(member); known.Show(); }
                    continue;
                }
                var node = OrigeShip.Copy(GrpShip);
                (node.Name, node.Active) = ($"ship{member.ID}", true);
                var ship = mAllShipCtrl[member.ID] = ShipCtrl.Get(node);
                ship.SetMember(member);
                FillText(node, "Name", FontColorInfo.Coloured(PlayerText.Defuse(member.Name),
                    member == Self ? ColorInfo.orange : guild == War.MyGuildData ? ColorInfo.blue : ColorInfo.red));
                node.Find("Leader")?.Active = false;
                Fly(node.Find("Flag"), guild);
                node.Find("Power")?.Active = guild == War.EnemyGuildItem;
                FillText(node, "Power/Amount", ShortNumber.Thousands(member.Might));
                if (member == Self) ship.OnMoved = InitPos;
                // Only those who can be fought take touches; under the others lies water, or somebody who can.
                if (guild == War.EnemyGuildItem) SetButtonEventListener(node.Get<Button>(), () => OnClickShip(member));
                else (node.Get<Button>()!.Enabled, node.Get<Graphic>()!.Hit) = (false, false);
            }
    }

    /// <summary>The water moves so that the own boat stays in sight.</summary>
    void InitPos()
    {
        const float slower = 0.05f;
        var seenFrom = Math.Clamp(Self.OldPos.X, 0, width - seen);
        GrpShip.NeedBox().Place = new(-seenFrom, GrpShip.NeedBox().Place.Y);
        // Waves lie above the ground that is painted.
        Waves.NeedBox().Place = new(-seenFrom * slower, 0);
    }

    void OnClickMap(PointerEvent touch)
    {
        const int edge = 600;
        var at = GrpShip.ToLocal(Interface.InWorld(touch.Place));
        Self.SetPos(Math.Clamp(at.X, -edge, width - seen + edge), Math.Clamp(at.Y, lowest, highest));
    }

    void OnClickShip(GuildBattleMemberData member)
    {
        if (!Self.Alive) return;
        if (member.State != GuildBattleMemberData.StateFree) Toast("MSG_GUILD_BATTLE_CAN_NOT_CHALLENGE_FIGHTING_PLAYER");
        else if (!mBattleStart) Toast("MSG_GUILD_BATTLE_NOT_START");
        else question = Pages.Confirm(KeywordsMgr.T("REGATTA_ALONGSIDE")
            .Fill(PlayerText.Defuse(member.Name), GetNumString(member.Might), GetNumString(Player.FightPower)),
                () => War.RequestStartFight(member.ID));
    }
    static void Toast(string key) => Pages.MessagePopUp(KeywordsMgr.T(key));

    void FillInfo()
    {
        Panel("Own", War.MyGuildData!, War.EnemyGuildItem!);
        Panel("Enemy", War.EnemyGuildItem!, War.MyGuildData!);
        Stand();
        if (WarRound.Of(War.Date) is { } round)
            Looks.Put(GrpMiddle.Find<Picture>("TopMenu/Image/Image"), "res/guildatlas", "Guildwar_title_" + round.Picture);
    }
    void Panel(string name, GuildBattleItem guild, GuildBattleItem other)
    {
        var panel = GrpMiddle.Find(name);
        FillText(panel, "Info/Level", "Lv." + guild.Level);
        FillText(panel, "Info/Name", PlayerText.Defuse(guild.Name));
        FillText(panel, "Score/Left/Amount", guild.PeopleAlive);
        // Boats that are mended have been sunk all the same.
        FillText(panel, "Score/Kill/Amount", guild.Members.Sum(member => member.Killed));
        Fly(panel?.Find("Flag"), guild);
        panel?.Find("Lead")?.Active = guild.PeopleAlive > other.PeopleAlive;
    }

    void Look()
    {
        FillTime();
        FillInfo();
        if (War.HasMissedNews) War.RequestEnterGuildBattleField();
        if (Self.Alive) War.RequestMove();
        if (War.HaveNewPlayer) FreshShips();
        if (!War.BattleFieldEnd || BattleEned) return;
        // Without it the page is filled anew, and then shows the result.
        if (question is { IsOpened: true }) { question.Close(); return; }
        BattleEned = true;
        result!.Show(Template);
    }

    void FillTime()
    {
        // The last second counts down to 0 before the time is over.
        var left = mBattleStart ? RegattaRules.Lasts - Math.Floor(War.SinceStart) : -War.SinceStart;
        var colour = left < red ? ColorInfo.red : ColorInfo.white;
        timeGroup.Active = !War.BattleFieldEnd && (!mBattleStart || left >= 0);
        // Whoever is afloat stays, unless he presses Escape. Afterwards the result has a button of its own.
        LeaveBtn.Active = BattleEned ? !result!.IsShown : !mBattleStart || !Self.Alive || left < 0;
        FillText(timeGroup, "Amount", $"<color={colour}>{TimeLeft.AsMinutes((long)Math.Max(left, 0))}</color>");
        FillText(timeGroup, "Text", $"<color={colour}>{KeywordsMgr.T(mBattleStart ? "MSG_FIGHT_TIME" : "MSG_PREPARA_TIME")}</color>");
        FillText(Template, middle + "Hint/Text",
            !Self.Alive ? KeywordsMgr.T("REGATTA_MENDED")
                .Fill(TimeLeft.AsMinutes((long)Math.Max(Self.Until - TimeSync.ServerTimeSeconds, 0)))
            : Self.Killed > 0 ? KeywordsMgr.T("REGATTA_SO_FAR").Fill(Self.Killed, Self.Contribute)
            : KeywordsMgr.T("REGATTA_SAIL"));
        LookOut();
    }

    [Click(middle + "BtnLeft")]
    void OnClickLeaveBattle()
    {
        if (War.BattleFieldEnd) Leave();
        else question = Pages.Confirm(KeywordsMgr.T("MSG_GUILD_LEVEL_BATTLE_FIELD"), Leave);
    }
    protected internal override void GoBack() => OnClickLeaveBattle();
    internal void Leave()
    {
        // The harbour's music comes back after that of the result.
        MusicMgr.Instance?.PlayBGMusic(MusicMgr.music_main_city);
        Ask(War.RequestQuiteBattleField);
    }

    public override void Dispose()
    {
        foreach (var ship in mAllShipCtrl.Values) ship.Clear();
        mAllShipCtrl.Clear();
        base.Dispose();
    }
}

/// <summary>After the race: what everybody has done for it.</summary>
[Template("ui/guild:GuildFightResultUIPage")]
sealed class ResultPart(UIGuildBattleFightPage page) : UIBasePanel(page)
{
    const string own = "#e2dfb9";
    [Widget("GrpFrame")] readonly Node frame = null!;

    protected override void Fill()
    {
        var war = Player.GuildBattleData;
        var lost = war.EnemyGuildItem is { ActiveNow: true };
        (frame.Find("Defeat")!.Active, frame.Find("Image")!.Active) = (lost, !lost);
        var list = frame.Find("GrpResult/Mask/List")!;
        foreach (var row in list.Children) row.Active = false;
        foreach (var (place, member) in war.PrepareResultData().Index())
        {
            var row = list.Find($"item{place}") ?? list.Find("Item")!.Copy(list);
            (row.Name, row.Active, member.BattleRank) = ($"item{place}", true, place + 1);
            var colour = member == war.MySelf ? ColorInfo.orange : member.GuildID == war.MyGuildData?.ID ? own : ColorInfo.red;
            foreach (var (name, value) in (ReadOnlySpan<(string, object)>)[("Rank", PlayerText.Defuse(member.Name)),
                ("Kill", member.Killed), ("Combo", member.Killed), ("Contribute", member.Contribute)])
                Page.FillText(row, name, $"<color={colour}>{value}</color>");
        }
        Page.FillText(frame, "Next", !lost && TimeSync.LocalDateTime.DayOfWeek != DayOfWeek.Sunday
            ? KeywordsMgr.T("REGATTA_GOES_ON").Fill(PlayerText.Defuse(war.MyGuildData!.Name), RegattaRules.Hour)
            : KeywordsMgr.T("REGATTA_PRIZES"));
        var self = war.MySelf;
        foreach (var (name, value) in (ReadOnlySpan<(string, int)>)[("Rank/Amount", self.BattleRank), ("Kill", self.Killed),
            ("Combo", self.Killed), ("Contribute", self.Contribute)]) Page.FillText(frame, "OwnResult/" + name, value);
        UIBattleEndPage.Jingle(!lost);
        if (!lost) Page.ShowEffect("fx_shenglichuxian_prefab", frame.Find("Image/Title"));
    }
    [Click("GrpFrame/BtnLeft")] void OnClickLeave() => ((UIGuildBattleFightPage)Page).Leave();
}
