using System.Diagnostics;
using System.IO;
using System.Threading;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>
/// Twelve players on one server go from the hangar into battles and back, each in a separate process. Four of them quit after two battles
/// and return, two of these on another device. Reports memory, open handles and logged errors. MINUTES=60 sets the duration, and LOGS=DIR
/// keeps the files of all games.
/// </summary>
public sealed class WholeLoopBench : Bench
{
    private const string ServerWord = "server";
    private const int Players = 12, Returning = 2, Moving = 2, RoundsOfVisit = 2;

    private static readonly string[] _kinds =
        [nameof(LogKind.Exception), nameof(LogKind.Error), nameof(LogKind.Warning), LoopGame.StuckWord, ServerWord];

    private readonly int _minutes = Setting("MINUTES", 10);
    private readonly string _folder =
        Environment.GetEnvironmentVariable("LOGS") ?? Directory.CreateTempSubdirectory("fenwaith-loop-").FullName;
    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly Lock _gate = new();
    private readonly Dictionary<(string Kind, string Text), int> _lines = [];
    private readonly List<Use> _serverUsage = [];
    private readonly List<Use>[] _gameUsage = [.. Enumerable.Range(0, Players).Select(static _ => new List<Use>())];

    private double Left => _minutes - _clock.Elapsed.TotalMinutes;

    public override void Run(Report report)
    {
        var serverFolder = Path.Combine(_folder, "server");
        using (var server = new ServerHost(new() { Folder = serverFolder, Log = line => Count(ServerWord, line) }))
        {
            var players = Enumerable.Range(0, Players)
                .Select(number => new Thread(() => RunSessions(number, server.Port)))
                .ToArray();
            foreach (var player in players) player.Start();
            while (!players.All(static player => player.Join(TimeSpan.FromSeconds(30)))) _serverUsage.Add(Use.Now());
        }
        report.Add("battles", _gameUsage.Sum(static uses => uses.Count), "battles");
        foreach (var kind in _kinds)
            report.Add($"told-{kind}", _lines.Where(line => line.Key.Kind == kind).Sum(static line => line.Value), "lines");
        if (_lines.Keys.Any(static line => line.Kind != nameof(LogKind.Warning)))
            Log.Error("Not everybody could play on without a fault.");
        ReportUsage(report, "server", _serverUsage);
        ReportUsage(report, "game", _gameUsage[..^(Returning + Moving)]);
        foreach (var ((kind, text), times) in _lines.OrderByDescending(static line => line.Value))
            Console.Error.WriteLine($"{times} x {kind} {text}");
        if (Environment.GetEnvironmentVariable("LOGS") == null) Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Plays one session after another for a player until the time is up.</summary>
    private void RunSessions(int number, int port)
    {
        var isMoving = number >= Players - Moving;
        var isReturning = number >= Players - Moving - Returning;
        string[] account = [];
        for (var visit = 0; Left > 1; visit++)
        {
            var folder = Path.Combine(_folder, isMoving ? $"player{number}-{visit}" : $"player{number}");
            var seed = $"{100 * number + visit}";
            var minutes = Left.ToString(CultureInfo.InvariantCulture);
            var rounds = $"{(isReturning ? RoundsOfVisit : int.MaxValue)}";
            string[] known = isMoving ? account : [];
            var start = ServerProcess.CreateStartInfo(
                [LoopGame.Verb, $"127.0.0.1:{port}", folder, seed, minutes, rounds, .. known]);
            start.RedirectStandardOutput = true;
            using var game = Process.Start(start)!;
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (line.Split(' ', 2) is not [var kind, var rest]) continue;
                if (kind == LoopGame.UseWord) Take(number, Use.Read(rest));
                else if (kind == LoopGame.AccountWord) account = rest.Split(' ');
                else Count(kind, rest);
            }
            game.WaitForExit();
            if (game.ExitCode == 0) continue;
            Count(LoopGame.StuckWord, $"the game of player {number} exited with code {game.ExitCode}");
            return;
        }
    }

    private void Take(int number, Use use)
    {
        _gameUsage[number].Add(use);
        var held = $"{use.Managed:0.0} and {use.Whole:0} MB, {use.Handles} handles, {use.Threads} threads";
        PrintWithTime($"player {number} is back from battle {_gameUsage[number].Count}: {held}");
    }

    private void PrintWithTime(string line) => Console.Error.WriteLine($"{_clock.Elapsed.TotalMinutes:0.0}  {line}");

    /// <summary>Counts how often each line occurs. A line is printed when it first occurs, and again with its count at the end.</summary>
    private void Count(string kind, string text)
    {
        lock (_gate)
        {
            if (_lines.TryAdd((kind, text), 0)) PrintWithTime($"{kind} {text}");
            _lines[(kind, text)]++;
        }
    }

    /// <summary>
    /// Reports the average resource use of several processes at the beginning and at the end, and its growth per hour in the second half.
    /// </summary>
    private static void ReportUsage(Report report, string name, params IReadOnlyCollection<List<Use>> all)
    {
        var known = all.Where(static uses => uses.Count > 1).ToArray();
        if (known.Length == 0) return;
        Add("managed", "MB", static use => use.Managed);
        Add("memory", "MB", static use => use.Whole);
        Add("handles", "handles", static use => use.Handles);
        Add("threads", "threads", static use => use.Threads);

        void Add(string what, string unit, Func<Use, double> figure)
        {
            report.Add($"{name}-{what}-first", known.Average(uses => figure(uses[0])), unit);
            report.Add($"{name}-{what}-last", known.Average(uses => figure(uses[^1])), unit);
            var growth = known.Average(uses => Slope(uses[(uses.Count / 2 - 1)..], figure));
            report.Add($"{name}-{what}-growth", growth * 60, $"{unit}/h");
        }
    }

    /// <summary>The average growth of a value per minute, calculated by linear regression.</summary>
    private static double Slope(List<Use> uses, Func<Use, double> figure)
    {
        var (minute, mean) = (uses.Average(static use => use.Minute), uses.Average(figure));
        var together = uses.Sum(use => (use.Minute - minute) * (figure(use) - mean));
        return together / uses.Sum(use => (use.Minute - minute) * (use.Minute - minute));
    }
}
