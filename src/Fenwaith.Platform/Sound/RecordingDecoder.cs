using System.IO;
using System.Threading.Tasks;

namespace Fenwaith.Platform;

/// <summary>Decodes recordings on background threads when they are first played, so that frames don't have to wait.</summary>
internal static unsafe class RecordingDecoder
{
    public static void Decode(List<Speaker> speakers)
    {
        foreach (var speaker in speakers)
        {
            if (speaker.MainVoice is { } mainVoice) Decode(mainVoice.Sound);
            foreach (var voice in speaker.ExtraVoices) Decode(voice.Sound);
        }
    }

    private static void Decode(Sound sound)
    {
        if (sound.TakeEncodedFile() is { } file) Task.Run(() => sound.Samples = DecodeFile(sound.Name, file));
    }

    private static float[] DecodeFile(string name, Stream file)
    {
        var encodedBytes = new byte[file.Length];
        file.Position = 0;
        file.ReadExactly(encodedBytes);
        file.Dispose();
        Wave wave;
        fixed (byte* fileType = ".ogg\0"u8, bytes = encodedBytes)
            wave = Raylib.LoadWaveFromMemory((sbyte*)fileType, bytes, encodedBytes.Length);
        if (wave.SampleCount == 0) Log.WarnPlayer($"The recording \"{name}\" can't be played: its file is damaged.");
        var samples = Raylib.LoadWaveSamples(wave);
        var copiedSamples = new ReadOnlySpan<float>(samples, (int)(wave.SampleCount * wave.Channels)).ToArray();
        Raylib.UnloadWaveSamples(samples);
        Raylib.UnloadWave(wave);
        return copiedSamples;
    }
}
