using Velmora.Engine;

namespace Velmora.Wire;

/// <summary>
/// What client and server must have in common before they can talk. It comes from the file "wire.json" beside the program.
/// </summary>
/// <param name="BodyKey">The DES key until a login brings another.</param>
/// <param name="Vector">Where every DES chain starts.</param>
/// <param name="Mask">The eight bytes that veil the bodies of mode 3.</param>
/// <param name="CheckText">Stands before the numbers that the check bytes of a request are made of.</param>
/// <param name="CheckIndex">Which of the 32 digits of their digest come first; four are sent.</param>
public sealed record WireKeys(byte[] BodyKey, byte[] Vector, byte[] Mask, string CheckText, int CheckIndex)
{
    static readonly Lazy<WireKeys> own = new(() => Read(Path.Combine(AppContext.BaseDirectory, "wire.json")));
    public static WireKeys Own => own.Value;

    public static WireKeys Read(string file)
    {
        var settings = JsonText.Read(File.ReadAllBytes(file), file);
        byte[] Eight(string key) => settings.Text(key) is { Length: 16 } digits ? Convert.FromHexString(digits)
            : throw new JsonException($"{file}: {key} should have 16 digits");
        var index = settings.Int("checkIndex");
        if (index is < 0 or > 28) throw new JsonException($"{file}: checkIndex should be from 0 to 28");
        return new(Eight("bodyKey"), Eight("vector"), Eight("mask"), settings.Text("checkText"), index);
    }
}
