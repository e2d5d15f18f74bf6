namespace Velmora.Game;

// The halls of the guild, and the fight that the player is at.
partial class GuildItem
{
    // A start and an end must not be lost because something else is asked for.
    readonly Gate fight = new(opensOnLoss: true);
    string token = "";
    // The list of halls may be asked for again during a fight.
    (int Rooms, int Current) way;

    public List<GuildDungeonItem> GulidDungeons { get; set; } = [];
    public GuildDungeonInfo? CurrentGuildDungeonInfo { get; set; }
    public int CurrentSceneType { get; set; }
    public int CurrentSceneID { get; set; }
    public int CurrentDungeonID { get; set; }
    /// <summary>What the player did in the last fight.</summary>
    public long Harm { get; set; }
    /// <summary>What the last fight has left, in 1/10000.</summary>
    public float EndBattleScale { get; private set; }
    /// <summary>The last fight has won the room for the guild.</summary>
    public bool CurrentWon { get; set; }
    public int Rank { get; set; }
    public BoxData[] Chest => [];
    internal GuildDungeonItem? HallOf(int type) => GulidDungeons.Find(hall => hall.Type == type);

    public int RequestAllianceSceneList() => gate.Send("alliance_scene_list", JsonValue.List(),
        reply => GulidDungeons = [.. reply.Pairs
            .Select(hall => new GuildDungeonItem(int.Parse(hall.Key), Reading.Record<HallState>(hall.Value)))
            .OrderBy(hall => hall.Type)], done: EID_GET_GUILD_DUNGEON_LIST);

    /// <summary>The door isn't deaf while something else is asked for.</summary>
    internal void AskForHalls() => gate.WhenOpen(() => Asking.Aloud(RequestAllianceSceneList));

    public int RequestOpenGuildDungeon(int type, int dungeonID) =>
        gate.Send("alliance_open_scene", [type, dungeonID], reply => Contribution = reply.Int(0), ended: code =>
    {
        // Where somebody else was quicker, the way leads there, too.
        if (code is 0 or GuildRules.HallOpen) Asking.Aloud(RequestAllianceSceneList);
        else EventMgr.Raise(EID_GET_GUILD_DUNGEON_LIST, code);
    });

    static JsonValue Heroes => Crews.For(SceneData.SCENE_TYPE_ALLIANCE_COMMON);

    public void RequestStartGuildDungeon() =>
        fight.Send("alliance_enter_scene", [CurrentSceneType, CurrentSceneID, CurrentDungeonID, Heroes], reply =>
    {
        token = reply.Text();
        (Harm, EndBattleScale, CurrentWon) = (0, CurrentGuildDungeonInfo?.Schedule ?? 0, false);
        if (HallOf(CurrentSceneType) is not { } hall) return;
        hall.RestNumbers--;
        way = (hall.GuildDungeonInfo.Count, hall.BattleIndex);
    }, done: EID_GUILD_DUNGEON_START);

    /// <summary>
    /// Into the room: whoever sits there has the life that the others have left him, but never more than lasts for one fight.
    /// </summary>
    public void EnterHall()
    {
        var info = new LogicBattleStartInfo();
        info.overrideRightFighters = info.GetRightStartFighters();
        foreach (var foe in info.overrideRightFighters)
            if (CurrentGuildDungeonInfo?.EmeryInfo.TryGetValue(foe.actor.NPCID, out var left) == true)
                foe.startLife = (int)Math.Clamp(left, 1, foe.actor.Life);
        BattleShareData.LoadAndStart(info);
    }

    /// <summary>Keeps what a fight has done to the host; it is reported in a moment. His guards are new in each fight.</summary>
    internal void Remember(LogicBattle battle)
    {
        if (CurrentGuildDungeonInfo is not { TotalBlood: > 0 } room) return;
        Harm = 0;
        foreach (var foe in battle.FighterMgr.AllFighters)
        {
            if (foe.TeamSide == 0 || foe.StartLife <= foe.Life || !room.EmeryInfo.TryGetValue(foe.NpcId, out var left)) continue;
            long lost = foe.StartLife - Math.Max(foe.Life, 0);
            Harm += lost;
            room.EmeryInfo[foe.NpcId] = Math.Max(left - lost, 0);
        }
        Player.LeftHeroTotalHarm = Harm;
        EndBattleScale = room.EmeryInfo.Values.Sum() * Game.GuildDungeonInfo.Whole / room.TotalBlood;
    }

    public void RequestEndGuildDungeon(int result)
    {
        var room = CurrentGuildDungeonInfo;
        var report = JsonValue.ListOf((room?.EmeryInfo ?? []).Select(foe => JsonValue.List(foe.Key,
            Game.GuildDungeonInfo.FullLife(foe.Key) is > 0 and var full ? foe.Value * Game.GuildDungeonInfo.Whole / full : 0)));
        // Of all rooms, those behind this one stand untouched.
        var overall = ((way.Rooms - way.Current) * Game.GuildDungeonInfo.Whole + (long)EndBattleScale) / Math.Max(way.Rooms, 1);
        fight.WhenOpen(() => fight.Send<HallFought>("alliance_end_scene",
            [CurrentSceneType, CurrentSceneID, CurrentDungeonID, 1, Heroes, token, Harm, overall, EndBattleScale, report, result],
            fought => (CurrentWon, EndBattleScale) = (fought.IsWon, fought.Left), done: EID_GUILD_DUNGEON_END));
    }
}

partial class GuildData
{
    /// <summary>Where the garden leads: to chests that wait, into the hall that is open, or to whoever may open the next one.</summary>
    public static void VisitHall()
    {
        var pages = UIManager.Instance;
        // It lies over the city, whose sea is seen as before.
        UIUtility.SetOceanEnabled(pages.IsSceneHidden() ? 0 : 1);
        if (GameMgr.Player.GuildMgr.CurGuildItem is not { } guild) { pages.OpenPage(PAGE_ID_GUILD); return; }
        var once = new object();
        Listen(once, EID_GET_GUILD_DUNGEON_LIST, e =>
        {
            StopListening(once);
            if (e.Code != 0) return;
            GuildDungeonItem? Hall(int state) => guild.GulidDungeons.Find(hall => hall.State == state);
            if ((Hall(HallState.ChestsWait) ?? Hall(HallState.Open)) is { } open)
                pages.OpenWhenIdle(PAGE_ID_GUILD_INSTANCE_GO, new() { ["ID"] = open.DungeonID, ["Type"] = open.Type });
            else if (!guild.CurrentMember.PosFunc.Has(MemberFunctionData.FuncTypeOpenHall))
                pages.MessagePopUp(KeywordsMgr.T("MSG_GUILD_HALL_SHUT"));
            else if (Hall(HallState.Next) is { } next)
                pages.OpenWhenIdle(PAGE_ID_GUILD_INSTANCE_OPEN, new()
                {
                    ["overlap"] = true, ["Type"] = next.Type, ["ID1"] = next.DungeonIDs[0], ["ID2"] = next.DungeonIDs[1],
                    ["ID3"] = next.DungeonIDs[2],
                });
        });
        guild.AskForHalls();
    }
}
