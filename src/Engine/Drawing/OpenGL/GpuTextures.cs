using Silk.NET.OpenGL;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Textures on the graphics card, and the frames behind the targets of cameras.</summary>
sealed unsafe class GpuTextures : IDisposable
{
    const int patience = 600;

    sealed class Entry(uint id) { public readonly uint Id = id; public int Used; }

    readonly GL gl;
    readonly Ink ink;
    readonly uint stamps;
    readonly Dictionary<Texture, Entry> known = [];
    readonly Dictionary<Target, GpuFrame> frames = [];
    int frame;

    public GpuTextures(GL gl, Ink ink)
    {
        (this.gl, this.ink) = (gl, ink);
        using var sheet = Stamps.Draw();
        stamps = Make(sheet.Width, sheet.Height, sheet.GetPixels());
    }

    uint Make(int width, int height, nint pixels, bool repeats = false)
    {
        var edge = repeats ? GLEnum.Repeat : GLEnum.ClampToEdge;
        var id = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, id);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba,
            PixelType.UnsignedByte, (void*)pixels);
        foreach (var (name, value) in ((TextureParameterName, GLEnum)[])[
            (TextureParameterName.TextureMinFilter, GLEnum.Linear), (TextureParameterName.TextureMagFilter, GLEnum.Linear),
            (TextureParameterName.TextureWrapS, edge), (TextureParameterName.TextureWrapT, edge)])
            gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
        return id;
    }

    /// <summary>The card's number of a texture; of the sheet of stamps without one.</summary>
    public uint Of(Texture? texture)
    {
        if (texture is null) return stamps;
        if (texture is Target target) return Frame(target).Colours;
        if (!known.TryGetValue(texture, out var entry))
        {
            if (texture.Image is not { } image) return stamps;
            var wanted = new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, image.AlphaType);
            // What the game has drawn itself is there already. A file is read for this once, so Skia need not keep it.
            using var drawn = image.PeekPixels();
            using var read = drawn?.ColorType == wanted.ColorType && drawn.RowBytes == wanted.RowBytes ? null : new SKBitmap(wanted);
            if (read is not null) image.ReadPixels(wanted, read.GetPixels(), read.RowBytes, 0, 0, SKImageCachingHint.Disallow);
            var pixels = read?.GetPixels() ?? drawn!.GetPixels();
            known[texture] = entry = new(Make(texture.Width, texture.Height, pixels, texture.Repeats));
        }
        entry.Used = frame;
        return entry.Id;
    }

    /// <summary>What a camera draws into when it draws into a target.</summary>
    public GpuFrame Frame(Target target)
    {
        if (frames.TryGetValue(target, out var known)) return known;
        var made = frames[target] = Frame(target.Width, target.Height);
        target.Show(ink.Wrap(made));
        return made;
    }

    public GpuFrame Frame(int width, int height)
    {
        var made = new GpuFrame(gl.GenFramebuffer(), Make(width, height, 0), gl.GenRenderbuffer(), width, height);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, made.Id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D, made.Colours, 0);
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, made.Depth);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)width, (uint)height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment,
            RenderbufferTarget.Renderbuffer, made.Depth);
        return made;
    }

    /// <summary>Once a frame.</summary>
    public void Tidy() { if (++frame % 60 == 0) Forget(patience); }

    /// <summary>Lets go of what has ended or was not drawn for so many frames.</summary>
    public void Forget(int unused)
    {
        foreach (var (texture, entry) in known)
            if (!texture.IsAlive || frame - entry.Used > unused) { gl.DeleteTexture(entry.Id); known.Remove(texture); }
        foreach (var (target, made) in frames)
            if (!target.IsAlive) { target.Show(null); Drop(made); frames.Remove(target); }
    }

    /// <summary>Shows the targets of cameras to canvases anew.</summary>
    public void Wrap() { foreach (var (target, made) in frames) target.Show(ink.Wrap(made)); }

    public void Drop(GpuFrame made)
    {
        gl.DeleteFramebuffer(made.Id);
        gl.DeleteTexture(made.Colours);
        gl.DeleteRenderbuffer(made.Depth);
    }

    public void Dispose()
    {
        foreach (var entry in known.Values) gl.DeleteTexture(entry.Id);
        foreach (var (target, made) in frames) { target.Show(null); Drop(made); }
        gl.DeleteTexture(stamps);
    }
}
