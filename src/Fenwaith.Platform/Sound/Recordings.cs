using System.IO;
using System.Threading.Tasks;
using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Decodes recordings on background threads when they are first played, so that frames don't have to wait.</summary>
internal static unsafe class Recordings
{
    public static void Decode(List<Speaker> speakers)
    {
        foreach (var speaker in speakers)
        {
            if (speaker.Main is { } main) Decode(main.Sound);
            foreach (var voice in speaker.Extra) Decode(voice.Sound);
        }
    }

    private static void Decode(Sound sound)
    {
        if (sound.TakeEncodedFile() is { } file) Task.Run(() => sound.Samples = DecodeFile(sound.Name, file));
    }

    private static float[] DecodeFile(string name, Stream file)
    {
        var packed = new byte[file.Length];
        file.Position = 0;
        file.ReadExactly(packed);
        file.Dispose();
        Wave wave;
        fixed (byte* ending = ".ogg\0"u8, bytes = packed)
            wave = Raylib.LoadWaveFromMemory((sbyte*)ending, bytes, packed.Length);
        if (wave.SampleCount == 0) Log.WarnPlayer($"The recording \"{name}\" can't be played: its file is damaged.");
        var samples = Raylib.LoadWaveSamples(wave);
        var copy = new ReadOnlySpan<float>(samples, (int)(wave.SampleCount * wave.Channels)).ToArray();
        Raylib.UnloadWaveSamples(samples);
        Raylib.UnloadWave(wave);
        return copy;
    }
}
