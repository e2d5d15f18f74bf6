using System.Buffers.Binary;
using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// For models whose faces lie side by side in one picture: where each look begins, by the kind of face that somebody has.
/// </summary>
public sealed class FaceLookConfig
{
    const string file = "facetype.bin.bytes";

    public static FaceLookConfig Instance => field ??= Load();

    readonly Dictionary<int, int> actorIdTypeMap = [];
    readonly List<Vector2[]> mFaceTypes = [];
    int mDefaultFaceType;

    static FaceLookConfig Load()
    {
        var config = new FaceLookConfig();
        config.LoadFromConfig();
        return config;
    }

    public void LoadFromConfig()
    {
        try
        {
            Read(Convert.FromBase64String(ResMgr.Instance?.LoadTextAsset("config", file)?.Text.Trim()
                ?? throw new FileNotFoundException($"{file} is not there")));
        }
        catch (Exception problem) when (problem is IOException or FormatException or ArgumentOutOfRangeException
            or IndexOutOfRangeException)
        {
            Log.E("{0}, {1}", problem.StackTrace, problem.Message);
        }
    }

    internal void Read(byte[] data)
    {
        var at = 0;
        int Number() => BinaryPrimitives.ReadInt32BigEndian(data.AsSpan((at += 4) - 4));
        float Share() => BinaryPrimitives.ReadSingleBigEndian(data.AsSpan((at += 4) - 4));
        // Seven bits a byte, the last ones first; never more than there is room for.
        int Count()
        {
            var (count, shift) = (0, 0);
            do count |= (data.AsSpan(at)[0] & 0x7F) << shift; while ((data[at++] & 0x80) != 0 && (shift += 7) < 32);
            return count >= 0 && count <= data.Length - at ? count
                : throw new FormatException($"{file}: {count} entries in {data.Length - at} bytes");
        }
        mDefaultFaceType = Number();
        var types = Count();
        for (var type = 0; type < types; type++)
        {
            for (var actors = Count(); actors > 0; actors--) actorIdTypeMap.TryAdd(Number(), type);
            var looks = new Vector2[Count()];
            for (var look = 0; look < looks.Length; look++) looks[look] = new(Share(), Share());
            mFaceTypes.Add(looks);
        }
    }

    public int GetFaceType(int actorId) => actorIdTypeMap.GetValueOrDefault(actorId, mDefaultFaceType);
    public Vector2 GetFaceTexOffset(int actorId, int look) => GetFaceTexOffsetOfType(GetFaceType(actorId), look);
    /// <summary>Nothing for a look that this kind doesn't have.</summary>
    public Vector2 GetFaceTexOffsetOfType(int type, int look) =>
        mFaceTypes.ElementAtOrDefault(type)?.ElementAtOrDefault(look - 1) ?? Vector2.Zero;
}
