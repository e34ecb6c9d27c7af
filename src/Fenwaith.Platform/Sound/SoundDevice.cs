using System.Runtime.CompilerServices;
using System.Threading.Tasks;

namespace Fenwaith.Platform;

/// <summary>Plays the engine's mix on the computer's speakers, on a thread of the sound device.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int Channels = 2, BitsPerSample = 32; // as the mixer writes them
    private const int CloseTimeoutMilliseconds = 1000;

    private static Mixer? _mixer; // static, because the sound device calls a static function

    private readonly AudioStream _stream;

    private SoundDevice()
    {
        _mixer = new Mixer();
        _stream = Raylib.LoadAudioStream(Mixer.SampleRate, BitsPerSample, Channels);
        Raylib.SetAudioStreamCallback(_stream, &FillBuffer);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>Opens the sound device. If there is none, logs a message and returns null.</summary>
    public static SoundDevice? Open()
    {
        SilenceAlsa();
        Raylib.SetTraceLogLevel(TraceLogLevel.None); // hide raylib's messages, because a missing device is reported below
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (Raylib.IsAudioDeviceReady()) return new SoundDevice();
        Log.WarnPlayer("There is no sound device, so the game is silent. Connect one and start the game again to hear it.");
        return null;
    }

    /// <summary>Silences ALSA, the Linux sound library, which prints a page of errors to the console if there is no device.</summary>
    private static void SilenceAlsa()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var functionAddress)) return;
        var setErrorHandler = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)functionAddress;
        setErrorHandler(&IgnoreError);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void IgnoreError() { }

    public void Update(List<Speaker> speakers)
    {
        RecordingDecoder.Decode(speakers);
        _mixer?.Update(speakers);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void FillBuffer(void* buffer, uint frameCount) => _mixer?.Mix(new Span<float>(buffer, (int)frameCount * Channels));

    public void Dispose()
    {
        Raylib.StopAudioStream(_stream);
        Raylib.UnloadAudioStream(_stream);
        // If the system's sound service has stopped, raylib would wait for it forever.
        Task.Run(Raylib.CloseAudioDevice).Wait(CloseTimeoutMilliseconds);
        _mixer = null;
    }
}
