using System.Collections;

namespace Velmora.Game;

/// <summary>On a hero's model: he says something shortly after he is shown, and falls silent when he goes.</summary>
[Scripted]
public sealed partial class HeroVoice : Component
{
    const string lines = "res/herovoice", fights = "res/fight-sound";

    public string[]? voices;
    /// <summary>Seconds until he speaks.</summary>
    public float delayTime = 0.5f;
    public bool disableRemove = true;

    string current = "";

    protected override void OnEnabled() => this.Run(DelayPlaySound());
    public IEnumerator DelayPlaySound()
    {
        yield return Wait.Seconds(delayTime);
        PlaySound();
    }
    protected override void OnDisabled() { if (disableRemove) StopSound(); }

    /// <summary>One of his lines, by chance.</summary>
    public void PlaySound()
    {
        if (voices is not { Length: > 0 }) return;
        StopSound();
        current = voices[RandUtils.Rand(0, voices.Length)];
        MusicMgr.Instance?.PlaySound(lines, current);
    }
    public void StopSound() { if (current.Length > 0) MusicMgr.Instance?.RemoveSound(current); }
}
