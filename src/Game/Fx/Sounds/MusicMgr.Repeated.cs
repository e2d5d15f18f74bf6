namespace Velmora.Game;

partial class MusicMgr
{
    /// <summary>A sound of the battle that comes again for a while; without an interval it loops.</summary>
    sealed class Repeated(string name, float seconds, float interval)
    {
        float played = -1, pause;

        /// <summary>False when its time is over.</summary>
        public bool Step(MusicMgr music, float passed)
        {
            if (played < 0)
            {
                played = 0;
                if (interval > 0) music.PlaySound(name); else music.PlayRepeatSound(name);
                return true;
            }
            (played, pause) = (played + passed, pause + passed);
            if (interval > 0 && pause > interval) { pause = 0; music.PlaySound(name); }
            if (played <= seconds) return true;
            if (interval <= 0) music.RemoveSound(name);
            return false;
        }
    }

    readonly List<Repeated> repeated = [];

    /// <summary>Both times in real seconds.</summary>
    public void PlayRepeatBattleSound(string sound, float continueTime, float interval) =>
        repeated.Add(new(sound, continueTime, interval));
    void StepRepeated(float seconds) => repeated.RemoveAll(sound => !sound.Step(this, seconds));
}
