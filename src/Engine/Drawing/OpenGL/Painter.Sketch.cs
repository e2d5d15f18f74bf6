using Silk.NET.OpenGL;

namespace Velmora.Engine;

// On the lowest level the scenes are drawn smaller and then enlarged below the pages: without a graphics card it is pixels that cost.
// On the others the same makes them soft while they lie out of focus.
partial class Painter
{
    const int lowest = 2;
    const float coarse = 0.75f, soft = 0.5f;
    GpuFrame? sketch;

    GpuFrame Sketch
    {
        get
        {
            var share = IsSoft ? soft : coarse;
            var (width, height) = ((int)(Picture.Width * share), (int)(Picture.Height * share));
            if (sketch is not null && (sketch.Width, sketch.Height) == (width, height)) return sketch;
            if (sketch is not null) textures.Drop(sketch);
            return sketch = textures.Frame(width, height);
        }
    }

    static bool IsLowest => World.Current.Platform.Device.Quality <= lowest;
    static bool IsSoft => World.Current.Drawing.OutOfFocus > 0 && !IsLowest;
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
        if (IsSoft) filters.Soften(scenes);
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, scenes.Frame.Id);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, screen.Frame.Id);
        gl.BlitFramebuffer(0, 0, scenes.Width, scenes.Height, 0, 0, screen.Width, screen.Height, ClearBufferMask.ColorBufferBit,
            BlitFramebufferFilter.Linear);
        return screen;
    }
}
