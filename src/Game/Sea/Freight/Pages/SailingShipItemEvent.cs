using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// A ship on the sea of the Great Freight. Hour by hour she comes nearer to the end of her
/// lane; meanwhile she tacks against the wind, so that one sees her sail.
/// </summary>
public sealed class SailingShipItemEvent : Component, IGivesWay
{
    const float tack = 13, swing = 3.5f, breath = 1.7f;

    /// <summary>From where a ship comes on each lane, and where she goes.</summary>
    static readonly (Vector2 From, Vector2 To)[] lanes =
    [
        (new(-610, 170), new(-322.5f, 5)), (new(-790, 105), new(-530, -10)), (new(-360, 170), new(-100, 45)),
        (new(-322.5f, 5), new(-35, -225)),
        (new(-533.5f, -10), new(-270, -160)), (new(-100, 45), new(160, -145)), (new(-1020, -50), new(-740, -225)),
        (new(-110, 170), new(160, 50)),
    ];

    static readonly Vector2 lowest = new(-975, -140), highest = new(150, 200), ahead = new(45, -26);

    /// <summary>The way of each ship. When all lanes are taken, further ships have short ways, spread over the whole sea.</summary>
    public static (Vector2 From, Vector2 To) Lane(int place)
    {
        if (place < lanes.Length) return lanes[place];
        var spread = new Vector2(place * 0.7549f % 1, place * 0.5698f % 1);
        var middle = lowest + (highest - lowest) * spread;
        return (middle - ahead, middle + ahead);
    }

    const int few = 24, strips = 8;
    const float west = -1070, strip = 160;
    /// <summary>
    /// How many others there are. In a crowd they are smaller, and the strips of the
    /// sea move in turn, so that a picture changes only in one place.
    /// </summary>
    public static int Crowd { get; set; }
    static int Turns => Math.Clamp(Crowd / few, 1, strips);
    public static float Size => 0.8f / MathF.Sqrt(MathF.Max(Crowd / (float)few, 1));
    /// <summary>The names on their plates.</summary>
    public static bool CanRead => Size > 0.45f;

    /// <summary>Where she is on her way, without the tacking.</summary>
    public Vector2 Course { get; private set; }

    /// <summary>How much of the sea each needs for herself.</summary>
    public static Vector2 Room => new Vector2(180, 145) * Size;

    /// <summary>The player's own keeps her lane.</summary>
    public void GiveWay(Vector2 way)
    {
        if (arrived is not null) return;
        var place = Vector2.Clamp(Course + way, lowest, highest);
        (aside, Course) = (aside + place - Course, place);
    }

    ResourceShipItem? ship;
    Vector2 from, to, aside;
    long length;
    Action? arrived;
    float phase;

    /// <param name="start">Where she stands with all her way before her.</param>
    /// <param name="seconds">How long all of it takes.</param>
    /// <param name="home">Called once, when the voyage is over.</param>
    public void Initialize(ResourceShipItem data, Vector2 start, Vector2 end, long seconds, Action? home = null)
    {
        (ship, from, to, length, arrived, phase) = (data, start, end, Math.Max(seconds, 1), home, data.EnemyInfo.Cid % 97);
        Node.Active = true;
        Sail();
    }

    protected override void OnFrame()
    {
        if (arrived is not null || World.Clock.Frame % Turns == Math.Max((int)((Node.NeedBox().Place.X - west) / strip), 0) % Turns)
            Sail();
    }

    /// <summary>Follows the server's clock, however long nobody has looked.</summary>
    internal void Sail()
    {
        if (ship is not { } sailing) return;
        if (sailing.RestSeconds is < 0)
        {
            (ship, Node.Active) = (null, false);
            arrived?.Invoke();
            return;
        }
        var time = World.Clock.Now + phase;
        var (way, left) = (to - from, Math.Clamp((float)(sailing.EndSailingTime - TimeSync.ServerTimeSeconds) / length, 0, 1));
        var across = Vector2.Normalize(new(-way.Y, way.X)) * (float)Math.Sin(time / breath * 0.6f) * tack;
        Course = to - way * left + aside;
        // Others never sail below the bar, however long nobody asks for them anew.
        if (arrived is null) Course = Vector2.Clamp(Course, lowest, highest);
        Node.NeedBox().Place = Course + across + new Vector2(0, (float)Math.Sin(time * breath) * 2);
        Node.LocalAngles = new(0, 0, (float)Math.Sin(time * breath * 0.8f) * swing);
    }
}
