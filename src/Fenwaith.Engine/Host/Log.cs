using System.IO;

namespace Fenwaith.Engine;

public enum LogKind { Info, Warning, Error, Assert, Exception }

/// <summary>What the program tells of itself, a line each.</summary>
public static class Log
{
    /// <summary>
    /// Each line that is news, with its kind, and from warnings on with the place it came from; that is too dear for plain ones.
    /// </summary>
    public static event Action<string, string, LogKind>? Written;

    /// <summary>
    /// Errors and exceptions with their places, for tests. Who listens stays when the next game starts,
    /// so he hears what fails at its start and end too.
    /// </summary>
    internal static event Action<string, string>? Failed;

    private static LogFile? _file;
    private static LogRepeats _repeats = new();

    public static void Info(string text) => Write(text, LogKind.Info);
    public static void Warn(string text) => Write(text, LogKind.Warning);
    public static void Error(string text) => Write(text, LogKind.Error);

    /// <summary>A warning for the player, who may do something about it.</summary>
    public static void Tell(string text) => Write(text, LogKind.Warning, isForPlayer: true);

    /// <summary>An error that left a call of the game. The program goes on, unless nobody has caught it.</summary>
    /// <param name="source">Whose call it was.</param>
    internal static void Exception(Exception error, object source)
    {
        var place = source is Component component ? $"{component.GetType().Name} on \"{component.Node}\"" : source.ToString();
        var stack = error.InnerException == null ? error.StackTrace ?? "" : error.ToString(); // the cause is within
        Write($"{error.GetType().Name} in {place}: {error.Message}", LogKind.Exception, stack);
    }

    private static void Write(string text, LogKind kind, string? stack = null, bool isForPlayer = false)
    {
        if (text.Any(IsOrder)) text = string.Concat(text.Where(static letter => !IsOrder(letter)));
        var line = kind == LogKind.Info ? text : $"{kind}: {text}";
        var isNews = _repeats.Takes(line, Clock.SinceStart, out var summary);
        if (summary != null) Print(summary, summary, LogKind.Info, isForPlayer: false);
        if (!isNews) return;
        Print(line, kind == LogKind.Exception ? $"{line}\n{stack}" : line, kind, isForPlayer);
        if (kind > LogKind.Warning) Failed?.Invoke(text, stack ?? Environment.StackTrace);
        Written?.Invoke(text, stack ?? (kind == LogKind.Info ? "" : Environment.StackTrace), kind);
    }

    /// <summary>A terminal would obey it, and the text may hold what another player calls himself.</summary>
    private static bool IsOrder(char letter) => char.IsControl(letter) && letter is not ('\n' or '\r' or '\t');

    private static void Print(string line, string whole, LogKind kind, bool isForPlayer)
    {
        if (_file is not { } file) Show(whole, kind == LogKind.Info ? Console.Out : Console.Error);
        else
        {
            file.Write(string.Create(CultureInfo.InvariantCulture, $"{Clock.SinceStart:0.0}  {whole}"));
            if (isForPlayer || kind > LogKind.Warning) Show(line, Console.Error);
        }
    }

    private static void Show(string line, TextWriter console)
    {
        try { console.WriteLine(line); }
        catch (IOException) { } // its terminal was closed; the game goes on, or still has to save
    }

    /// <summary>From now on all lines go to a file in that folder; the console gets only errors and what is for the player.</summary>
    internal static void KeepIn(string folder)
    {
        _file = new(folder);
        AppDomain.CurrentDomain.UnhandledException += TellCrash;
    }

    private static void TellCrash(object sender, UnhandledExceptionEventArgs crash) =>
        Exception((Exception)crash.ExceptionObject, "the program, which ends");

    internal static void Close()
    {
        AppDomain.CurrentDomain.UnhandledException -= TellCrash;
        _file?.Dispose();
        _file = null;
    }

    internal static void Reset()
    {
        Close();
        (Written, _repeats) = (null, new());
    }
}
