using System.Runtime.CompilerServices;

namespace Fenwaith.Platform;

/// <summary>Logs raylib's warnings and errors, and ends the game if no window can be opened.</summary>
internal static unsafe class RaylibLog
{
    private const string NoOpenGlMessage = "The game needs OpenGL 3.3, which this computer doesn't support. "
        + "Install the latest graphics driver. Remote desktops and virtual machines may not support it at all.";

    private const string NoDisplayMessage = "All displays are switched off. Start the game again when one is on.";
    public const TraceLogLevel Level = TraceLogLevel.Warning; // less important messages of raylib aren't logged

    private static readonly string[] _openGlFailures = [" WGL: ", " GLX: ", " Requested OpenGL version "];

    private static Action<string> _showError = null!;

    /// <param name="showError">Shows the player why no window can be opened. The program ends after that.</param>
    public static void Listen(Action<string> showError)
    {
        _showError = showError;
        Raylib.SetTraceLogLevel(Level);
        Raylib.SetTraceLogCallback(&LogMessage);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void LogMessage(int level, sbyte* text, sbyte* arguments)
    {
        var message = Logging.GetLogMessage(new nint(text), new nint(arguments));
        if (level >= (int)TraceLogLevel.Error) Log.Error(message);
        else Log.Warn(message);
        var hasNoDisplay = message.Contains("Failed to determine Monitor", StringComparison.Ordinal);
        var canOpenWindow = !hasNoDisplay && !IsWindowFailure(message);
        if (canOpenWindow || Raylib.IsWindowReady()) return;
        _showError(hasNoDisplay ? NoDisplayMessage : NoOpenGlMessage);
        Environment.Exit(1); // otherwise raylib would continue without a window, and crash
    }

    /// <summary>Whether a message means that no window can be opened. "Failed to clear current context" is harmless.</summary>
    private static bool IsWindowFailure(string message)
    {
        if (message.Contains("Failed to clear current context", StringComparison.Ordinal)) return false;
        return _openGlFailures.Any(failure => message.Contains(failure, StringComparison.Ordinal));
    }
}
