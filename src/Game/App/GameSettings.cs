namespace Velmora.Game;

/// <summary>The player's own settings: sound, and how much the graphics may cost.</summary>
[Scripted]
public sealed partial class GameSettings
{
    public const int GraphicLevelLow = 0, GraphicLevelMiddle = 1, GraphicLevelHigh = 2;
    public const int ScreenType4_3 = 1, ScreenType16_9 = 2, ScreenTypeOther = 3;
    const int usualVolume = 60;

    static readonly Stored<bool> storedMusicMute = new("musicMute", false), storedSoundMute = new("soundMute", false);
    static readonly Stored<int> storedMusicVolume = new("musicVolume", usualVolume), storedSoundVolume = new("soundVolume", usualVolume),
        storedLevel = new("graphicLevel", -1), storedUsual = new("usualLevel", GraphicLevelHigh);

    static GameSettings? s_Instance;
    public static GameSettings Instance
    {
        get
        {
            if (s_Instance is not null) return s_Instance;
            s_Instance = new();
            s_Instance.Load();
            return s_Instance;
        }
    }

    static Device Device => World.Current.Platform.Device;

    bool mbSettingChanged, mbLoaded, mbMusicMute, mbSoundMute;
    int mMusicVolume = usualVolume, mSoundVolume = usualVolume, mGraphicLevel = -1;

    public bool MusicMute { get => mbMusicMute; set => Set(ref mbMusicMute, value); }
    public bool SoundMute { get => mbSoundMute; set => Set(ref mbSoundMute, value); }
    /// <summary>From 0 to 1, kept in percent.</summary>
    public float MusicVolume { get => mMusicVolume / 100f; set => Set(ref mMusicVolume, Percent(value)); }
    public float SoundVolume { get => mSoundVolume / 100f; set => Set(ref mSoundVolume, Percent(value)); }

    // Cut, but a volume that was read here must come back as the same percent.
    static int Percent(float volume) => (int)(volume * 100 + 0.001f);

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        mbSettingChanged = true;
    }

    /// <summary>-1 until a level has been set that this device allows.</summary>
    public int GraphicLevel
    {
        get => mGraphicLevel;
        set
        {
            if (value == mGraphicLevel || !IsGraphicLevelValid(value)) return;
            Set(ref mGraphicLevel, value);
            if (value is >= GraphicLevelLow and <= GraphicLevelHigh) Device.Quality = value + 2;
            UIUtility.SetShadownLightByQuality(null);
        }
    }

    public bool IsGraphicLevelValid(int level) => !Device.IsHandheld || level < (int)DeviceInfo.m_DeviceState
        || DeviceInfo.m_DeviceState == DeviceInfo.eDeviceState.GOOD_DEVICE;

    static int UsualLevel => (int)DeviceInfo.m_DeviceState - 1;

    /// <summary>Reads what is stored, once.</summary>
    public void Load()
    {
        if (mbLoaded) return;
        (mbMusicMute, mbSoundMute, mMusicVolume, mSoundVolume) =
            (storedMusicMute.Value, storedSoundMute.Value, storedMusicVolume.Value, storedSoundVolume.Value);
        // Whoever has only changed his music hasn't chosen the picture: it follows what the game finds right for the machine.
        GraphicLevel = storedLevel.Exists && storedLevel.Value != storedUsual.Value ? storedLevel.Value : UsualLevel;
        (mbSettingChanged, mbLoaded) = (false, true);
    }

    /// <summary>Writes what has changed.</summary>
    public void Save()
    {
        if (!mbSettingChanged) return;
        (storedMusicMute.Value, storedSoundMute.Value, storedMusicVolume.Value, storedSoundVolume.Value) =
            (mbMusicMute, mbSoundMute, mMusicVolume, mSoundVolume);
        (storedLevel.Value, storedUsual.Value) = (mGraphicLevel, UsualLevel);
        World.Current.Platform.Preferences.SaveBeside();
        mbSettingChanged = false;
    }
}

/// <summary>Measures in an early scene what the machine can carry.</summary>
public sealed class CheckDevice : Component
{
    protected override void OnCreated() => DeviceInfo.GetDeviceState();
}
