namespace Velmora.Game;

// Levels, blessings and resets: what they cost, and the requests. A gem asks for one thing at a time.
partial class GemItem
{
    const int blessingItem = 120, levelItem = 121;

    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    /// <summary>A blessing waits for the player to keep it, and what it would change.</summary>
    public bool NeedSave;
    public int DeltaUpMainAttr, DeltaUpFightAttr;
    /// <summary>What was missing for the last blessing that was asked about.</summary>
    public string MaterialNotEnoughDes { get; private set; } = "";

    readonly ChosenCopies chosen =
        new(id => GameMgr.Player.GemMgr.GetGem(id) is { Equiped: false } copy ? (copy.Level, copy.BlessCount) : null);
    /// <summary>The gems of its kind that the next level will use up.</summary>
    public List<long> GemForConsume
    {
        get => chosen.Numbers;
        set
        {
            chosen.Numbers = value;
            EventMgr.Raise(EID_GEM_CONSUME_CHANGE, 0);
        }
    }

    static List<VirtualItem> Items(IEnumerable<ItemData> items) => [.. items.Select(VirtualItem.Creator)];

    public List<VirtualItem> GetNoLoseResetMaterial() => Items(Progress.Returned(GemProgress.NoLoss));
    public List<VirtualItem> GetLoseResetMaterial() => Items(Progress.Returned(GemProgress.Loss));
    public static List<VirtualItem> GetBlessMaterial(int level) => Items(new GemProgress(DataTableMgr.Instance, 0, level).BlessingPrice);
    /// <summary>Null for a gem at its highest level.</summary>
    public static List<VirtualItem>? GetQualityUpMaterial(int id, int level) =>
        new GemProgress(DataTableMgr.Instance, id, level).NextPrice is { } price ? Items(price) : null;

    static string Lacks(ItemData item) => KeywordsMgr.T("SOMETHING_NOT_ENOUGH").Fill(VirtualItem.Creator(item).Name);

    /// <param name="showTips">Helps the player to what is missing, where there is such help. Then there is nothing more to say.</param>
    public bool CanQualityUp(bool showTips, out string mErrorMsg)
    {
        mErrorMsg = "";
        if (Progress.NextPrice is not { } price) return false;
        foreach (var item in price)
        {
            var copies = item.Type == (int)EItemType.GEM;
            if ((copies ? GameMgr.Player.GemMgr.GetCanUseGemCount(GemID, item.ID) : Costs.Held(item.ID, item.Type)) < item.Count)
            {
                if (!showTips || !Offer(item, levelItem, item.Count)) mErrorMsg = Lacks(item);
                return false;
            }
            if (!copies || GemForConsume.Count >= item.Count) continue;
            mErrorMsg = KeywordsMgr.T("MSG_GEM_NOT_SELECT_GEM");
            return false;
        }
        return true;
    }

    static bool Offer(ItemData item, int findable, int needed)
    {
        if (item is { Type: (int)EItemType.BASE, ID: (int)EItemID.GOLD }) UITipsMgr.Instance.OfferGulls(needed);
        else if (item.ID == findable || item.Type == (int)EItemType.GEM) UITipsMgr.Instance.ShowFindPathDlg(item.ID, needed, true);
        else return false;
        return true;
    }

    /// <summary>How many blessings can be paid for.</summary>
    public int GetEnableMaxBlessCnt(int count, bool showTips)
    {
        var most = BagRules.MostBlessings;
        foreach (var item in Progress.BlessingPrice.Where(item => item.Count > 0))
        {
            var times = Costs.Held(item.ID, item.Type) / item.Count;
            if (times < count && !(showTips && Offer(item, blessingItem, count * item.Count))) MaterialNotEnoughDes = Lacks(item);
            most = Math.Min(most, times);
        }
        return most;
    }
    public bool CanBless(int cnt) => GetEnableMaxBlessCnt(cnt, true) >= cnt;

    /// <summary>The next level. It may use up other gems.</summary>
    public int RequastQualityUp()
    {
        var given = GemForConsume.ToArray();
        return gate.Send<GemRaised>("treasure_up_star", [GemID, JsonValue.ListOf(given.Select(id => (JsonValue)id))], raised =>
        {
            foreach (var id in given) GameMgr.Player.GemMgr.RemoveGem(id);
            Intake.Apply(raised.Changes);
            Level = raised.Level;
        }, done: EID_GEM_QUEALITYUP);
    }

    /// <summary>Makes it as it was when it was new, and gives back what went into it.</summary>
    /// <param name="type">1 gives all of it, 2 a share.</param>
    public int RequestReset(int type) => gate.Send<GemReset>("treasure_reborn", [GemID, type], reset =>
    {
        (BlessMainAttr, BlessFightAttr, BlessCount, NeedSave, DeltaUpMainAttr, DeltaUpFightAttr) = (0, 0, 0, false, 0, 0);
        Level = 0;
        GemForConsume.Clear();
        Intake.Apply(reset.Changes);
        foreach (var gem in reset.Gems) GameMgr.Player.GemMgr.AddGem(new(gem.Item, 0, gem.Gem), false);
    }, done: EID_GEM_RESET);

    /// <summary>The result counts only when it is kept.</summary>
    public int RequastBless(int cnt) => gate.Send<GemBlessed>("treasure_belessing", [GemID, cnt], blessed =>
    {
        BlessCount = blessed.Blessings ?? BlessCount;
        (NeedSave, DeltaUpMainAttr, DeltaUpFightAttr) = (true, blessed.Main, blessed.Fight);
        Intake.Apply(blessed.Changes);
    }, done: EID_GEM_BLESS);

    public int RequestSaveBless() => gate.Send<GemBlessings>("treasure_belessing_success", [GemID], kept =>
    {
        (BlessMainAttr, BlessFightAttr) = (kept.Main, kept.Fight);
        (NeedSave, DeltaUpMainAttr, DeltaUpFightAttr) = (false, 0, 0);
        GameMgr.Player.FightPowerDirty = true;
    }, done: EID_GEM_SAVE_BLESS);
}
