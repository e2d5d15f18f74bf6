using System.Security.Cryptography;
using Velmora.Wire;

namespace Velmora.Game;

/// <summary>Holds the public key of the game server, which comes with the packages.</summary>
public sealed class SecurityLayer
{
    public static SecurityLayer Instance { get; } = new();

    /// <summary>Finds a text asset: package and name.</summary>
    public Func<string, string, byte[]?> LoadTextAsset { get; set; } = (_, _) => null;
    public RsaKey? Key { get; private set; }

    /// <summary>Loads the key once. Without the asset it can be tried again.</summary>
    public void Init()
    {
        if (Key is not null) return;
        if (LoadTextAsset("res/atlas_login", "Assets/kovsec/load.jpg.bytes") is not { } asset) { Journal.Warn("load load jpg failed"); return; }
        try { Key = RsaKey.Read(asset); }
        catch (CryptographicException problem) { Journal.Warn($"RSAInit Failed:{problem.Message}"); }
    }
}
