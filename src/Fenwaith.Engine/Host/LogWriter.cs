namespace Fenwaith.Engine;

/// <summary>Writes the log to a file, and errors also to the console. Without a file, all goes there.</summary>
internal sealed class LogWriter(LogFile? file) : IDisposable
{
    /// <param name="fullText">The line with the stack trace, if there is one.</param>
    public void Write(string line, string fullText, LogKind kind, bool isForPlayer)
    {
        if (file == null)
        {
            Show(fullText, kind == LogKind.Info ? Console.Out : Console.Error);
            return;
        }
        file.Write(string.Create(CultureInfo.InvariantCulture, $"{Clock.RealTime:0.0}  {fullText}"));
        if (isForPlayer || Log.IsError(kind)) Show(line, Console.Error);
    }

    private static void Show(string line, TextWriter console)
    {
        try { console.WriteLine(line); }
        catch (IOException) { } // the terminal was closed, but the game still runs or has to save
    }

    public void Dispose() => file?.Dispose();
}
