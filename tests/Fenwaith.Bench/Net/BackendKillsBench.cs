using System.Threading.Tasks;

namespace Fenwaith.Tests;

/// <summary>
/// Kills servers 200 times at random moments, while 50 players on each of them fight, buy and upgrade. No data may be lost.
/// </summary>
public sealed class BackendKillsBench : Bench
{
    /// <summary>Several servers run in parallel, because a server that is killed this often spends most of its time starting.</summary>
    private const int Servers = 8;
    private const int Kills = 200;

    public override void Run(Report report)
    {
        var servers = Enumerable.Range(0, Servers)
            .Select(static i => Task.Run(() => KilledServer.Run(players: 50, Kills / Servers, seed: 100 * i)));
        var runs = Task.WhenAll(servers).GetAwaiter().GetResult();
        report.Add("steps-confirmed", runs.Sum(static run => run.Done), "steps");
        report.Add("steps-cut-off", runs.Sum(static run => run.Cut), "steps");
        report.Add("faults", runs.Sum(static run => run.Faults.Count), "accounts");
        foreach (var fault in runs.SelectMany(static run => run.Faults).Take(5)) Console.Error.WriteLine(fault);
        foreach (var run in runs) run.Dispose();
    }
}
