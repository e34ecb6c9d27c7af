using System.Runtime.CompilerServices;
using System.Threading.Tasks;

namespace Fenwaith.Platform;

/// <summary>Plays the game's sounds. The sound device asks for them on a thread of its own.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int Channels = 2, BitsPerSample = 32; // as the mixer writes them
    private const int CloseTimeoutMilliseconds = 1000;

    /// <summary>Mixes the sounds; null while no device is open. Static, because the callback is.</summary>
    private static Mixer? _mixer;

    private readonly AudioStream _stream;

    private SoundDevice()
    {
        _mixer = new Mixer();
        _stream = Raylib.LoadAudioStream(Mixer.SampleRate, BitsPerSample, Channels);
        Raylib.SetAudioStreamCallback(_stream, &FillBuffer);
        Raylib.PlayAudioStream(_stream);
    }

    public static SoundDevice? Open()
    {
        AlsaLog.Silence();
        Raylib.SetTraceLogLevel(TraceLogLevel.None); // because a missing device is reported below
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(RaylibLog.Level);
        if (Raylib.IsAudioDeviceReady()) return new SoundDevice();
        Log.WarnPlayer("There is no sound device, so the game is silent. Connect one and start the game again to hear it.");
        return null;
    }

    public void Update(List<Speaker> speakers)
    {
        RecordingDecoder.Decode(speakers);
        _mixer?.Update(speakers);
    }

    public void Dispose()
    {
        Raylib.StopAudioStream(_stream);
        Raylib.UnloadAudioStream(_stream);
        // If the system's sound service has stopped, raylib would wait for it forever.
        Task.Run(Raylib.CloseAudioDevice).Wait(CloseTimeoutMilliseconds);
        _mixer = null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void FillBuffer(void* buffer, uint frameCount) =>
        _mixer?.Mix(new Span<float>(buffer, (int)frameCount * Channels));
}

/// <summary>The error messages of ALSA, the Linux sound library.</summary>
internal static unsafe class AlsaLog
{
    /// <summary>Silences ALSA, which prints a page of errors to the console if there is no sound device.</summary>
    public static void Silence()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var functionAddress)) return;
        // int snd_lib_error_set_handler(handler)
        var setErrorHandler = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)functionAddress;
        setErrorHandler(&IgnoreError);
    }

    /// <summary>Called by ALSA with several arguments, which a C function can ignore.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void IgnoreError() { }
}
