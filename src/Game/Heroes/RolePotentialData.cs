using Velmora.Wire;

namespace Velmora.Game;

/// <summary>A hero's potential: life, attack and defence that the player raises up to caps.</summary>
[Scripted]
public sealed class RolePotentialData : IDisposable
{
    public const int ActiveLevelMin = 1, ActiveLevelMiddle = 2, ActiveLevelMax = 3;
    const int life = PlayerActor.Attr_Life, last = PlayerActor.Attr_MagicDefense, mostChanges = 5;

    readonly Gate inspire = new(opensOnLoss: true);
    readonly int actorId;
    // By attribute id, counted from life.
    readonly int[] values = new int[last - life + 1], caps = [1, 1, 1, 1, 1];
    PlayerActor? actor;

    public RolePotentialData(PlayerActor hero)
    {
        (actor, actorId) = (hero, hero.ID);
        ConfigData(hero.RoleMark, hero.Level);
    }

    public int Life => values[0];
    public int Attack => values[1];
    public int MagicAttack => values[2];
    public int Defense => values[3];
    public int MagicDefense => values[4];
    public PlayerActor? Actor => actor ??= GameMgr.Player.FellowInventory.GetFellow(actorId);

    static bool Knows(int type) => type is >= life and <= last;
    public int GetAttr(int type) => Knows(type) ? values[type - life] : 0;
    public int GetMaxAttr(int type) => Knows(type) ? caps[type - life] : 0;
    public void SetAttr(int type, int value) { if (Knows(type)) values[type - life] = value; }
    public void SetMaxAttr(int type, int value) { if (Knows(type)) caps[type - life] = value; }
    public void ResetAttr() => Array.Clear(values);
    public bool IsNeedReset() => values.Sum() > 0;
    public bool IsAllAttrMax() => values.Zip(caps).All(pair => pair.First >= pair.Second);

    /// <summary>Works the caps out again. They stay where no table knows better.</summary>
    public void ConfigData(int mark, int level)
    {
        if (CapsOf(mark, level) is not { Length: > 0 } caps) return;
        var factor = GetMaxFactor();
        foreach (var cap in caps)
            if (cap is [var type, var most, ..]) SetMaxAttr(type, (int)(most * factor));
    }
    /// <summary>Attribute and cap, before his quality counts. There is one row for each five levels, under the last of them.</summary>
    internal static int[][] CapsOf(int mark, int level) =>
        DataTableMgr.Instance.GetPotMaxBaseTable(mark)?.data[level - (level - 1) % 5 + 4]?.PotentialMax ?? [];
    public void ResetMaxData(int mark, int level) => ConfigData(mark, level);
    public float GetMaxFactor() =>
        Actor is { } hero && DataTableMgr.Instance.GetPotMaxAdditionRatioTable(hero.RoleMark)?.data[hero.Quality] is { } row
            ? row.AdditionRatio / 10000f : 1;

    /// <summary>What one stimulation costs, or null when no table says so.</summary>
    public static IReadOnlyList<ItemData>? GetStamulateNeed(int mark, int Stamulevel)
    {
        if (Stamulevel is >= ActiveLevelMin and <= ActiveLevelMax)
            return DataTableMgr.Instance.GetPotInspireTypeTable(mark)?.data[Stamulevel]?.InspireCostOnce;
        Log.e("error pragma");
        return null;
    }

    /// <summary>Says what is missing, or opens the page that helps.</summary>
    public bool CanStamulate(int mark, int type, int times)
    {
        if (IsAllAttrMax())
        {
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_FELLOWINFO_All_ATTR_MAX"));
            return false;
        }
        if (GetStamulateNeed(mark, type) is not { } needs) return false;
        if (Costs.Missing(needs, times) is not { } lack) return true;
        if (lack.Type == (int)EItemType.BASE || lack.ID == (int)EItemID.SEA_HEART) lack.Offer();
        else UIManager.Instance.MessagePopUp(lack.Text);
        return false;
    }

    public bool IsRequesting { get => inspire.Busy; set => inspire.Busy = value; }
    /// <summary>What the last answer has changed: its attributes in their order, with gain and critical marker.</summary>
    public int[]? AllID { get; private set; }
    public int[]? DeltaData { get; private set; }
    public int[]? CritData { get; private set; }
    public int GetCrit(int id) => AllID is { } ids && Array.IndexOf(ids, id) is >= 0 and var place ? CritData![place] : 0;

    /// <summary>0 sent, 1 when a request is on its way.</summary>
    /// <param name="type">The level of stimulation from 1 to 3.</param>
    /// <param name="subType">1 one by one, 2 five at once.</param>
    public int RequestAddPotential(int type, int times, int subType)
    {
        return inspire.Send<HeroInspired>("potential_inspire", [actorId, type, times, subType], Apply, ended: code =>
        {
            if (code != 0) Forget();
            EventMgr.Raise(EID_FELLOW_POTENTIAL_ACTIVE, code);
        }, mode: BodyMode.Xor);
    }

    void Forget() => (AllID, DeltaData, CritData) = (new int[mostChanges], new int[mostChanges], new int[mostChanges]);

    void Apply(HeroInspired reply)
    {
        Forget();
        var place = 0;
        foreach (var grown in reply.Grown)
        {
            var (id, value) = (grown.Attribute, grown.Value);
            if (place < mostChanges)
                (AllID![place], DeltaData![place], CritData![place]) = (id, Knows(id) ? value - GetAttr(id) : 0, grown.Lucky);
            place++;
            SetAttr(id, value);
        }
        Intake.Apply(reply.Changes);
        if (Actor is not { } hero) return;
        hero.DataDirty = true;
        LocalPlayerInfoData.PowerChanged();
        hero.ResetData?.ResetGotDataFlag();
    }

    public void Dispose() => (actor, AllID, DeltaData, CritData) = (null, null, null, null);
}
