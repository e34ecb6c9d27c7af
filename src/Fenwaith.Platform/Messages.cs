using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Takes the drawing library's own lines into the game's log, from warnings up.</summary>
internal static unsafe class Messages
{
    /// <summary>The last warning or error, to tell why something did not work.</summary>
    public static string Last { get; private set; } = "no reason given";

    public static void Listen()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Take);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Take(int level, sbyte* text, sbyte* arguments)
    {
        Last = Logging.GetLogMessage(new nint(text), new nint(arguments));
        if (level >= (int)TraceLogLevel.Error) Log.Error(Last);
        else Log.Warn(Last);
    }
}
