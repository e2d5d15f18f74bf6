using System.IO.Hashing;
using Velmora.Wire;

namespace Velmora.Game;

/// <summary>
/// A package on its way to the disk. It gets its name only when size and checksum are those that the mapping promised.
/// </summary>
sealed class Arrival(BundleInfo package, string place) : IDisposable
{
    readonly string part = place + ".tmp";
    readonly Crc32 sum = new();
    FileStream? file;
    bool ended;

    /// <summary>How many bytes have come.</summary>
    public long Size { get; private set; }

    /// <summary>What the disk has against it; empty while there is room.</summary>
    public string Refusal { get; private set; } = "";

    /// <summary>Takes the next piece; called on a worker thread.</summary>
    public void Receive(ReadOnlyMemory<byte> piece, long announced)
    {
        if (announced >= 0 && announced != package.Size)
            throw new InvalidDataException($"{announced} bytes are announced, {package.Size} were promised");
        if ((Size += piece.Length) > package.Size)
            throw new InvalidDataException($"it is longer than the {package.Size} bytes that were promised");
        try { Open().Write(piece.Span); }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Refusal = problem.Message;
            throw;
        }
        sum.Append(piece.Span);
    }

    FileStream Open()
    {
        ObjectDisposedException.ThrowIf(ended, this);
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        // Nothing stays behind in a buffer, which a full disk would refuse once more at the end.
        return file ??= Disk.Patiently(() => File.Create(part, bufferSize: 0), replaces: true);
    }

    /// <summary>Keeps what has arrived if it is right. Else says why not, and keeps nothing.</summary>
    public string Keep()
    {
        if (Size != package.Size) return $"it has {Size} bytes instead of {package.Size}";
        if (sum.GetCurrentHashAsUInt32() != package.Crc) return "its checksum is wrong";
        try
        {
            var file = Open();
            file.Flush(flushToDisk: true);
            file.Dispose();
            Disk.Move(part, place);
            return "";
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException) { return Refusal = problem.Message; }
    }

    public void Dispose()
    {
        ended = true;
        file?.Dispose();
        Disk.Clear(part);
    }
}
