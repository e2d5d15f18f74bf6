using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Tales give heroes experience. They count at once, the server hears of several together, and what it refuses is taken back.
/// </summary>
/// <param name="first">The id of the first tale; the others follow it.</param>
/// <param name="send">Sends how many of each a hero has heard.</param>
/// <param name="refused">Something was taken back.</param>
sealed class Tales(int first, int kinds, Func<PlayerActor, int[], int> send, int answer, Action refused, float quiet = 1.5f)
{
    /// <summary>What a hero was like before he heard them.</summary>
    sealed record Evening(PlayerActor Hero, int Level, int Exp);
    Evening? tonight;

    Batch<Evening> Batch => field ??= new(kinds, (evening, counts) =>
    {
        var result = send(evening.Hero, counts);
        if (result == RPCCallRecord.Sent && tonight == evening) tonight = null;
        return result;
    }, answer, TakeBack) { Quiet = quiet, Confirmed = SetAside };

    public bool Busy => Batch.Busy;
    /// <summary>The answer brings level and experience, so nothing may be added meanwhile.</summary>
    public bool Sending => Batch.Sending;
    public void Flush() => Batch.Flush();

    /// <summary>On the highest level nothing is left to fill.</summary>
    public static float Filled(PlayerActor hero) =>
        hero.ExpMax < 1 || GameMgr.Player.IsLevelMax(hero.Level) ? 1 : Math.Min((float)hero.Exp / hero.ExpMax, 1);
    /// <summary>As it is written on that bar.</summary>
    public static string Told(PlayerActor hero) =>
        GameMgr.Player.IsLevelMax(hero.Level) ? KeywordsMgr.T("HAD_MAX_LEVEL") : $"{hero.Exp}/{hero.ExpMax}";

    /// <summary>The text that says why he gets no further; null when he does.</summary>
    /// <param name="full">False where it is enough that some experience still finds room.</param>
    public static string? Limit(PlayerActor hero, bool full = true) => GameMgr.Player.IsLevelMax(hero.Level) ? "HAD_MAX_LEVEL"
        : full && hero.Level >= hero.LevelMax ? "MSG_FELLOWEXP_PAGE_FELLOWLEVEL_OVERFLOW" : null;

    /// <summary>Tells one. Says why not, and is false then.</summary>
    /// <param name="risen">Gets the level before, if he has another now.</param>
    public bool Tell(PlayerActor hero, int id, Action<int> risen)
    {
        if (VirtualItem.Creator(id) is not { } tale) return false;
        if (GameMgr.Player.Level < tale.UseLevel) return Not("MSG_FELLOW_LEVELLIMIT", tale.UseLevel);
        if (Limit(hero, full: hero.Exp >= hero.ExpMax) is { } limit) return Not(limit);
        if (Sending || hero.RequestingUsePotion || !GameMgr.Player.Inventory.SimulateCostItem(id, 1)) return false;
        if (tonight?.Hero != hero) tonight = new(hero, hero.Level, hero.Exp);
        var level = hero.Level;
        hero.LevelUp(tale.UseValue);
        Batch.Add(tonight, id - first);
        if (hero.Level > level) risen(level);
        return true;

        static bool Not(string key, int number = 0)
        {
            UIManager.Instance.MessagePopUp(KeywordsMgr.T(key).Fill(number));
            return false;
        }
    }

    /// <summary>Moves the bar of a hero from where it was to where it is now, and once through for each level.</summary>
    /// <param name="bar">Asked for at each frame: a list may have taken it for somebody else.</param>
    public static IEnumerator GoSlider(PlayerActor hero, Func<Slider?> bar, int level, float from, int frames)
    {
        const float framesPerSecond = 30;
        var (length, seconds) = (hero.Level - level + Filled(hero) - from, frames / framesPerSecond);
        for (var time = 0f; time < seconds; time += World.Current.Clock.Delta)
        {
            var fill = from + length * time / seconds;
            bar()?.Value = fill < 1 ? fill : fill % 1;
            yield return null;
        }
        bar()?.Value = Filled(hero);
    }

    /// <summary>An answer tells what the server has left of a kind, and that includes what the next hero has heard already.</summary>
    void SetAside(int[] confirmed)
    {
        for (var kind = 0; kind < kinds; kind++)
            if (confirmed[kind] > 0) GameMgr.Player.Inventory.SimulateCostItem(first + kind, Batch.Waiting(kind));
    }

    void TakeBack(Evening evening, int[] counts)
    {
        (evening.Hero.Level, evening.Hero.Exp, evening.Hero.DataDirty) = (evening.Level, evening.Exp, true);
        Costs.TakeBack(counts.Select((count, i) => new ItemData(first + i, (int)EItemType.CONSUMABLE, count))
            .Where(tale => tale.Count > 0));
        if (tonight == evening) tonight = null;
        refused();
    }
}
