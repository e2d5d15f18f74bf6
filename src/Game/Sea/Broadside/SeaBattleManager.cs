namespace Velmora.Game;

/// <summary>Broadside: three captains have been rude in writing, and are answered with cannons.</summary>
[Scripted]
public sealed partial class SeaBattleManager
{
    public const int MAX_ACTIVITY_COUNT = 1;

    /// <summary>How far an answer is: the cannons speak, or they have settled nothing and the crews are to meet.</summary>
    public enum ActivityStep { Begin = 3, SeaBattleEnd, Combat, Over, Failed }

    [Owned(65)] public static partial SeaBattleManager Instance { get; }

    public SeaBattleManager()
    {
        Listen(this, EID_BATTLE_NEW_START_FIGHTING, _ => UISeaBattleCombatScreen.ShowBattleStart());
        // Other captains write at five.
        Listen(this, EID_SERVER_TIME_NOTIFY, e =>
        {
            if (e.Code == TimeInfo.GAME_RESET_HOUR && HasGetDataFromServer && !IsUnderWay)
                RequestRefresh(-1, _ => EventMgr.Raise(EID_SEA_BATTLE_REFRESH, 0));
        });
    }

    static LocalPlayerInfoData Player => GameMgr.Player;
    static DataTableMgr Tables => DataTableMgr.Instance;

    // People have higher numbers than any place in a crew.
    const int nobody = 19;
    /// <summary>The server's answer to a victory that cannot be true.</summary>
    const int unbelieved = 22;

    SeaBattleRecord record = new();
    ProtoUserActivityData Progress => record.user_activity_data;
    ShipActivityTable? Row => Tables.GetShipActivityTable(ActivityId);

    public bool HasGetDataFromServer { get; private set; }
    /// <summary>The way to the duel has begun.</summary>
    public bool IsLoadingToBattle { get; set; }

    public int[] Activities => record.activity_ids;
    public int ActivityId => record.user_ship_activity_id;
    public int ActivityNum => record.user_ship_activity_num;
    public int Step => record.user_ship_activity_step;
    /// <summary>A letter is being answered; the duel, or the fight of the crews, can be taken up.</summary>
    public bool IsUnderWay => ActivityId != 0 && Reached is >= ActivityStep.Begin and <= ActivityStep.Combat;
    ActivityStep Reached => (ActivityStep)Step;
    public bool isFinished(int id) => record.finish_ids.Contains(id);
    public bool inHistroyFinishIdList(int id) => record.history_finish_ids.Contains(id);
    public int GetBuyNum(int quality) => quality > 0 ? record.user_ship_activity_buy_num.ElementAtOrDefault(quality - 1) : 0;
    public int GetRefreshPrice(int quality) =>
        Tables.GetShipActivityConsumeTable(quality, GetBuyNum(quality) + 1)?.ConsumeList is [[_, _, var price, ..], ..] ? price : 0;
    public static int GetSeaBattleMaxEnterCount() => Tables.GetRoleVipLevelTable(Player.VIPLv)?.MaxEnterTimesSeaBattle ?? 0;
    public static int GetSeaBattleQuicklyFightMinVipLevel() =>
        Tables.Rows<RoleVipLevelTable>().Where(row => row.SeaBattleMaxQuicklyFightTimes > 0).Select(row => row.id).DefaultIfEmpty().Min();
    public int GetOpenChestPrice(int openCount) => Tables.GetConsumeVipTable(openCount)?.ShipActivityReward ?? 0;

    public string EnemyTeamName => Row?.EnemyTeamName ?? "";
    public int MyTeamCaptainId => Progress.additionDatas.ElementAtOrDefault(0);
    public int EnemyTeamCaptainId => Progress.additionDatas.ElementAtOrDefault(1);
    /// <summary>Whoever wrote the letter and calls across the water. He needn't fight himself.</summary>
    public int EnemyFace => Tables.GetCorpsDialogTable(Row?.CorpsDialogId ?? 0)?.Items is { Count: > 0 } words
        ? words.MinBy(line => line.Key).Value.CorpsID : EnemyTeamCaptainId;
    public int[] LeftActorIds => Progress.leftActors;
    /// <summary>
    /// Stars of a won answer: one for a captain who leads, one when their captain went down, one when nobody of them was left.
    /// </summary>
    public bool CheckStar(int idx) => idx switch
    {
        0 => MyTeamCaptainId > nobody,
        1 => Progress.rightLifes.ElementAtOrDefault(0) < 1,
        2 => Progress.rightLifes.All(life => life < 1),
        _ => false,
    };

    /// <summary>From the city: on with what is under way, or to the letters.</summary>
    public void Enter()
    {
        if (Player.Ship.ActiveShip is null) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_NO_ACTIVE_SHIP"));
        else if (IsUnderWay) ContinueActivity();
        else UIManager.Instance.OpenPage(PAGE_ID_SEA_BATTLE_ACTIVITY, new());
    }
    [TriesToday(FunctionID.SeaBattleActivity)]
    internal static (int, int)? Today() => Instance is { HasGetDataFromServer: true } sea
        ? (GetSeaBattleMaxEnterCount() - sea.ActivityNum, GetSeaBattleMaxEnterCount()) : null;

