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
    private const string ServerLinePrefix = "server";
    private const int PlayerCount = 12, ReturningPlayerCount = 2, MovingPlayerCount = 2, BattlesPerSession = 2;

    private static readonly string[] _linePrefixes =
        [nameof(LogKind.Exception), nameof(LogKind.Error), nameof(LogKind.Warning), LoopGame.StuckLinePrefix, ServerLinePrefix];

    private readonly int _durationMinutes = GetSetting("MINUTES", 10);
    private readonly string _folder =
        Environment.GetEnvironmentVariable("LOGS") ?? Directory.CreateTempSubdirectory("fenwaith-loop-").FullName;
    private readonly Stopwatch _stopwatch = Stopwatch.StartNew();
    private readonly Lock _lock = new();
    private readonly Dictionary<(string Kind, string Text), int> _lineCounts = [];
    private readonly List<ResourceUsage> _serverUsage = [];
    private readonly List<ResourceUsage>[] _gameUsage = [.. Enumerable.Range(0, PlayerCount).Select(static _ => new List<ResourceUsage>())];

    private double RemainingMinutes => _durationMinutes - _stopwatch.Elapsed.TotalMinutes;

    public override void Run(Report report)
    {
        var serverFolder = Path.Combine(_folder, "server");
        using (var server = new ServerHost(new() { DataFolder = serverFolder, Log = line => CountLine(ServerLinePrefix, line) }))
        {
            var playerThreads = Enumerable.Range(0, PlayerCount)
                .Select(playerIndex => new Thread(() => RunSessions(playerIndex, server.Port)))
                .ToArray();
            foreach (var playerThread in playerThreads) playerThread.Start();
            while (!playerThreads.All(static playerThread => playerThread.Join(TimeSpan.FromSeconds(30))))
                _serverUsage.Add(ResourceUsage.Measure());
        }
        report.Add("battles", _gameUsage.Sum(static usage => usage.Count), "battles");
        foreach (var kind in _linePrefixes)
            report.Add($"told-{kind}", _lineCounts.Where(line => line.Key.Kind == kind).Sum(static line => line.Value), "lines");
        if (_lineCounts.Keys.Any(static line => line.Kind != nameof(LogKind.Warning)))
            Log.Error("Not everybody could play on without a fault.");
        ReportUsage(report, "server", _serverUsage);
        ReportUsage(report, "game", _gameUsage[..^(ReturningPlayerCount + MovingPlayerCount)]);
        foreach (var ((kind, text), count) in _lineCounts.OrderByDescending(static line => line.Value))
            Console.Error.WriteLine($"{count} x {kind} {text}");
        if (Environment.GetEnvironmentVariable("LOGS") == null) Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Plays one session after another for a player until the time is up.</summary>
    private void RunSessions(int playerIndex, int port)
    {
        var isMoving = playerIndex >= PlayerCount - MovingPlayerCount;
        var isReturning = playerIndex >= PlayerCount - MovingPlayerCount - ReturningPlayerCount;
        string[] credentials = [];
        for (var session = 0; RemainingMinutes > 1; session++)
        {
            var folder = Path.Combine(_folder, isMoving ? $"player{playerIndex}-{session}" : $"player{playerIndex}");
            var seed = $"{100 * playerIndex + session}";
            var minutes = RemainingMinutes.ToString(CultureInfo.InvariantCulture);
            var battleCount = $"{(isReturning ? BattlesPerSession : int.MaxValue)}";
            string[] knownCredentials = isMoving ? credentials : [];
            var startInfo = ServerProcess.CreateStartInfo(
                [LoopGame.LaunchArgument, $"127.0.0.1:{port}", folder, seed, minutes, battleCount, .. knownCredentials]);
            startInfo.RedirectStandardOutput = true;
            using var process = Process.Start(startInfo)!;
            while (process.StandardOutput.ReadLine() is { } line)
            {
                if (line.Split(' ', 2) is not [var kind, var text]) continue;
                if (kind == LoopGame.UsageLinePrefix) AddUsage(playerIndex, ResourceUsage.ParseLine(text));
                else if (kind == LoopGame.AccountLinePrefix) credentials = text.Split(' ');
                else CountLine(kind, text);
            }
            process.WaitForExit();
            if (process.ExitCode == 0) continue;
            CountLine(LoopGame.StuckLinePrefix, $"the game of player {playerIndex} exited with code {process.ExitCode}");
            return;
        }
    }

    private void AddUsage(int playerIndex, ResourceUsage usage)
    {
        _gameUsage[playerIndex].Add(usage);
        var usageText =
            $"{usage.ManagedMegabytes:0.0} and {usage.TotalMegabytes:0} MB, {usage.HandleCount} handles, {usage.ThreadCount} threads";
        PrintWithTime($"player {playerIndex} is back from battle {_gameUsage[playerIndex].Count}: {usageText}");
    }

    private void PrintWithTime(string line) => Console.Error.WriteLine($"{_stopwatch.Elapsed.TotalMinutes:0.0}  {line}");

    /// <summary>Counts how often each line occurs. A line is printed when it first occurs, and again with its count at the end.</summary>
    private void CountLine(string kind, string text)
    {
        lock (_lock)
        {
            if (_lineCounts.TryAdd((kind, text), 0)) PrintWithTime($"{kind} {text}");
            _lineCounts[(kind, text)]++;
        }
    }

    /// <summary>
    /// Reports the average resource use of several processes at the beginning and at the end, and its growth per hour in the second half.
    /// </summary>
    private static void ReportUsage(Report report, string name, params IReadOnlyCollection<List<ResourceUsage>> processes)
    {
        var measuredProcesses = processes.Where(static usage => usage.Count > 1).ToArray();
        if (measuredProcesses.Length == 0) return;
        AddFigure("managed", "MB", static usage => usage.ManagedMegabytes);
        AddFigure("memory", "MB", static usage => usage.TotalMegabytes);
        AddFigure("handles", "handles", static usage => usage.HandleCount);
        AddFigure("threads", "threads", static usage => usage.ThreadCount);

        void AddFigure(string figureName, string unit, Func<ResourceUsage, double> getValue)
        {
            report.Add($"{name}-{figureName}-first", measuredProcesses.Average(usage => getValue(usage[0])), unit);
            report.Add($"{name}-{figureName}-last", measuredProcesses.Average(usage => getValue(usage[^1])), unit);
            var growth = measuredProcesses.Average(usage => CalculateSlope(usage[(usage.Count / 2 - 1)..], getValue));
            report.Add($"{name}-{figureName}-growth", growth * 60, $"{unit}/h");
        }
    }

    /// <summary>The average growth of a value per minute, calculated by linear regression.</summary>
    private static double CalculateSlope(List<ResourceUsage> usage, Func<ResourceUsage, double> getValue)
    {
        var (meanMinute, meanValue) = (usage.Average(static sample => sample.ElapsedMinutes), usage.Average(getValue));
        var covariance = usage.Sum(sample => (sample.ElapsedMinutes - meanMinute) * (getValue(sample) - meanValue));
        return covariance / usage.Sum(sample => (sample.ElapsedMinutes - meanMinute) * (sample.ElapsedMinutes - meanMinute));
    }
}
