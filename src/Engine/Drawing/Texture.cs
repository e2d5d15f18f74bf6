using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A picture for surfaces and widgets. It is decoded when it is first drawn.</summary>
public class Texture : Asset
{
    readonly SKData? file;
    SKImage? image;

    protected Texture(int width, int height) => (Width, Height) = (width, height);

    public Texture(byte[] file)
    {
        this.file = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(this.file) ?? throw new InvalidDataException("not a picture");
        (Width, Height) = (codec.Info.Width, codec.Info.Height);
    }

    /// <summary>One that has been drawn already. It ends with the texture.</summary>
    internal Texture(SKImage drawn) : this(drawn.Width, drawn.Height) => image = drawn;

    public int Width { get; }
    public int Height { get; }
    /// <summary>It goes on beyond its edges; otherwise its last pixels do. To be said before it is first drawn in the world.</summary>
    public bool Repeats { get; set; }
    /// <summary>The picture as Skia draws it; null for a target that nothing has been drawn into.</summary>
    public virtual SKImage? Image => IsAlive ? image ??= SKImage.FromEncodedData(file) : null;

    protected override void Release()
    {
        image?.Dispose();
        file?.Dispose();
    }

    [AssetKind(typeof(Texture), ".png", ".jpg", ".webp")]
    internal static Asset Read(AssetSource source) => new Texture(source.Bytes);
}
