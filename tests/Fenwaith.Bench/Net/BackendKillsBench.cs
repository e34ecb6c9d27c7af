namespace Fenwaith.Tests;

/// <summary>The server is killed at 200 random moments while 50 players fight, buy and upgrade. There must be no fault.</summary>
public sealed class BackendKillsBench : Bench
{
    public override void Run(Report report)
    {
        using var run = KilledServer.Run(players: 50, kills: 200, seed: 1).GetAwaiter().GetResult();
        report.Add("steps-confirmed", run.Done, "steps");
        report.Add("steps-cut-off", run.Cut, "steps");
        report.Add("faults", run.Faults.Count, "accounts");
        foreach (var fault in run.Faults.Take(5)) Console.Error.WriteLine(fault);
    }
}
