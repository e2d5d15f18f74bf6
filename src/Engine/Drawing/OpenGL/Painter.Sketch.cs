using Silk.NET.OpenGL;

namespace Velmora.Engine;

// On the lowest level the scenes are drawn smaller and then enlarged below the pages: without a graphics card it is pixels that cost.
// On the others all that lies out of focus is drawn so, and made soft.
partial class Painter
{
    const float coarse = 0.75f, soft = 0.5f, softest = 0.33f, small = 0.125f;
    GpuFrame? sketch, haze, bright, halo;
    /// <summary>The topmost canvas that wants all below it to lie out of focus, and that of the last picture.</summary>
    ICanvas? veil, veiled;
    /// <summary>How far it has come or gone, up to 1.</summary>
    float thick;

    GpuFrame Sketch => Part(ref sketch, IsSoft ? soft : coarse);

    /// <summary>A frame as large as this share of the picture.</summary>
    GpuFrame Part(ref GpuFrame? frame, float share)
    {
        var (width, height) = ((int)(Picture.Width * share), (int)(Picture.Height * share));
        if (frame is not null && (frame.Width, frame.Height) == (width, height)) return frame;
        if (frame is not null) textures.Drop(frame);
        return frame = textures.Frame(width, height);
    }

    static bool IsLowest => World.Current.Platform.Device.Quality <= OutOfFocus.Lowest;
    static bool IsHighest => World.Current.Platform.Device.Quality >= 4;
    bool IsSoft => veil is not null && thick >= 1;
    static bool IsOverScenes(Camera camera) => camera.DrawsInterface || camera.Depth > Drawing.InterfaceDepth;

    /// <summary>Where the scenes are to be drawn.</summary>
    Region BeginScenes(Camera[] cameras, Region screen)
    {
        if (!IsLowest && !IsSoft
            || !Array.Exists(cameras, camera => camera.Target is null && !IsOverScenes(camera))) return screen;
        var scenes = new Region(Sketch);
        Wipe(scenes, new(0, 0, 0, 1));
        return scenes;
    }

    Region EndScenes(Region scenes, Region screen)
    {
        if (scenes.Frame == screen.Frame) return screen;
        Copy(scenes, screen);
        return screen;
    }

    /// <summary>Puts what has been drawn up to now out of focus. While only pages above it change, it stays as it is.</summary>
    void Veil(in Region screen)
    {
        var seen = new Region(Part(ref haze, softest));
        if (screen.Cut is null) filters.Soften(screen.Frame, seen);
        if (thick >= 1) Copy(seen, screen); else filters.Blend(seen.Frame, screen, thick);
    }

    void Copy(in Region from, in Region to)
    {
        to.Open(gl);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from.Frame.Id);
        gl.BlitFramebuffer(from.X, from.Y, from.X + from.Width, from.Y + from.Height, to.X, to.Y, to.X + to.Width, to.Y + to.Height,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
    }
}
