namespace Velmora.Engine;

/// <summary>Makes sounds heard. Without a device the silent form stands here.</summary>
public interface ISpeaker : IDisposable
{
    /// <summary>Whether it can begin at once. A long piece is unpacked meanwhile, so that no frame has to wait for it.</summary>
    bool Prepare(Sound sound);
    /// <param name="rise">Seconds in which it comes up from silence.</param>
    IVoice Start(Sound sound, bool loop, float rise = 0);
}

/// <summary>One sound that is being heard.</summary>
public interface IVoice
{
    void Change(float volume, float pitch, bool loop);
    /// <param name="fall">Seconds in which it dies away.</param>
    void Stop(float fall);
}

partial class World
{
    public ISpeaker Speaker { get; set; } = Silence.Kept;
}

sealed class Silence : ISpeaker, IVoice
{
    public static readonly Silence Kept = new();
    public bool Prepare(Sound sound) => true;
    public IVoice Start(Sound sound, bool loop, float rise) => this;
    public void Change(float volume, float pitch, bool loop) { }
    public void Stop(float fall) { }
    public void Dispose() { }
}
