namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    /// <summary>The highest VIP level that the tables know.</summary>
    public static int s_MaxVipLevel => highestVip.Value;
    static readonly FromTables<int> highestVip = new(tables => tables.GetTableByName("role_vip_level")?.Keys.DefaultIfEmpty().Max() ?? 0);
    static readonly FromTables<int> levels = new(tables => tables.GetTableByName("role_level")?.Count ?? 0);

    int level = 1;
    public int Level
    {
        get => level;
        set
        {
            if (level == value) return;
            var old = level;
            level = value;
            MaxExp = GetMaxExp(value);
            MaxStamina = GetMaxStamina(value);
            MaxEnergy = GetMaxEnergy(value);
            RedPointMgr.Changed(ERD_FELLOW_TOP);
            RedPointMgr.Changed(ERD_EQUIP_TOP);
            Refresh();
            EventMgr.Raise(EID_MAP_CHECK, 0);
            AchievementForApple.Instance.ReportArchivement(AchievementType.TeamLevel, value);
            if (old > 0) GameMgr.Instance?.updateRoleInfo(updateRoleDataType.ROLE_LEVEL_UP, "");
        }
    }
    public int CurrentExp { get; set; }
    public int MaxExp { get; set; }

    ushort vip;
    public ushort VIPLv
    {
        get => vip;
        set
        {
            if (vip == value) return;
            if (mGetGameServerLogin)
                for (var reached = vip + 1; reached <= value; reached++) VIP.AddTempNoSeeVip(reached);
            vip = value;
            VIP.ConfigNoSeeVipList();
            SignIn.ReSetSignedState();
            VIP.SetVipData();
            EventMgr.Raise(EID_UI_REFRESH, 0);
            EventMgr.Raise(EID_VIP_LEVEL_UP, 0);
            if (mGetGameServerLogin && !UIManager.Instance.FindPage(PAGE_ID_VIP_UP))
                UIManager.Instance.OpenOverlapPage(PAGE_ID_VIP_UP, null);
        }
    }

    int totalRecharge;
    public int TotalRecharge { get => totalRecharge; set { totalRecharge = value; EventMgr.Raise(EID_TOTAL_RECHARGE_CHANGE, 0); } }
    int rechargeDay;
    public int TodayRecharge { get; set { field = value; rechargeDay = TimeSync.LocalDateTime.Day; } }
    /// <summary>0 before the first recharge.</summary>
    public int FirstPayState { get; set; }
    /// <summary>The VIP gift packages that have been bought.</summary>
    public List<int> PackageList { get; private set; } = [];
    /// <summary>The recharge offers that have been bought; a second time they cost more.</summary>
    public List<int> VIPPayList { get; private set; } = [];

    public int GetMaxExp(int level) => Row(level)?.Exp ?? 0;
    public int GetMaxStamina(int level) => Row(level)?.Stamina ?? 0;
    public int GetMaxEnergy(int level) => Row(level)?.Energy ?? 0;
    public int GetMaxFellowLevel(int level) => Row(level)?.FellowLevel ?? 0;
    public int GetEquipLevelMax(int level) => Row(level)?.EquipMaxLevel ?? 0;
    public bool IsLevelMax(int level) => Row(level) is { Exp: 0 };
    public int MaxLevel => levels.Value;
    /// <summary>No hero rises above it.</summary>
    public int FellowLevelMax => GetMaxFellowLevel(Level);
    static RoleLevelTable? Row(int level) => DataTableMgr.Instance.GetRoleLevelTable(level);

    /// <summary>All tables are there, perhaps new ones.</summary>
    void OnDataMgrInit(CoreEvent e)
    {
        if (e.Code != 0) { Log.e("DataMgr Initialisation failed"); return; }
        MaxExp = GetMaxExp(Level);
        MaxStamina = GetMaxStamina(Level);
        MaxEnergy = GetMaxEnergy(Level);
        adTalkingdata.Value = Switch(2);
        appsFlyer.Value = Switch(3);

        static bool Switch(int id) => DataTableMgr.Instance.GetUISwitchTable(id) is { Status: 1 };
    }
    static readonly Stored<bool> adTalkingdata = new("AdTalkingdata", false), appsFlyer = new("AppsFlyer", false);
}