    /// <summary>What is offered today has to be known first.</summary>
    public void EnterWhenKnown() { if (HasGetDataFromServer) Enter(); else RequestRefresh(-1, _ => Enter()); }

    public void ContinueActivity() { if (Reached > ActivityStep.Begin) MeetCrews(); else StartSeaBattle(); }

    void StartSeaBattle()
    {
        if (Row is not { } row) return;
        var ship = Player.Ship.ActiveShip;
        var data = SeaBattleCtrl.BattleData = new()
        {
            LeftActors = [.. Player.TeamMembers], LeftTeamName = Player.NickName, LeftShipId = ship?.ID ?? 0,
            LeftShipLevel = ship?.ShipLevel ?? 1,
            RightActors = [.. row.NPCList.Select(PlayerActor.Npc).OfType<PlayerActor>()], RightTeamName = row.EnemyTeamName ?? "",
            RightShipId = row.ShipId, RightShipLevel = 1, DialogId = row.CorpsDialogId,
        };
        NameCaptains(data.RightActors.FirstOrDefault() as PlayerActor);
        IsLoadingToBattle = true;
        UIManager.Instance.Travel(new() { ["to"] = Roads.Duel }, ended: opened => IsLoadingToBattle &= opened);
    }
    void NameCaptains(PlayerActor? enemy) => Progress.additionDatas = [Player.TeamCaptain?.ID ?? 0, enemy?.ID ?? 0];

    /// <summary>The cannons have spoken.</summary>
    public void OnSeaBattleEnd(int result)
    {
        if (result != Duel.Undecided) { TellEnd(result == Duel.Won, quickly: null); return; }
        if (SeaBattleCtrl.Instance is not { } duel) return;
        var (left, right) = (duel.LeftShip.Fighters, duel.RightShip.Fighters);
        Progress.leftActors = [.. left.Select(fighter => fighter.actor.ID)];
        (Progress.leftLifes, Progress.rightLifes) = ([.. left.Select(Left)], [.. right.Select(Left)]);
        record.user_ship_activity_step = (int)ActivityStep.SeaBattleEnd;
        RequestUpdateActivityData();

        // Whoever lives has something left.
        static int Left(SeaBattleShipFighter fighter) =>
            fighter.Life < 1 ? 0 : Math.Max((int)(fighter.Life * 10000L / fighter.MaxLife), 1);
    }

    public void OnCombatEnd(int result) => TellEnd(result == 1, quickly: false);
    public void OnQuicklyFight()
    {
        if (Row is not { } row) return;
        NameCaptains(row.NPCList.Length > 0 ? PlayerActor.Npc(row.NPCList[0]) : null);
        TellEnd(won: true, quickly: true);
    }

    void TellEnd(bool won, bool? quickly) => RequestActivityOver(won ? [1, 1, 1, 1, 1] : [0, 0, 0, 0, 0],
        reply => ShowEnd(won ? reply : null, quickly),
        // What the server doesn't believe is no victory; everything else can be told again.
        refused: code => { if (code == unbelieved) ShowEnd(null, quickly); else Leave(); });

    /// <param name="prize">None for a defeat.</param>
    void ShowEnd(ProtoShipActivityOver? prize, bool? quickly)
    {
        // Whoever comes back by another way than the letters doesn't meet it again.
        record.user_ship_activity_step = (int)(prize is null ? ActivityStep.Failed : ActivityStep.Over);
        var (page, param) = (PAGE_ID_BATTLELOSTPAGE, new JsonValue { ["result"] = false, ["back"] = PAGE_ID_SEA_BATTLE_ACTIVITY });
        if (prize is not null)
        {
            if (quickly == false) Progress.rightLifes = [];
            // The prizes are the player's now, whenever the page finds time to show them.
            Intake.Apply(prize.consume_list);
            var gains = Intake.Take(prize.item_list).Items;
            (page, param) = (PAGE_ID_SEA_BATTLE_VICTORY, new()
            {
                ["activity_over_res"] = prize.myJson, ["gains"] = ProtoItemInfo.SummaryArrayToJson(gains),
                ["star"] = Enumerable.Range(0, 3).Count(CheckStar),
            });
        }
        if (quickly is { } fast) param["quickly_fight"] = fast;
        UIManager.Instance.OpenWhenIdle(page, param);
    }

    /// <summary>The server takes no result, so the player goes home. What he was at can be taken up again.</summary>
    static void Leave()
    {
        if (BattleShareData.IsInBattle) BattleShareData.QuitBattle(0); else SeaBattleCtrl.QuitToMaincity(0, null);
    }
}
