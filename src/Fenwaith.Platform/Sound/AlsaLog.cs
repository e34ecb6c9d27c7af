using System.Runtime.CompilerServices;

namespace Fenwaith.Platform;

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

    /// <summary>Called by ALSA with several arguments. A C function can ignore them, because its caller removes them again.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void IgnoreError() { }
}
