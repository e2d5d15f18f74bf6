using System.Collections;

namespace Velmora.Game;

/// <summary>What a hero was like before he grew.</summary>
sealed class Before(PlayerActor hero)
{
    static List<int> Shown => EnumInfo.PlayerActor12AttrInfo.NextAttr2List;
    readonly Dictionary<int, int> values = Shown.ToDictionary(id => id, id => (int)hero.GetAttr(id));

    public PlayerActor Hero => hero;
    public int Power { get; } = hero.CompareCombatPower;
    public int this[int id] => values[id];
    public int GetDeltaAttr(int id) => Math.Max(0, (int)hero.GetAttr(id) - values[id]);
    public IEnumerable<(int Id, int By)> Gains => Shown.Select(id => (id, GetDeltaAttr(id))).Where(gain => gain.Item2 > 0);
}

// What growing has brought flies up one after another, and the power shines.
partial class UIFellowAttrPage
{
    [Widget("GrpMid/GrpChange/ImgPropertyBG")] readonly Node origeAttrGo = null!;

    /// <summary>What waits for its turn. Of many levels in a row all that an attribute has gained is told at once.</summary>
    readonly OrderedDictionary<int, int> attrQueue = [];
    Routine? attrFlyCor;
    Node? flying;

    internal Before? before { get; private set; }
    /// <summary>As the player saw him last.</summary>
    Before? lastSeen;
    internal Before Remember() => before = new(Hero);
    /// <summary>Other growth may have begun a record of its own since this one.</summary>
    internal void Remember(Before? earlier) => before = earlier;

    /// <summary>Lets his gains since the last record wait for their turn.</summary>
    internal void SetDeltaAttr()
    {
        foreach (var (id, by) in before?.Gains ?? []) attrQueue[id] = attrQueue.GetValueOrDefault(id) + by;
    }

    /// <summary>Shows what has changed since the last record, if it is this hero's.</summary>
    internal void ShowAttrChange()
    {
        if (before?.Hero != Hero) return;
        SetDeltaAttr();
        if (attrFlyCor is not { Ended: false }) attrFlyCor = Run(AttrFly());
        var gain = Hero.CompareCombatPower - before.Power;
        FlyGain(lblPower, gain);
        if (gain > 0) ShowEffect("fx_zhandoulitishengsaoguang_prefab", lblPower.Node.Parent, 1);
    }

    /// <summary>What his bonds or a badge have brought, as soon as the player is back from their pages.</summary>
    void TellNews()
    {
        var (was, record) = (lastSeen, before);
        FillGrpInfo();
        if (!IsTopPage || was?.Hero != Hero || was.Power >= Hero.CompareCombatPower) return;
        (before, Raised) = (was, figure);
        ShowAttrChange();
        Remember(record);
    }

    IEnumerator AttrFly()
    {
        while (attrQueue.Count > 0)
        {
            var (id, by) = attrQueue.GetAt(0);
            attrQueue.RemoveAt(0);
            var label = flying = origeAttrGo.Copy(origeAttrGo.Parent!, active: true);
            FillText(label, "LblContent", $"{PlayerActorUtil.GetAttrName(id)} +{by}");
            yield return Wait.Seconds(1);
            label.Destroy();
        }
    }

    /// <summary>They belong to a hero who is no longer on show.</summary>
    void DropGains()
    {
        attrQueue.Clear();
        attrFlyCor?.Stop();
        if (!flying.IsAlive()) return;
        // Until the end of the frame it is still there.
        flying.Active = false;
        flying.Destroy();
    }

    /// <summary>He has risen from this level already.</summary>
    internal void ShowLevels(int from)
    {
        var level = Hero.Level;
        Hero.Level = from;
        try { Remember(); }
        finally { Hero.Level = level; }
        ShowAttrChange();
    }

    /// <summary>Celebrates for a moment.</summary>
    /// <param name="news">What comes then. Until it is there nobody else comes forward: it would tell of him.</param>
    internal void Celebrate(string effect, Node? at, float seconds, HeroPart? news = null)
    {
        mbDoingAnim = true;
        ShowEffect(effect, at, seconds);
        Celebrate(seconds, () =>
        {
            if (news is not null) { news.Show(PageBody!, failed: () => mbDoingAnim = false); return; }
            mbDoingAnim = false;
            FillCurPart();
        });
    }
}
