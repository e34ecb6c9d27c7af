using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Threading.Tasks;
using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Plays the engine's mix on the computer's loudspeakers.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int MillisecondsToClose = 1000;

    private static Mixer? _mixer; // the device calls a plain function

    private readonly AudioStream _stream;

    private SoundDevice()
    {
        _mixer = new Mixer();
        _stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(_stream, &Fill);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>None, with one line in the log, where there is no sound device.</summary>
    public static SoundDevice? Open()
    {
        HushSystem();
        Raylib.SetTraceLogLevel(TraceLogLevel.None); // what it says of a missing device is said below
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (Raylib.IsAudioDeviceReady()) return new SoundDevice();
        Log.Tell("There is no sound device, so the game is silent. Connect one and start the game again to hear it.");
        return null;
    }

    /// <summary>Where a device is missing, Linux's sound library prints a page about it, past the game's log.</summary>
    private static void HushSystem()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var place)) return;
        var set = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)place;
        set(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore() { }

    public void Follow(List<Speaker> speakers)
    {
        Recordings.Unpack(speakers);
        _mixer?.Follow(speakers);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames) => _mixer?.Mix(new Span<float>(buffer, (int)frames * 2));

    public void Dispose()
    {
        Raylib.StopAudioStream(_stream);
        Raylib.UnloadAudioStream(_stream);
        // Where the system's sound service has stopped meanwhile, the library waits for it for ever.
        Task.Run(Raylib.CloseAudioDevice).Wait(MillisecondsToClose);
        _mixer = null;
    }
}
