using System.Numerics;

namespace Velmora.Game;

/// <summary>The fingers that lie on a map, for gestures of several: place and number of each.</summary>
[Scripted]
public sealed class InputAgent
{
    readonly List<Vector3> mTouchPoints = [];

    public static InputAgent Instance { get; } = new();
    public Vector3[] TouchPoints => [.. mTouchPoints];

    public void PushPoint(Vector3 point)
    {
        // One whose end nobody has seen begins anew.
        PopPoint(point);
        mTouchPoints.Add(point);
    }
    public void PopPoint(Vector3 point) { if (Find(point) is >= 0 and var place) mTouchPoints.RemoveAt(place); }
    public void RefreshPoint(Vector3 point) { if (Find(point) is >= 0 and var place) mTouchPoints[place] = point; }
    int Find(Vector3 point) => mTouchPoints.FindIndex(known => known.Z == point.Z);
}

[Scripted] public sealed class MapElementEvent(int element) : CoreEvent(EID_MAP_ELEMENT_CLICK, element);
[Scripted] public sealed class MapDragEvent(PointerEvent touch) : CoreEvent(EID_MAP_DRAG, touch);
[Scripted] public sealed class MapEndDragEvent(PointerEvent touch) : CoreEvent(EID_MAP_END_DRAG, touch);
