using System.IO;
using System.Threading.Tasks;

namespace Fenwaith.Tests;

public sealed class LogFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("fenwaith-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private string Text(string name)
    {
        // The log still writes there. Windows lets in only whoever says that he doesn't mind.
        using var file = File.Open(Path.Combine(_folder, name), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        using var reader = new StreamReader(file);
        return reader.ReadToEnd();
    }

    [Fact]
    public void Keeps_the_last_run_and_stays_small()
    {
        using (var first = new LogFile(_folder)) first.Write("first run");
        using var log = new LogFile(_folder, mostBytes: 1000);
        Assert.Equal("first run", Text(LogFile.OlderName).Trim());
        for (var i = 0; i < 500; i++) log.Write($"line {i}");
        Assert.EndsWith("line 499", Text(LogFile.Name).Trim());
        Assert.True(Directory.GetFiles(_folder).Sum(static file => new FileInfo(file).Length) < 2100);
    }

    [Fact]
    public void Counts_what_comes_in_every_frame_and_still_writes_what_is_new()
    {
        using (var game = GameHost.Start(new() { DataFolder = _folder, KeepsLog = true }))
        {
            for (var i = 0; i < 500; i++) Log.Info("again");
            Log.Info("n\u001b\u009bew"); // would colour a terminal or clear it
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
    public void Tells_why_the_game_has_crashed()
    {
        using (var program = new OtherProcess(Crash, _folder)) Assert.Null(program.ReadLine()); // it has ended
        var log = Text(LogFile.Name);
        Assert.Contains($"nobody catches this{Environment.NewLine}   at {typeof(LogFileTests)}.<>c.<{nameof(Crash)}>", log);
        Assert.Contains($"   at {typeof(LogFileTests)}.{nameof(Crash)}(", log); // who had called it
    }

    private static void Crash(string folder)
    {
        using var game = GameHost.Start(new() { DataFolder = folder, KeepsLog = true });
        AppDomain.CurrentDomain.UnhandledException += static (_, _) => Environment.Exit(1); // or .NET would tell it among the tests too
        Task.Run(static () => throw new InvalidOperationException("nobody catches this")).Wait(); // this wraps it into another one
    }

    [Fact]
    public void A_folder_that_is_not_there_ends_the_log_and_nothing_else()
    {
        using var log = new LogFile(Path.Combine(_folder, "nowhere"));
        log.Write("unheard");
        Assert.Empty(Directory.GetFileSystemEntries(_folder));
    }
}
