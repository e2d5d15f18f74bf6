using SDL;
using static SDL.SDL3;

namespace Velmora.Engine;

/// <summary>The loudspeakers of the machine. Any number of voices sound together.</summary>
public sealed unsafe class Speaker : ISpeaker
{
    // Enough to get over a frame that takes long.
    const double ahead = 2;

    readonly World world;
    readonly SDL_AudioDeviceID device;
    readonly List<Voice> voices = [];
    readonly IDisposable feeding;

    Speaker(World world, SDL_AudioDeviceID device)
    {
        (this.world, this.device) = (world, device);
        feeding = world.On(Phase.Draw, () => voices.RemoveAll(voice => !voice.Feed()));
    }

    /// <summary>Lets the world be heard from now on, or leaves it silent when the machine has no sound.</summary>
    public static IDisposable Open(World world)
    {
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            var device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
            if (device != 0) return world.Speaker = new Speaker(world, device);
        }
        Journal.Info($"There is nothing to play sounds with ({SDL_GetError()}); the game stays silent");
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        return world.Speaker;
    }

    public IVoice Start(Sound sound, bool loop)
    {
        if (Unpack(sound) is not { Data.Length: > 0 } samples) return Silence.Kept;
        var voice = new Voice(device, samples) { Loop = loop };
        voices.Add(voice);
        return voice;
    }

    /// <summary>How many sounds are being heard.</summary>
    public int Voices => voices.Count;

    sealed record Samples(SDL_AudioSpec Form, byte[] Data);

    static Samples? Unpack(Sound sound)
    {
        if (sound.Samples is Samples known) return known;
        SDL_AudioSpec form;
        byte* data;
        uint length;
        fixed (byte* file = sound.File)
            if (!SDL_LoadWAV_IO(SDL_IOFromConstMem((nint)file, (nuint)sound.File.Length), true, &form, &data, &length))
            {
                Journal.WarnOnce($"{sound} cannot be unpacked: {SDL_GetError()}");
                return null;
            }
        var samples = new Samples(form, new Span<byte>(data, (int)length).ToArray());
        SDL_free(data);
        sound.Samples = samples;
        return samples;
    }

    sealed class Voice : IVoice
    {
        readonly SDL_AudioStream* stream;
        readonly Samples samples;
        readonly int second;
        int fed;
        bool stopped;
        public bool Loop;

        public Voice(SDL_AudioDeviceID device, Samples samples)
        {
            this.samples = samples;
            var form = samples.Form;
            second = form.freq * form.channels * SDL_AUDIO_BYTESIZE(form.format);
            // It stays silent until its volume is known.
            stream = SDL_CreateAudioStream(&form, &form);
            SDL_SetAudioStreamGain(stream, 0);
            Feed();
            SDL_BindAudioStream(device, stream);
        }

        public void Change(float volume, float pitch, bool loop)
        {
            Loop = loop;
            if (stopped) return;
            SDL_SetAudioStreamGain(stream, volume);
            SDL_SetAudioStreamFrequencyRatio(stream, pitch);
        }

        public void Stop()
        {
            if (stopped) return;
            stopped = true;
            SDL_DestroyAudioStream(stream);
        }

        /// <summary>Hands over what comes next; false when all has been heard.</summary>
        public bool Feed()
        {
            if (stopped) return false;
            while (SDL_GetAudioStreamQueued(stream) < second * ahead)
            {
                if (fed >= samples.Data.Length)
                {
                    if (!Loop) break;
                    fed = 0;
                }
                var part = Math.Min(second, samples.Data.Length - fed);
                fixed (byte* from = &samples.Data[fed]) SDL_PutAudioStreamData(stream, (nint)from, part);
                fed += part;
            }
            if (fed < samples.Data.Length || Loop) return true;
            // Without this the very last samples would wait for more.
            SDL_FlushAudioStream(stream);
            if (SDL_GetAudioStreamAvailable(stream) > 0) return true;
            Stop();
            return false;
        }
    }

    public void Dispose()
    {
        feeding.Dispose();
        foreach (var voice in voices) voice.Stop();
        SDL_CloseAudioDevice(device);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        world.Speaker = Silence.Kept;
    }
}
