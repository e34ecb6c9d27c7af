using System.IO;
using System.Threading.Tasks;

namespace Fenwaith.Tests;

public sealed class LogFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("fenwaith-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private string ReadLogFile(string fileName)
    {
        // The game still has the log file open for writing. On Windows, others can then read it only with FileShare.ReadWrite.
        using var file = File.Open(Path.Combine(_folder, fileName), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        using var reader = new StreamReader(file);
        return reader.ReadToEnd();
    }

    [Fact]
    public void Log_of_the_previous_run_is_kept_and_the_size_is_limited()
    {
        using (var firstLog = new LogFile(_folder)) firstLog.Write("first run");
        using var log = new LogFile(_folder, maxBytes: 1000);
        Assert.Equal("first run", ReadLogFile(LogFile.PreviousName).Trim());
        for (var i = 0; i < 500; i++) log.Write($"line {i}");
        Assert.EndsWith("line 499", ReadLogFile(LogFile.FileName).Trim());
        Assert.True(Directory.GetFiles(_folder).Sum(static file => new FileInfo(file).Length) < 2100);
    }

    [Fact]
    public void Repeated_log_lines_are_only_counted_while_new_ones_are_written()
    {
        using (var game = GameHost.Start(new() { DataFolder = _folder, WritesLogFile = true }))
        {
            for (var i = 0; i < 500; i++) Log.Info("again");
            Log.Info("n\u001b\u009bew"); // escape codes could change the colours of a terminal or clear it
            game.Advance(11);
            Log.Info("later");
        }
        var lines = File.ReadAllLines(Path.Combine(_folder, LogFile.FileName));
        Assert.InRange(lines.Count(static line => line.EndsWith("  again")), 1, 20);
        Assert.Contains(lines, static line => line.EndsWith("  new"));
        Assert.Contains(lines, static line => line.Contains("490 lines were not written") && line.EndsWith("again"));
        Assert.EndsWith("later", lines[^1]);
    }

    [Fact]
    public void Crash_is_logged_with_its_stack_trace()
    {
        // ReadLine returns null when the process has ended.
        using (var childProcess = new ChildProcess(Crash, _folder)) Assert.Null(childProcess.ReadLine());
        var log = ReadLogFile(LogFile.FileName);
        Assert.Contains($"nobody catches this{Environment.NewLine}   at {typeof(LogFileTests)}.<>c.<{nameof(Crash)}>", log);
        // The log also names the method that waited for the failed task.
        Assert.Contains($"   at {typeof(LogFileTests)}.{nameof(Crash)}(", log);
    }

    private static void Crash(string folder)
    {
        using var game = GameHost.Start(new() { DataFolder = folder, WritesLogFile = true });
        // Ends the process before .NET prints the exception as well.
        AppDomain.CurrentDomain.UnhandledException += static (_, _) => Environment.Exit(1);
        Task.Run(static () => throw new InvalidOperationException("nobody catches this")).Wait(); // Wait wraps the exception in another one
    }

    [Fact]
    public void Missing_folder_disables_the_log_without_an_error()
    {
        using var log = new LogFile(Path.Combine(_folder, "nowhere"));
        log.Write("unheard");
        Assert.Empty(Directory.GetFileSystemEntries(_folder));
    }
}
