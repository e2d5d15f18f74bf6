namespace Velmora.Engine;

/// <summary>Something loaded from a package. Its name is its asset name, without folders and extension.</summary>
public abstract class Asset : IMortal
{
    public virtual string Name { get; internal set; } = "";
    public bool IsAlive { get; private set; } = true;

    /// <summary>Gives back what it holds outside managed memory.</summary>
    protected virtual void Release() { }

    internal void End()
    {
        if (!IsAlive) return;
        IsAlive = false;
        Release();
    }
    public override string ToString() => $"{GetType().Name} {Name}";
}

/// <summary>A text or any bytes.</summary>
public sealed class TextAsset(byte[] bytes) : Asset
{
    public byte[] Bytes => bytes;
    public string Text => field ??= System.Text.Encoding.UTF8.GetString(bytes.AsSpan().StartsWith("\uFEFF"u8) ? bytes.AsSpan(3) : bytes);
}

/// <summary>A tree of nodes to be copied into scenes.</summary>
public sealed class Template(Node root) : Asset
{
    public Node Root => root;
    public override string Name { get => root.Name; internal set => root.Name = value; }
    protected override void Release() => root.DestroyNow();
}

/// <summary>The bytes of one asset on their way to becoming an object.</summary>
/// <param name="Path">Its place in the package, such as "icons/sword.png".</param>
public sealed record AssetSource(Package Package, string Path, byte[] Bytes)
{
    public string Name => System.IO.Path.GetFileNameWithoutExtension(Path);
    /// <summary>For messages: package and path.</summary>
    public override string ToString() => $"{Package.Name}:{Path}";
}

/// <summary>
/// Marks the static method that makes one kind of asset from files with these extensions: <c>static Asset Read(AssetSource source)</c>.
/// It may run on a worker thread.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class AssetKindAttribute(Type kind, params string[] extensions) : RegisterAttribute
{
    public Type Kind => kind;
    public string[] Extensions => extensions;

    [AssetKind(typeof(TextAsset), ".bytes", ".txt", ".json", ".lua", ".xml")]
    internal static Asset Read(AssetSource source) => new TextAsset(source.Bytes);
}
