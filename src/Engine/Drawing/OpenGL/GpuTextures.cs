using Silk.NET.OpenGL;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Textures on the graphics card, and the frames behind the targets of cameras.</summary>
sealed unsafe class GpuTextures : IDisposable
{
    const int patience = 600;

    sealed record Entry(uint Id, uint Frame = 0, uint Depth = 0) { public int Used; }

    readonly GL gl;
    readonly uint stamps;
    readonly Dictionary<Texture, Entry> known = [];
    int frame;

    public GpuTextures(GL gl)
    {
        this.gl = gl;
        using var sheet = Stamps.Draw();
        stamps = Make(sheet.Width, sheet.Height, sheet.GetPixels());
    }

    uint Make(int width, int height, nint pixels)
    {
        var id = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, id);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, (void*)pixels);
        foreach (var (name, value) in ((TextureParameterName, GLEnum)[])[
            (TextureParameterName.TextureMinFilter, GLEnum.Linear), (TextureParameterName.TextureMagFilter, GLEnum.Linear),
            (TextureParameterName.TextureWrapS, GLEnum.ClampToEdge), (TextureParameterName.TextureWrapT, GLEnum.ClampToEdge)])
            gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
        return id;
    }

    /// <summary>The card's number of a texture; of the sheet of stamps without one.</summary>
    public uint Of(Texture? texture)
    {
        if (texture is null) return stamps;
        if (!known.TryGetValue(texture, out var entry))
        {
            if (texture is Target target) return Frame(target, null).Id;
            using var pixels = texture.Image is { } image ? SKBitmap.FromImage(image) : null;
            if (pixels is null) return stamps;
            using var plain = pixels.ColorType == SKColorType.Rgba8888 ? null : pixels.Copy(SKColorType.Rgba8888);
            known[texture] = entry = new(Make(texture.Width, texture.Height, (plain ?? pixels).GetPixels()));
        }
        entry.Used = frame;
        return entry.Id;
    }

    /// <summary>Makes a camera's target the place to draw into.</summary>
    public void Open(Target target, Ink ink)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Frame(target, ink).Frame);
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
    }

    Entry Frame(Target target, Ink? ink)
    {
        if (!known.TryGetValue(target, out var entry))
        {
            var (picture, buffer, depth) = (Make(target.Width, target.Height, 0), gl.GenFramebuffer(), gl.GenRenderbuffer());
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, buffer);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, picture, 0);
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth);
            gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)target.Width, (uint)target.Height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, depth);
            known[target] = entry = new(picture, buffer, depth);
        }
        if (ink is not null && target.Image is null) target.Show(ink.Wrap(entry.Id, target.Width, target.Height));
        entry.Used = frame;
        return entry;
    }

    /// <summary>Lets go of what has ended or was not drawn for long. Once a frame.</summary>
    public void Tidy()
    {
        if (++frame % 60 != 0) return;
        foreach (var (texture, entry) in known)
            if (!texture.IsAlive || texture is not Target && frame - entry.Used > patience) { Drop(texture, entry); known.Remove(texture); }
    }

    void Drop(Texture texture, Entry entry)
    {
        (texture as Target)?.Show(null);
        gl.DeleteTexture(entry.Id);
        if (entry.Frame == 0) return;
        gl.DeleteFramebuffer(entry.Frame);
        gl.DeleteRenderbuffer(entry.Depth);
    }

    public void Dispose()
    {
        foreach (var (texture, entry) in known) Drop(texture, entry);
        gl.DeleteTexture(stamps);
    }
}
