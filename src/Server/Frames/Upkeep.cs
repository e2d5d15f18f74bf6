using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// What goes on for all, whoever calls: guilds, races. If one of them can't, the call that has met it is taken back and begins anew
/// without it. It stays as it is until the next day or start, the log tells once, and everything else goes on.
/// </summary>
sealed class Upkeep
{
    readonly HashSet<string> aside = [];
    int day;

    /// <summary>For tests, which want to hear of every fault: the call fails.</summary>
    internal bool IsStrict { get; set; }

    /// <param name="what">As the log names it.</param>
    /// <returns>False when it has been put aside.</returns>
    internal bool Do(string what, Action work)
    {
        if (ServerTime.Today is var today && today != day)
        {
            day = today;
            aside.Clear();
        }
        if (aside.Contains(what)) return false;
        try { work(); }
        // A disk that is full is in everybody's way.
        catch (Exception problem) when (!IsStrict && problem is not (Stuck or IOException or UnauthorizedAccessException))
        {
            throw new Stuck(what, problem);
        }
        return true;
    }

    /// <returns>What comes of it, or what holds while it is put aside.</returns>
    internal T Do<T>(string what, Func<T> work, T otherwise)
    {
        Do(what, () => { otherwise = work(); });
        return otherwise;
    }

    internal void PutAside(Stuck stuck)
    {
        aside.Add(stuck.Message);
        Journal.Exception(stuck.InnerException!, $"{stuck.Message} can't go on until tomorrow or the next start. Everything else does");
    }

    internal sealed class Stuck(string what, Exception problem) : Exception(what, problem);
}
