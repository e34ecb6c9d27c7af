namespace Fenwaith.Tests;

using JitterResult = (Dictionary<string, List<double>> JitterByKind, int FlashCount, double Seconds, int ErrorCount);

/// <summary>
/// Measures at 60 and at 144 frames per second by how many pixels objects jitter on a 1280 x 720 screen, and how many names and markers
/// disappear before they can be read. The log has the details.
/// </summary>
public sealed class SteadinessBench : Bench
{
    public override void Run(Report report)
    {
        AddResults(report, "60", [.. SimulatedBattles.PlayAll(MeasureAt60Hertz).Select(static battle => battle.Result)]);
        AddResults(report, "144", [.. SimulatedBattles.PlayAll(MeasureAt144Hertz).Select(static battle => battle.Result)]);
    }

    private static JitterResult MeasureAt60Hertz((int MapIndex, int VehicleId, int Seed) battle) => MeasureJitter(battle, 60);
    private static JitterResult MeasureAt144Hertz((int MapIndex, int VehicleId, int Seed) battle) => MeasureJitter(battle, 144);

    private static JitterResult MeasureJitter((int MapIndex, int VehicleId, int Seed) battle, int frameRate)
    {
        var monitor = new JitterMonitor();
        var errorCount = SimulatedBattles.PlayBattle(battle, frameDuration: 1.0 / frameRate, monitor);
        return (monitor.JitterByKind, monitor.FlashCount, monitor.MonitoredSeconds, errorCount);
    }

    private static void AddResults(Report report, string frameRate, JitterResult[] results)
    {
        var jitterByKind = results.SelectMany(static result => result.JitterByKind).GroupBy(static jitter => jitter.Key);
        foreach (var kind in jitterByKind.OrderBy(static kind => kind.Key))
            report.AddPercentiles($"{frameRate}-{kind.Key}", [.. kind.SelectMany(static jitter => jitter.Value)], "pixels");
        var seconds = results.Sum(static result => result.Seconds);
        report.Add($"{frameRate}-flashes", 60 * results.Sum(static result => result.FlashCount) / seconds, "a minute");
        report.Add($"{frameRate}-errors", results.Sum(static result => result.ErrorCount), "lines");
    }
}
