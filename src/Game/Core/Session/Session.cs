namespace Velmora.Game;

/// <summary>Why a session ends.</summary>
public enum Ending
{
    /// <summary>Back to the login screen.</summary>
    Relogin,
    /// <summary>Another role has logged in on the same run.</summary>
    OtherRole,
    /// <summary>The game is left, or starts over after an update of its resources.</summary>
    Quit,
}

/// <summary>Everything that lives as long as a player's session, in the order in which it ends.</summary>
public static class Session
{
    static readonly List<Owned> held = [];

    /// <summary>Grows with every ending. Whoever waits for something compares it to know whether the wish still counts.</summary>
    public static int Number { get; private set; }

    /// <summary>Nothing of a session is left.</summary>
    public static bool IsOver => held.Count == 0;

    internal static void Add(Owned place) => held.Add(place);
    internal static void Drop(Owned place) { if (held.Remove(place)) place.End(renew: false); }

    public static void End(Ending why)
    {
        Number++;
        foreach (var place in held.Where(place => Ends(place.Relogin, why)).OrderBy(place => place.Order).ToArray())
        {
            held.Remove(place);
            place.End(renew: why != Ending.Quit && place.Relogin == Relogin.Renew);
        }
    }

    static bool Ends(Relogin relogin, Ending why) => why switch
    {
        Ending.Relogin => relogin is Relogin.Drop or Relogin.Renew,
        Ending.OtherRole => relogin == Relogin.SameRole,
        _ => true,
    };
}
