namespace Velmora.Tables;

/// <summary>What the server tells a captain unasked. All of them share one push: [kind, data].</summary>
public enum Notice
{
    /// <summary>Somebody else has come aboard with the same account.</summary>
    Elsewhere = 0,
    /// <summary>[old level, new level, old wind, new wind, [[type, id, gain] …]]</summary>
    LevelUp = 1,
    Letter = 2,
    /// <summary>A <see cref="GuildNotice"/>.</summary>
    Guild = 3,
    /// <summary>Things lie on the quay, for the bag was full: 1 when they have just been left there, 0 when they still are.</summary>
    Quay = 6,
    /// <summary>The guild's houses have changed.</summary>
    GuildHouses = 7,
    /// <summary>[wind]</summary>
    Wind = 8,

    // The race of two guilds.
    /// <summary>[captain, state, when it ends by itself]</summary>
    BoatState = 10,
    /// <summary>[captain, [x, y]]</summary>
    BoatMoved = 11,
    /// <summary>[captain, [seed, lives, lives, [heroes, ship], who leads, what the ship does for them, one's own crew]]</summary>
    BoatAttacked = 12,
    /// <summary>[guild, captain, name, [x, y], ship, power]</summary>
    BoatJoined = 15,
    /// <summary>[winner, loser, boats sunk by him, honour, lives]</summary>
    BoatSunk = 16,
    /// <summary>The boats of the guild with the lower number, then those of the other.</summary>
    Boats = 18,
    /// <summary>[when the water opened, who sank the first boat, guild, guild]</summary>
    RaceOpen = 19,
    /// <summary>[winner, loser]</summary>
    RaceOver = 20,
    /// <summary>[guild, captain]</summary>
    BoatLeft = 22,

    /// <summary>A text that is shown as it is.</summary>
    Words = 17,
    /// <summary>
    /// [start, welfare taken, [half-price goods bought, one number a day]]: bits count from day 1 and from the first item.
    /// </summary>
    Weeks = 21,
    /// <summary>Somebody has fought the captain in the Net Loft.</summary>
    LoftRecord = 23,

    // Fights of whole guilds.
    GuildFightInvited = 24,
    GuildFightNews = 25,
    GuildFightBegins = 26,
    GuildFightEnds = 27,

    /// <summary>[how often the captain's freight has been robbed, how often that was tried]</summary>
    FreightRobbed = 28,
}

/// <summary>What has happened at the captain's Long Table.</summary>
public enum GuildNotice
{
    /// <summary>Somebody asks for a seat.</summary>
    Asked = 1,
    /// <summary>The captain has lost his seat.</summary>
    Expelled = 2,
    /// <summary>He has another chair.</summary>
    Chair = 3,
    /// <summary>He has been let in.</summary>
    LetIn = 4,
    /// <summary>Somebody else has joined.</summary>
    Joined = 5,
    /// <summary>Anything else that the guild's page shows.</summary>
    Changed = 6,
}
