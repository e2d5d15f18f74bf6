using System.Numerics;

namespace Velmora.Game;

/// <summary>A place on a <see cref="TPath"/>.</summary>
[Scripted]
public sealed class TWayPoint : Component
{
    public enum TWayPointType { Line, Curve, Unknown }

    /// <param name="position">Seen from the path.</param>
    /// <param name="forward">The way on which it was reached.</param>
    /// <param name="length">From the one before.</param>
    /// <param name="lineLength">From the start of the path.</param>
    [Scripted]
    public readonly record struct TWayPointItem(Vector3 position, Vector3 forward = default, float length = 0, float lineLength = 0);

    /// <summary>How it is reached.</summary>
    public TWayPointType inType { get; set; } = TWayPointType.Unknown;
    /// <summary>How it is left.</summary>
    public TWayPointType outType { get; set; } = TWayPointType.Unknown;
    /// <summary>Where a curve begins: how finely it is drawn, in seconds of sixty points each.</summary>
    public float duration { get; set; } = 0.1f;
    /// <summary>The points of the curve that leads here.</summary>
    public TWayPointItem[] WayPoints { get; set; } = [];
    /// <summary>Of the line that leads here, or of the whole curve.</summary>
    public float Length { get; set; }
    /// <summary>From the start to here, or to the end of the curve.</summary>
    public float LineLength { get; set; }
}

/// <summary>A way through the places below it, by lines and curves, told in the coordinates in which the path itself lies.</summary>
[Scripted]
public sealed class TPath : Component
{
    const float aSixtieth = 0.0166667f;

    TWayPoint[] mWayPoints = [];
    TWayPoint.TWayPointItem[] line = [];
    bool mbBuilt;

    public bool Valid
    {
        get
        {
            if (mWayPoints.Length == 0) mWayPoints = [.. Node.Children.Select(child => child.Get<TWayPoint>()).OfType<TWayPoint>()];
            return mWayPoints.Length >= 2;
        }
    }

    public void Reset()
    {
        if (!Valid) return;
        mbBuilt = false;
        BuildPath();
    }

    /// <summary>Measures the way once. Places that are moved later want a <see cref="Reset"/>.</summary>
    public void BuildPath()
    {
        if (mbBuilt || !Valid) return;
        mbBuilt = true;
        var (first, run, length) = (mWayPoints[0], new List<TWayPoint>(), 0f);
        if (first.outType == TWayPoint.TWayPointType.Unknown) first.outType = TWayPoint.TWayPointType.Line;
        (first.inType, first.Length, first.LineLength) = (TWayPoint.TWayPointType.Unknown, 0, 0);
        line = [new(first.Node.LocalPosition)];
        for (var i = 1; i < mWayPoints.Length; i++)
        {
            var (from, to) = (mWayPoints[i - 1], mWayPoints[i]);
            // Nobody knows how to go on from there.
            if (from.outType == TWayPoint.TWayPointType.Unknown) break;
            to.inType = from.outType;
            if (from.outType == TWayPoint.TWayPointType.Curve)
            {
                if (run.Count == 0) run.Add(from);
                run.Add(to);
                continue;
            }
            ProcessWave(run, ref length);
            var way = to.Node.LocalPosition - from.Node.LocalPosition;
            to.LineLength = length += to.Length = way.Length();
            line = [.. line, new(to.Node.LocalPosition, Along(way), to.Length, length)];
        }
        ProcessWave(run, ref length);
    }

    /// <summary>Draws a curve through some places, and ends the run.</summary>
    public void ProcessWave(List<TWayPoint> run, ref float length)
    {
        if (run.Count == 0) return;
        var places = run.ConvertAll(place => place.Node.LocalPosition);
        var (slices, start) = ((int)(run[0].duration / aSixtieth + 0.5f), length);
        List<TWayPoint.TWayPointItem> points = [new(places[0], lineLength: start)];
        for (var i = 0; i < places.Count - 1; i++)
        {
            var curve = new MovePath.Curve(places[Math.Max(i - 1, 0)], places[i], places[i + 1],
                places[Math.Min(i + 2, places.Count - 1)]);
            for (var k = 1; k <= slices + 1; k++)
            {
                var (before, next) = (points[^1].position, curve.At(k / (slices + 1f)));
                var way = next - before;
                points.Add(new(next, Along(way), way.Length(), length += way.Length()));
            }
        }
        foreach (var place in run.Skip(1)) (place.LineLength, place.Length, place.WayPoints) = (length, length - start, [.. points]);
        line = [.. line, .. points.Skip(1)];
        run.Clear();
    }

    static Vector3 Along(Vector3 way) => way == default ? default : Vector3.Normalize(way);

    /// <param name="fraction">Of the whole length, from 0 to 1.</param>
    public Vector3 GetPosition(float fraction) => GetFrame(fraction).position;
    public Vector3 GetForward(float fraction) => GetFrame(fraction).forward is var ahead && ahead != default ? ahead : Vector3.UnitY;
    public TWayPoint.TWayPointItem GetFrame(float fraction)
    {
        if (!Valid) return default;
        BuildPath();
        return At(Math.Clamp(fraction, 0, 1) * line[^1].lineLength);
    }

    public Vector3 GetPositionByLength(float length) => GetFrameByLength(length).position;
    public Vector3 GetForwardByLength(float length) => GetFrameByLength(length).forward;
    public TWayPoint.TWayPointItem GetFrameByLength(float length)
    {
        if (!Valid) return default;
        BuildPath();
        return At(Math.Clamp(length, 0, line[^1].lineLength));
    }

    TWayPoint.TWayPointItem At(float length)
    {
        var after = Array.FindIndex(line, point => point.lineLength > length);
        if (after < 0) return new(Node.LocalPosition + line[^1].position, line[^1].forward);
        var (from, to) = (line[after - 1], line[after]);
        return new(Node.LocalPosition + Vector3.Lerp(from.position, to.position, (length - from.lineLength) / to.length), to.forward);
    }

    /// <summary>Lays a curve through these places.</summary>
    public static TPath Lay(Node under, params ReadOnlySpan<Vector3> places)
    {
        var path = new Node("Flight", under).Add<TPath>();
        foreach (var place in places)
            new Node("Place", path.Node) { LocalPosition = place }.Add(new TWayPoint { outType = TWayPoint.TWayPointType.Curve });
        return path;
    }
}

/// <summary>Moves its node along a path, and leaves it at the end.</summary>
public sealed class TPathView : Component
{
    public TPath? path { get; set; }
    /// <summary>A second.</summary>
    public float speed { get; set; } = 10;
    /// <summary>Starts again.</summary>
    public bool reset { get; set; }

    float mPathLength;

    /// <summary>It has come to the end.</summary>
    public bool Arrived => path is { IsAlive: true, Valid: true } way && way.GetPositionByLength(mPathLength) == way.GetPosition(1);

    protected override void OnFrame()
    {
        if (path is { IsAlive: true, Valid: true })
        {
            var at = path.GetFrameByLength(mPathLength);
            Node.LocalPosition = at.position;
            if (at.forward != default) Node.LocalRotation = Turn.Towards(at.forward, Vector3.UnitY);
            mPathLength += speed * (float)Clock.FixedStep;
        }
        if (reset) (reset, mPathLength) = (false, 0);
    }
}
