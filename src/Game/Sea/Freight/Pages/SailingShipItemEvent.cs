using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// A ship on the sea of the Great Freight. Hour by hour she comes nearer to the end of her
/// lane; meanwhile she tacks against the wind, so that one sees her sail.
/// </summary>
public sealed class SailingShipItemEvent : Component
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

    /// <summary>Where there is room beside these lanes: in the middle of the short ways of further ships.</summary>
    static readonly Vector2[] gaps =
    [
        new(110, 166), new(-730, 166), new(-430, 166), new(110, -24), new(-190, 166), new(-490, -114), new(-230, -114), new(-670, -114),
        new(-10, -114), new(-210, 16), new(-930, -114), new(-590, 166), new(-750, 16), new(-490, 36), new(-30, 166), new(-30, 46),
    ];
    static readonly Vector2 ahead = new(45, -26);

    /// <summary>The way of each ship. In a crowd they sail beside those who came first, each a little farther out.</summary>
    public static (Vector2 From, Vector2 To) Lane(int place)
    {
        const float turn = 2.4f, wide = 104, high = 66;
        if (place >= lanes.Length && place < lanes.Length + gaps.Length)
            return (gaps[place - lanes.Length] - ahead, gaps[place - lanes.Length] + ahead);
        var (lane, row) = (lanes[place % lanes.Length], place / lanes.Length);
        var beside = new Vector2(MathF.Cos(place * turn) * wide, MathF.Abs(MathF.Sin(place * turn)) * high) * MathF.Sqrt(row);
        return (Within(lane.From + beside), Within(lane.To + beside));
    }
    /// <summary>Neither under the bars nor beyond the edge. Whoever would sail out in the east keeps to this side of the others.</summary>
    static Vector2 Within(Vector2 place)
    {
        const float east = 150;
        return Vector2.Clamp(place with { X = MathF.Min(place.X, 2 * east - place.X) }, new(-975, -140), new(east, 200));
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

    /// <summary>Leaves her lane by as much as keeps her clear of those who are there.</summary>
    /// <param name="taken">Their places; hers joins them.</param>
    public void KeepClearOf(List<Vector2> taken)
    {
        const int most = 60;
        const float turn = 2.4f;
        var room = new Vector2(150, 118) * Size;
        var place = Course;
        for (var step = 1; step < most && taken.Exists(Near); step++)
            place = Within(Course + new Vector2(MathF.Cos(step * turn), MathF.Sin(step * turn)) * room * MathF.Sqrt(step) / 2);
        (from, to) = (from + place - Course, to + place - Course);
        taken.Add(place);
        Sail();

        bool Near(Vector2 other) => MathF.Abs(other.X - place.X) < room.X && MathF.Abs(other.Y - place.Y) < room.Y;
    }

    ResourceShipItem? ship;
    Vector2 from, to;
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
    void Sail()
    {
        if (ship is not { } sailing) return;
        if (sailing.RestSeconds is < 0)
        {
            (ship, Node.Active) = (null, false);
            arrived?.Invoke();
            return;
        }
        var time = (float)World.Clock.Now + phase;
        var (way, left) = (to - from, Math.Clamp((float)(sailing.EndSailingTime - TimeSync.ServerTimeSeconds) / length, 0, 1));
        var across = Vector2.Normalize(new(-way.Y, way.X)) * MathF.Sin(time / breath * 0.6f) * tack;
        Course = to - way * left;
        Node.NeedBox().Place = Course + across + new Vector2(0, MathF.Sin(time * breath) * 2);
        Node.LocalAngles = new(0, 0, MathF.Sin(time * breath * 0.8f) * swing);
    }
}
