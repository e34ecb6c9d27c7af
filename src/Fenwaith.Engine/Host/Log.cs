namespace Fenwaith.Engine;

public enum LogKind { Info, Warning, Error, Assert, Exception }

/// <summary>The program's log.</summary>
public static class Log
{
    /// <summary>Raised for each line, with its text, its stack trace (empty for Info) and its kind.</summary>
    public static event Action<string, string, LogKind>? LineWritten;

    /// <summary>Raised for errors, with text and stack trace. For tests: it survives a new game.</summary>
    internal static event Action<string, string>? ErrorLogged;

    private static LogWriter _writer = new(file: null);
    private static LogRepeatFilter _repeatFilter = new();

    public static void Info(string text) => Write(text, LogKind.Info);
    public static void Warn(string text) => Write(text, LogKind.Warning);
    public static void Error(string text) => Write(text, LogKind.Error);

    /// <summary>Logs a warning that also appears on the console, because the player can react to it.</summary>
    public static void WarnPlayer(string text) => Write(text, LogKind.Warning, isForPlayer: true);

    /// <summary>Logs an exception from a callback. The game keeps running if it was handled.</summary>
    /// <param name="source">The component whose callback threw the exception, or a description.</param>
    internal static void Exception(Exception error, object source)
    {
        var location = source is Component component
            ? $"{component.GetType().Name} on \"{component.Node}\""
            : source.ToString();
        // ToString includes the inner exception.
        var stack = error.InnerException == null ? error.StackTrace ?? "" : error.ToString();
        Write($"{error.GetType().Name} in {location}: {error.Message}", LogKind.Exception, stack);
    }

    /// <summary>Writes a line, unless it has been repeated too often, and raises the events.</summary>
    /// <param name="stack">Stack trace, or null to use that of the caller.</param>
    private static void Write(string text, LogKind kind, string? stack = null, bool isForPlayer = false)
    {
        if (text.Any(IsControlCode)) text = string.Concat(text.Where(static character => !IsControlCode(character)));
        var line = kind == LogKind.Info ? text : $"{kind}: {text}";
        var shouldWrite = _repeatFilter.ShouldWrite(line, Clock.RealTime, out var repeatSummary);
        if (repeatSummary != null)
            _writer.Write(repeatSummary, fullText: repeatSummary, LogKind.Info, isForPlayer: false);
        if (!shouldWrite) return;
        var fullText = kind == LogKind.Exception ? $"{line}\n{stack}" : line;
        _writer.Write(line, fullText, kind, isForPlayer);
        if (IsError(kind)) ErrorLogged?.Invoke(text, stack ?? Environment.StackTrace);
        LineWritten?.Invoke(text, stack ?? (kind == LogKind.Info ? "" : Environment.StackTrace), kind);
    }

    internal static bool IsError(LogKind kind) => kind is not (LogKind.Info or LogKind.Warning);

    /// <summary>Terminals would execute control codes, which players could put in their names.</summary>
    private static bool IsControlCode(char character) =>
        char.IsControl(character) && character is not ('\n' or '\r' or '\t');

    /// <summary>Logs to a file from now on. Only errors and messages for the player reach the console.</summary>
    internal static void WriteToFolder(string folder)
    {
        _writer = new(new LogFile(folder));
        AppDomain.CurrentDomain.UnhandledException += LogCrash;
    }

    private static void LogCrash(object sender, UnhandledExceptionEventArgs args) =>
        Exception((Exception)args.ExceptionObject, "the game, which has crashed");

    internal static void Close()
    {
        AppDomain.CurrentDomain.UnhandledException -= LogCrash;
        _writer.Dispose();
        _writer = new(file: null);
    }

    internal static void Reset()
    {
        Close();
        LineWritten = null;
        _repeatFilter = new();
    }
}
