using System.Collections;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class MusicMgr
{
    public void PlayBGMusicNoFadeIn(string? resName) => Wish(resName, isLoop: true, fade: false);

    /// <summary>Plays a sound that has been loaded, however many there are.</summary>
    public void PlayEffectSound(string resName)
    {
        if (!IsSilent(resName) && clips.TryGetValue(resName, out var clip)) Begin(clip, loop: false, kept: false);
    }

    public void StopUISound(Sound? clip)
    {
        foreach (var source in sounds.Components.OfType<SoundSource>().Where(source => source.Sound == clip).ToArray()) End(source);
    }

    public void RemoveSoundByClip(Sound? clip) => RemoveFirst(source => source.Sound == clip);
}
