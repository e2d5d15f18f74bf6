namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    /// <summary>From here on stamina is shown in red: no reward adds to it.</summary>
    public const int MAX_STAMINA = 10000;

    // Ids under which costs and rewards name them.
    const int gold = (int)EItemID.GOLD, credit = (int)EItemID.DIAMOND, stamina = (int)EItemID.STAMINA, energy = (int)EItemID.ENEGY,
        guildCoin = (int)EItemID.PRESTIGE, arenaCoin = (int)EItemID.MEDAL_OF_HONOUR, treasureCoin = (int)EItemID.TREASURE,
        wakeDust = (int)EItemID.WAKE_DUST, shipFame = (int)EItemID.SHIPFAME, vipExp = (int)EItemID.VIP_EXP,
        lowScore = (int)EItemID.GemLowCoin, highScore = (int)EItemID.GemHighCoin;

    readonly int[] money = new int[highScore + 1];

    public int Gold { get => money[gold]; set { if (Change(gold, value)) { SetShowGoldText(); Refresh(); } } }
    public int Credit { get => money[credit]; set { if (Change(credit, value)) { SetShowCreditText(); Refresh(); } } }
    public int Energy { get => money[energy]; set { if (Change(energy, value)) { SyncShowEnergy(); Refresh(); } } }

    /// <summary>-1 while it is not known. What is spent adds to the vigour of the guild.</summary>
    public int CurrentStamina
    {
        get => money[stamina];
        set
        {
            var spent = money[stamina] - value;
            if (!Change(stamina, value)) return;
            if (spent > 0) GuildMgr.CurGuildItem?.AddVigour(spent);
            SyncShowStamina();
            Refresh();
        }
    }

    public int MaxStamina { get; set { if (field != value) { field = value; SyncShowStamina(); Refresh(); } } }
    public int MaxEnergy { get; set { if (field != value) { field = value; SyncShowEnergy(); Refresh(); } } }

    public int AlliCoin { get => money[guildCoin]; set => Store(guildCoin, value, EID_UI_REFRESH); }
    public int ArenaCoin { get => money[arenaCoin]; set => Store(arenaCoin, value, EID_UI_REFRESH); }
    public int WakeDust { get => money[wakeDust]; set => Store(wakeDust, value, EID_UI_REFRESH); }
    public int TreasureLowCoin { get => money[lowScore]; set => Store(lowScore, value, EID_UI_REFRESH); }
    public int TreasureHighCoin { get => money[highScore]; set => Store(highScore, value, EID_UI_REFRESH); }
    public int ShipFame { get => money[shipFame]; set => Store(shipFame, value, EID_SHIP_RED_POINT_REFRESH); }
    public int TotalVipExp { get => money[vipExp]; set => money[vipExp] = value; }
    public int ExpeditonCoin { get; set; }
    int friendPoint, blackMarketCoin;
    public int FrendPoint { get => friendPoint; set { friendPoint = value; EventMgr.Raise(EID_UI_REFRESH, 0); } }

    public string ShowGold { get; private set; } = "";
    public string ShowCredit { get; private set; } = "";
    public string ShowStamina { get; private set; } = "";
    public string ShowEnergy { get; private set; } = "";

    public void SetShowGoldText() => ShowGold = Short(Gold);
    public void SetShowCreditText() => ShowCredit = Short(Credit);
    public void SyncShowEnergy() => ShowEnergy = $"{Energy}/{MaxEnergy}";
    public void SyncShowStamina() => ShowStamina =
        (CurrentStamina < MAX_STAMINA ? $"{CurrentStamina}" : $"<color={ColorInfo.red}>{CurrentStamina}</color>") + $"/{MaxStamina}";
    static string Short(int amount) => amount < 1_000_000 ? $"{amount}" : amount / 10_000 + KeywordsMgr.T("MSG_WAN");

    /// <summary>The new total of a currency. Only the first four tell the pages; for the others the caller does.</summary>
    public void SetBaseData(int id, int count)
    {
        switch (id)
        {
            case gold: Gold = count; break;
            case credit: Credit = count; break;
            case stamina: CurrentStamina = count; break;
            case energy: Energy = count; break;
            case guildCoin or arenaCoin or treasureCoin or shipFame or vipExp or lowScore or highScore: money[id] = count; break;
        }
    }

    public int GetBaseMoney(int id) => (uint)id < (uint)money.Length ? money[id] : 0;

    /// <summary>Pays before the server has confirmed it: gold and credits only. False when there is not enough.</summary>
    public bool SimulateCostBaseMoney(int id, int count)
    {
        if (id is not (gold or credit) || money[id] < count) return false;
        SetBaseData(id, money[id] - count);
        return true;
    }

    bool Change(int id, int value)
    {
        if (money[id] == value) return false;
        money[id] = value;
        return true;
    }
    void Store(int id, int value, int told) { money[id] = value; EventMgr.Raise(told, 0); }

    /// <summary>Off while many values change at once.</summary>
    public bool NotifyEnabled { get; set; } = true;
    void Refresh() { if (NotifyEnabled) EventMgr.Raise(EID_UI_REFRESH, 0); }
}
