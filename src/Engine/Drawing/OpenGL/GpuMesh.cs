using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>The half of a point that moves when a figure moves.</summary>
[StructLayout(LayoutKind.Sequential)]
struct Moving
{
    public Vector3 Position, Normal;
}

/// <summary>What all that show one mesh have in common: its colours and triangles on the graphics card.</summary>
sealed class GpuSurface : IDisposable
{
    readonly GL gl;
    public readonly Moving[] Shape;
    public readonly uint Points, Indices, Count;
    public readonly int Version;
    public int Used;

    [StructLayout(LayoutKind.Sequential)]
    record struct Staying(Vector3 Rest, uint Colour, Vector2 Surface);
    public const int Stride = 24;

    public GpuSurface(GL gl, Mesh mesh)
    {
        this.gl = gl;
        Version = mesh.Version;
        Shape = [.. mesh.Points.Select(point => new Moving { Position = point.Position, Normal = point.Normal })];
        Points = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, Points);
        gl.BufferData<Staying>(BufferTargetARB.ArrayBuffer,
            [.. mesh.Points.Select(point => new Staying(point.Position, Quads.Pack(point.Colour), point.Surface))], BufferUsageARB.StaticDraw);
        Indices = gl.GenBuffer();
        gl.BindVertexArray(0);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, Indices);
        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, mesh.Triangles, BufferUsageARB.StaticDraw);
        Count = (uint)mesh.Triangles.Length;
    }

    public void Dispose() { gl.DeleteBuffer(Points); gl.DeleteBuffer(Indices); }
}

/// <summary>A shape that can be drawn. A figure fills in new places every frame, scenery only once.</summary>
sealed unsafe class GpuMesh : IDisposable
{
    readonly GL gl;
    readonly uint array, shape;
    public readonly GpuSurface Surface;
    public int Used;

    public GpuMesh(GL gl, GpuSurface surface)
    {
        (this.gl, Surface) = (gl, surface);
        shape = gl.GenBuffer();
        array = gl.GenVertexArray();
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, shape);
        for (uint i = 0; i < 2; i++) Field(i, 3, VertexAttribPointerType.Float, 24, (int)i * 12);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, surface.Points);
        Field(2, 3, VertexAttribPointerType.Float, GpuSurface.Stride, 0);
        Field(3, 4, VertexAttribPointerType.UnsignedByte, GpuSurface.Stride, 12);
        Field(4, 2, VertexAttribPointerType.Float, GpuSurface.Stride, 16);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, surface.Indices);
    }

    void Field(uint place, int size, VertexAttribPointerType type, uint stride, int offset)
    {
        gl.EnableVertexAttribArray(place);
        gl.VertexAttribPointer(place, size, type, type == VertexAttribPointerType.UnsignedByte, stride, (void*)offset);
    }

    public void Fill(Moving[] points, bool once)
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, shape);
        gl.BufferData<Moving>(BufferTargetARB.ArrayBuffer, points, once ? BufferUsageARB.StaticDraw : BufferUsageARB.StreamDraw);
    }

    public void Draw()
    {
        gl.BindVertexArray(array);
        gl.DrawElements(PrimitiveType.Triangles, Surface.Count, DrawElementsType.UnsignedInt, null);
    }

    public void Dispose() { gl.DeleteVertexArray(array); gl.DeleteBuffer(shape); }
}
