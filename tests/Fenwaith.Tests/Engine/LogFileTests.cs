using System.IO;
using System.Threading.Tasks;

namespace Fenwaith.Tests;

public sealed class LogFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("fenwaith-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private string Text(string name)
    {
        // The log is still open for writing. Windows only allows others to read it with this sharing mode.
        using var file = File.Open(Path.Combine(_folder, name), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        using var reader = new StreamReader(file);
        return reader.ReadToEnd();
    }

    [Fact]
    public void Log_keeps_the_previous_run_and_limits_its_size()
    {
        using (var first = new LogFile(_folder)) first.Write("first run");
        using var log = new LogFile(_folder, mostBytes: 1000);
        Assert.Equal("first run", Text(LogFile.OlderName).Trim());
        for (var i = 0; i < 500; i++) log.Write($"line {i}");
        Assert.EndsWith("line 499", Text(LogFile.Name).Trim());
        Assert.True(Directory.GetFiles(_folder).Sum(static file => new FileInfo(file).Length) < 2100);
    }

    [Fact]
    public void Repeated_log_lines_are_counted_and_new_ones_still_written()
    {
        using (var game = GameHost.Start(new() { DataFolder = _folder, WritesLogFile = true }))
        {
            for (var i = 0; i < 500; i++) Log.Info("again");
            Log.Info("n\u001b\u009bew"); // escape codes could change colours in a terminal or clear it
            game.Advance(11);
            Log.Info("later");
        }
        var lines = File.ReadAllLines(Path.Combine(_folder, LogFile.Name));
        Assert.InRange(lines.Count(static line => line.EndsWith("  again")), 1, 20);
        Assert.Contains(lines, static line => line.EndsWith("  new"));
        Assert.Contains(lines, static line => line.Contains("490 lines were not written") && line.EndsWith("again"));
        Assert.EndsWith("later", lines[^1]);
    }

    [Fact]
    public void Crash_is_logged_with_its_stack_trace()
    {
        using (var program = new OtherProcess(Crash, _folder)) Assert.Null(program.ReadLine()); // the process has ended
        var log = Text(LogFile.Name);
        Assert.Contains($"nobody catches this{Environment.NewLine}   at {typeof(LogFileTests)}.<>c.<{nameof(Crash)}>", log);
        Assert.Contains($"   at {typeof(LogFileTests)}.{nameof(Crash)}(", log); // the calling method
    }

    private static void Crash(string folder)
    {
        using var game = GameHost.Start(new() { DataFolder = folder, WritesLogFile = true });
        AppDomain.CurrentDomain.UnhandledException += static (_, _) => Environment.Exit(1); // otherwise .NET would print it too
        Task.Run(static () => throw new InvalidOperationException("nobody catches this")).Wait(); // Wait wraps it in another exception
    }

    [Fact]
    public void Missing_folder_disables_the_log_without_an_error()
    {
        using var log = new LogFile(Path.Combine(_folder, "nowhere"));
        log.Write("unheard");
        Assert.Empty(Directory.GetFileSystemEntries(_folder));
    }
}
