using System.Security.Cryptography;
using Velmora.Wire;

namespace Velmora.Game;

/// <summary>Holds the public key of the game server, which comes with the packages.</summary>
public sealed class SecurityLayer
{
    public static SecurityLayer Instance { get; } = new();

    public RsaKey? Key { get; internal set; }

    /// <summary>Loads the key once. Without the asset it can be tried again.</summary>
    public void Init()
    {
        if (Key is not null) return;
        if (ResMgr.Instance.LoadTextAsset("res/atlas_login", "Assets/kovsec/load.jpg.bytes") is not { } asset)
        {
            Journal.Warn("load load jpg failed");
            return;
        }
        try { Key = RsaKey.Read(asset.Bytes); }
        catch (CryptographicException problem) { Journal.Warn($"RSAInit Failed:{problem.Message}"); }
    }
}
