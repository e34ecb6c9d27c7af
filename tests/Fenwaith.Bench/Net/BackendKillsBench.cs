using System.Threading.Tasks;

namespace Fenwaith.Tests;

/// <summary>
/// Kills servers 200 times at random moments, while 50 players on each of them fight, buy and upgrade. No data may be lost.
/// </summary>
public sealed class BackendKillsBench : Bench
{
    /// <summary>Several servers run in parallel, because a server that is killed this often spends most of its time starting.</summary>
    private const int ServerCount = 8;
    private const int KillCount = 200;

    public override void Run(Report report)
    {
        var servers = Enumerable.Range(0, ServerCount)
            .Select(static i => Task.Run(() => KilledServer.Run(playerCount: 50, KillCount / ServerCount, seed: 100 * i)));
        var results = Task.WhenAll(servers).GetAwaiter().GetResult();
        report.Add("steps-confirmed", results.Sum(static result => result.ConfirmedStepCount), "steps");
        report.Add("steps-cut-off", results.Sum(static result => result.InterruptedStepCount), "steps");
        report.Add("faults", results.Sum(static result => result.Errors.Count), "accounts");
        foreach (var error in results.SelectMany(static result => result.Errors).Take(5)) Console.Error.WriteLine(error);
        foreach (var result in results) result.Dispose();
    }
}
