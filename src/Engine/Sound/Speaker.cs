using SDL;
using static SDL.SDL3;

namespace Velmora.Engine;

/// <summary>The loudspeakers of the machine. Any number of voices sound together.</summary>
public sealed unsafe class Speaker : ISpeaker
{
    // Enough to get over a frame that takes long.
    const double ahead = 2;
    // All are a little softer than they could be, so that the loudest moments of a fight are not cut off at the top.
    const float headroom = 0.65f;

    readonly World world;
    readonly List<Voice> voices = [];
    readonly IDisposable feeding;
    // None as long as there is nothing to play sounds with.
    SDL_AudioDeviceID device;
    (int Count, bool Empty, double Since) seen;

    Speaker(World world)
    {
        this.world = world;
        Connect();
        feeding = world.On(Phase.Draw, Feed);
    }

    /// <summary>Lets the world be heard from now on, or as soon as something is plugged in.</summary>
    public static IDisposable Open(World world) => world.Speaker = new Speaker(world);

    void Connect()
    {
        // SDL sees what is plugged in later, but often plays through it only after it has begun anew.
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        seen.Empty = PulseAudio.IsEmpty;
        SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, Ways, SDL_HintPriority.SDL_HINT_DEFAULT);
        // Packed sound ends where its file says, not with its last block: loops would halt there.
        SDL_SetHint(SDL_HINT_WAVE_FACT_CHUNK, "truncate");
        // A busy machine gets round to it late. Sound that comes less than a tenth of a second later is not noticed, crackling is.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "4096");
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
        if (device == 0) Journal.Info($"There is nothing to play sounds with ({SDL_GetError()}); the game stays silent");
        SDL_SetAudioDeviceGain(device, headroom);
        (seen.Count, seen.Since) = (Devices, world.Clock.Real);
    }

    /// <summary>The ways to loudspeakers that SDL may try; all it knows when nothing is said.</summary>
    string Ways => !OperatingSystem.IsLinux() ? "" : (PipeWire.Runs, seen.Empty) switch
    {
        (true, false) => "",
        (true, true) => "pipewire,alsa",
        (false, false) => "pulseaudio,alsa,jack",
        (false, true) => "alsa",
    };

    static int Devices
    {
        get
        {
            int count;
            SDL_free(SDL_GetAudioPlaybackDevices(&count));
            return count;
        }
    }

    void Feed()
    {
        voices.RemoveAll(voice => !voice.Feed());
        if (device != 0 || world.Clock.Real - seen.Since < 1) return;
        seen.Since = world.Clock.Real;
        // What a sound server has got, Bluetooth too, isn't seen by the drivers that do without it.
        if (Devices == seen.Count && (!seen.Empty || PulseAudio.IsEmpty)) return;
        Connect();
        if (device != 0) foreach (var voice in voices) voice.Connect(device);
    }

    public bool Prepare(Sound sound) => ((Task)(sound.Samples ??= Task.Run(() => Unpack(sound)))).IsCompleted;

    public IVoice Start(Sound sound, bool loop, float rise)
    {
        if (((Task<Samples?>)(sound.Samples ??= Task.FromResult(Unpack(sound)))).Result is not { Data.Length: > 0 } samples) return Silence.Kept;
        var voice = new Voice(samples, loop, rise);
        if (device != 0) voice.Connect(device);
        voices.Add(voice);
        return voice;
    }

    /// <summary>How many sounds are being heard.</summary>
    public int Voices => voices.Count(voice => !voice.Stopped);

    sealed record Samples(SDL_AudioSpec Form, short[] Data);

    static Samples? Unpack(Sound sound)
    {
        SDL_AudioSpec form;
        byte* data;
        uint length;
        fixed (byte* file = sound.File)
            if (!SDL_LoadWAV_IO(SDL_IOFromConstMem((nint)file, (nuint)sound.File.Length), true, &form, &data, &length))
            {
                Journal.WarnOnce($"{sound} cannot be unpacked: {SDL_GetError()}");
                return null;
            }
        if (form.format != SDL_AUDIO_S16)
        {
            var usual = form with { format = SDL_AUDIO_S16 };
            byte* made = null;
            var size = 0;
            SDL_ConvertAudioSamples(&form, data, (int)length, &usual, &made, &size);
            SDL_free(data);
            form = usual;
            data = made;
            length = (uint)size;
        }
        var samples = new Samples(form, new Span<short>(data, (int)length / sizeof(short)).ToArray());
        SDL_free(data);
        return samples;
    }

    sealed class Voice : IVoice
    {
        // None as long as there is nothing to hear it with.
        SDL_AudioStream* stream;
        readonly SDL_AudioSpec form;
        readonly short[] samples;
        // Until then it gets louder.
        readonly int risen;
        // Of all rounds together.
        long fed;
        // It stays silent until its volume is known.
        float volume, pitch = 1;
        public bool Loop;
        public bool Stopped { get; private set; }

        public Voice(Samples sound, bool loop, float rise)
        {
            (form, samples, Loop) = (sound.Form, sound.Data, loop);
            risen = Math.Min(Count(rise), samples.Length);
        }

        /// <summary>Is heard from its beginning.</summary>
        public void Connect(SDL_AudioDeviceID device)
        {
            var same = form;
            stream = SDL_CreateAudioStream(&same, &same);
            Change(volume, pitch, Loop);
            if (risen > 0) Put(Changing(0, risen, 0, 1));
            fed = risen;
            Feed();
            SDL_BindAudioStream(device, stream);
        }

        int Second => form.freq * form.channels;
        int Count(float seconds) => (int)(form.freq * seconds) * form.channels;
        int Waiting => SDL_GetAudioStreamQueued(stream) / sizeof(short);
        bool IsThrough => !Loop && fed > 0 && fed % samples.Length == 0;

        void Put(ReadOnlySpan<short> next)
        {
            fixed (short* from = next) SDL_PutAudioStreamData(stream, (nint)from, next.Length * sizeof(short));
        }

        public void Change(float volume, float pitch, bool loop)
        {
            (this.volume, this.pitch, Loop) = (volume, pitch, loop);
            if (Stopped || stream is null) return;
            SDL_SetAudioStreamGain(stream, volume);
            SDL_SetAudioStreamFrequencyRatio(stream, pitch);
        }

        public void Stop(float fall)
        {
            if (Stopped) return;
            Stopped = true;
            if (stream is null) return;
            SDL_LockAudioStream(stream);
            var heard = fed - Waiting;
            SDL_ClearAudioStream(stream);
            // At its very end it has nothing left; only a loop would begin again.
            if (heard > 0 && (Loop || heard % samples.Length > 0))
                Put(Changing(heard, Count(fall), heard < risen ? heard / (float)risen : 1, 0));
            SDL_FlushAudioStream(stream);
            SDL_UnlockAudioStream(stream);
        }

        /// <summary>A part that gets louder or softer with each sample. In steps, as frames come, it would be heard to stumble.</summary>
        short[] Changing(long from, int length, float first, float last)
        {
            var part = new short[length];
            for (var i = 0; i < length && (Loop || from % samples.Length + i < samples.Length); i++)
                part[i] = (short)(samples[(from + i) % samples.Length] * (first + (last - first) * i / length));
            return part;
        }

        public void End()
        {
            Stopped = true;
            SDL_DestroyAudioStream(stream);
        }

        /// <summary>Hands over what comes next; false when all has been heard.</summary>
        public bool Feed()
        {
            // What sounds once is over by the time that somebody could hear it.
            if (stream is null) return !Stopped && Loop;
            while (!Stopped && !IsThrough && Waiting < Second * ahead)
            {
                var at = (int)(fed % samples.Length);
                var part = Math.Min(Second, samples.Length - at);
                Put(samples.AsSpan(at, part));
                fed += part;
            }
            if (!Stopped && !IsThrough) return true;
            // Without this the very last samples would wait for more.
            SDL_FlushAudioStream(stream);
            if (SDL_GetAudioStreamAvailable(stream) > 0) return true;
            End();
            return false;
        }
    }

    public void Dispose()
    {
        feeding.Dispose();
        foreach (var voice in voices) voice.End();
        SDL_CloseAudioDevice(device);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        world.Speaker = Silence.Kept;
    }
}
