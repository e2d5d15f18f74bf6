using System.Numerics;
using System.Runtime.CompilerServices;

namespace Velmora.Game;

/// <summary>One picture of a comic. It gives way while it is dragged, and tells by event 3 when it is let go.</summary>
[Scripted]
public sealed class ManhuaController : Component, IPressed, IDragged
{
    const float mDragTweenDuration = 0.75f, way = 160, depth = 150, width = 2560, height = 1440;
    /// <summary>Pages have no depth: what is this far away looks half as large.</summary>
    const float half = 1280;

    Vector2 mBeginDragPosition;
    float mDragBeginZPos, mDragEndZPos, mDragEndElipsed;

    protected override void OnStart()
    {
        // It is touched wherever the picture leaves room.
        var touch = new Node("Touch", Node);
        var box = touch.NeedBox();
        (box.AnchorMin, box.AnchorMax, box.Pivot) = (new(0.5f), new(0.5f), new(0.5f));
        (box.Size, box.Place) = (new(width, height), default);
        touch.Add(new Picture { Plain = true, Colour = default, Hit = true });
    }

    public void BeginDrag(PointerEvent touch)
    {
        // Whoever swipes quickly doesn't push it away for good.
        if (mDragEndElipsed <= 0) mDragBeginZPos = Node.LocalPosition.Z;
        (mDragEndElipsed, mBeginDragPosition) = (0, touch.Place);
    }
    public void Drag(PointerEvent touch) =>
        Push(mDragBeginZPos + Math.Clamp(Math.Abs(touch.Place.X - mBeginDragPosition.X) / way, 0, 1) * depth);
    public void EndDrag(PointerEvent touch) => (mDragEndElipsed, mDragEndZPos) = (mDragTweenDuration, Node.LocalPosition.Z);

    public void Up(PointerEvent touch) => EventMgr.Raise(EID_MODLE_CLICK, RuntimeHelpers.GetHashCode(this));

    protected override void OnFrame()
    {
        if (mDragEndElipsed <= 0) return;
        mDragEndElipsed = Math.Max(0, mDragEndElipsed - Clock.Delta);
        var share = MathF.Sin((mDragTweenDuration - mDragEndElipsed) / mDragTweenDuration * MathF.PI / 2);
        Push(mDragEndZPos - (mDragEndZPos - mDragBeginZPos) * share);
    }

    void Push(float z)
    {
        Node.LocalPosition = Node.LocalPosition with { Z = z };
        var size = half / (half + z - mDragBeginZPos);
        Node.LocalScale = new(size, size, 1);
    }
}
