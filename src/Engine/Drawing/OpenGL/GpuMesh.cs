using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>The half of a point that moves when a figure moves.</summary>
[StructLayout(LayoutKind.Sequential)]
struct Moving : IPlaced
{
    public Vector3 Position, Normal;
    readonly Vector3 IPlaced.Place => Position;
}

/// <summary>A point, whatever else is known of it.</summary>
interface IPlaced
{
    Vector3 Place { get; }
}

/// <summary>What all that show one mesh have in common on the graphics card: its colours, and the places of what doesn't bend.</summary>
sealed class GpuSurface : IDisposable
{
    readonly GL gl;
    readonly Mesh mesh;
    uint still;
    public readonly uint Points;
    public readonly int Version;
    public int Used;

    [StructLayout(LayoutKind.Sequential)]
    record struct Staying(Vector3 Rest, uint Colour, Vector2 Surface);

    public GpuSurface(GL gl, Mesh mesh)
    {
        (this.gl, this.mesh, Version, Points) = (gl, mesh, mesh.Version, gl.GenBuffer());
        Hand(Points, point => new Staying(point.Position, point.Paint, point.Surface));
    }

    /// <summary>In pieces: a large mesh would leave as much memory again behind.</summary>
    unsafe void Hand<T>(uint buffer, Func<Point, T> part) where T : unmanaged
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(Rest.Length * sizeof(T)), null, BufferUsageARB.StaticDraw);
        Span<T> piece = stackalloc T[256];
        for (var from = 0; from < Rest.Length; from += piece.Length)
        {
            var count = Math.Min(piece.Length, Rest.Length - from);
            for (var i = 0; i < count; i++) piece[i] = part(Rest[from + i]);
            gl.BufferSubData<T>(BufferTargetARB.ArrayBuffer, from * sizeof(T), piece[..count]);
        }
    }

    public Point[] Rest => mesh.Points;
    public int[] Triangles => mesh.Triangles;
    /// <summary>Only what keeps its shape needs it.</summary>
    public uint Still
    {
        get
        {
            if (still != 0) return still;
            Hand(still = gl.GenBuffer(), point => new Moving { Position = point.Position, Normal = point.Normal });
            return still;
        }
    }

    public void Dispose()
    {
        gl.DeleteBuffer(Points);
        if (still != 0) gl.DeleteBuffer(still);
    }
}

/// <summary>
/// One thing that shows a mesh. Figures fill in new places every frame. Only the triangles that face the viewer are handed over:
/// sorting out the others here, on all processors, is cheaper than having them drawn by a card without a chip.
/// </summary>
sealed unsafe class GpuMesh : IDisposable
{
    readonly GL gl;
    readonly uint array, moving, triangles;
    // Half as long where the points are few: all that move hand theirs over anew in each frame.
    readonly Array front;
    int count;
    /// <summary>How many corners were drawn last.</summary>
    public int Count => count;
    Vector3? facing;
    public readonly GpuSurface Surface;
    /// <summary>Where its points are now, when joints bend it.</summary>
    public readonly Moving[] Points;
    public readonly Matrix4x4[] Joints;
    public int Used;

    /// <param name="joints">How many joints bend it; none for what keeps its shape.</param>
    public GpuMesh(GL gl, GpuSurface surface, int joints)
    {
        (this.gl, Surface, Joints) = (gl, surface, new Matrix4x4[joints]);
        front = surface.Rest.Length <= ushort.MaxValue ? new ushort[surface.Triangles.Length] : new int[surface.Triangles.Length];
        Points = joints > 0 ? new Moving[surface.Rest.Length] : [];
        if (joints > 0) moving = gl.GenBuffer();
        (array, triangles) = (gl.GenVertexArray(), gl.GenBuffer());
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, joints > 0 ? moving : surface.Still);
        Part(0, 3, VertexAttribPointerType.Float, 0);
        Part(1, 3, VertexAttribPointerType.Float, 12);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, surface.Points);
        Part(2, 3, VertexAttribPointerType.Float, 0);
        Part(3, 4, VertexAttribPointerType.UnsignedByte, 12);
        Part(4, 2, VertexAttribPointerType.Float, 16);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, triangles);
    }

    void Part(uint place, int size, VertexAttribPointerType type, int offset)
    {
        gl.EnableVertexAttribArray(place);
        // Both halves of a point take 24 bytes.
        gl.VertexAttribPointer(place, size, type, type == VertexAttribPointerType.UnsignedByte, 24, (void*)offset);
    }

    /// <summary>Hands over the new places of its points.</summary>
    public void Fill()
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, moving);
        gl.BufferData<Moving>(BufferTargetARB.ArrayBuffer, Points, BufferUsageARB.StreamDraw);
        facing = null;
    }

    /// <summary>Finds the triangles that an eye can see. Different meshes may do this at the same time.</summary>
    public void Face(Vector3 eye, bool mirrored)
    {
        if (facing == eye) return;
        facing = eye;
        count = -(Joints.Length > 0 ? Face(Points, eye, mirrored) : Face(Surface.Rest, eye, mirrored));
    }

    int Face<P>(P[] points, Vector3 eye, bool mirrored) where P : struct, IPlaced =>
        front is ushort[] few ? Face(points, few, eye, mirrored) : Face(points, (int[])front, eye, mirrored);

    int Face<P, T>(P[] points, T[] front, Vector3 eye, bool mirrored) where P : struct, IPlaced where T : struct, IBinaryInteger<T>
    {
        var count = 0;
        var all = Surface.Triangles;
        for (var i = 0; i < all.Length; i += 3)
        {
            var a = points[all[i]].Place;
            var outwards = Vector3.Cross(points[all[i + 1]].Place - a, points[all[i + 2]].Place - a);
            if (Vector3.Dot(outwards, a - eye) > 0 == mirrored) continue;
            front[count] = T.CreateTruncating(all[i]);
            front[count + 1] = T.CreateTruncating(all[i + 1]);
            front[count + 2] = T.CreateTruncating(all[i + 2]);
            count += 3;
        }
        return count;
    }

    public void Draw()
    {
        gl.BindVertexArray(array);
        // Below 0 they have not been handed over yet.
        if (count < 0)
        {
            count = -count;
            if (front is ushort[] few) Fill(few); else Fill((int[])front);
        }
        if (count > 0)
            gl.DrawElements(PrimitiveType.Triangles, (uint)count,
                front is ushort[] ? DrawElementsType.UnsignedShort : DrawElementsType.UnsignedInt, null);

        void Fill<T>(T[] front) where T : unmanaged =>
            gl.BufferData<T>(BufferTargetARB.ElementArrayBuffer, front.AsSpan(0, count), BufferUsageARB.StreamDraw);
    }

    public void Dispose()
    {
        gl.DeleteVertexArray(array);
        gl.DeleteBuffer(triangles);
        if (moving != 0) gl.DeleteBuffer(moving);
    }
}
