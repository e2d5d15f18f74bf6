namespace Velmora.Engine;

/// <summary>Makes sounds heard. Without a device the silent form stands here.</summary>
public interface ISpeaker : IDisposable
{
    IVoice Start(Sound sound, bool loop);
}

/// <summary>One sound that is being heard.</summary>
public interface IVoice
{
    void Change(float volume, float pitch, bool loop);
    void Stop();
}

partial class World
{
    public ISpeaker Speaker { get; set; } = Silence.Kept;
}

sealed class Silence : ISpeaker, IVoice
{
    public static readonly Silence Kept = new();
    public IVoice Start(Sound sound, bool loop) => this;
    public void Change(float volume, float pitch, bool loop) { }
    public void Stop() { }
    public void Dispose() { }
}
