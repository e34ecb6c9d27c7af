using System.IO;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Reports how often the battle camera jumps, and how often it shows less than half of the player's vehicle, while a simulated player
/// drives through whole battles. The log has the details. PHOTOS=DIR saves one screenshot per second.
/// </summary>
public sealed class CameraBench : Bench
{
    private static readonly string? _screenshotFolder = Environment.GetEnvironmentVariable("PHOTOS");

    public override void Run(Report report)
    {
        var battles = SimulatedBattles.PlayAll(MonitorCamera, hasWindow: _screenshotFolder != null);
        foreach (var map in battles.GroupBy(static battle => battle.MapIndex).OrderBy(static map => map.Key))
            AddResults(report, AppConstant.SceneGames[map.Key].Split('_')[^1], [.. map.Select(static battle => battle.Result)]);
        AddResults(report, "all", [.. battles.Select(static battle => battle.Result)]);
    }

    private static void AddResults(Report report, string name, double[][] measurements)
    {
        var hours = measurements.Sum(static measurement => measurement[0]) / 3600;
        report.Add($"{name}-driven", hours * 60, "minutes");
        report.Add($"{name}-hidden",
            100 * measurements.Sum(static measurement => measurement[2]) / measurements.Sum(static measurement => measurement[1]),
            "% of the frames");
        report.Add($"{name}-leaps", measurements.Sum(static measurement => measurement[3]) / hours, "an hour");
        report.Add($"{name}-longest-leap", measurements.Max(static measurement => measurement[4]), "m");
        report.Add($"{name}-errors", measurements.Sum(static measurement => measurement[5]), "lines");
    }

    /// <returns>The duration in seconds, the number of visibility checks, how many of them found the vehicle hidden, the number of camera
    /// jumps, the longest jump in metres, and the number of errors.</returns>
    private static double[] MonitorCamera((int MapIndex, int VehicleId, int Seed) battle)
    {
        var folderName = $"{AppConstant.SceneGames[battle.MapIndex]}-{battle.VehicleId}-{battle.Seed}";
        var screenshotWindow = _screenshotFolder == null ? null : new ScreenshotWindow(Path.Combine(_screenshotFolder, folderName));
        CameraMonitor? monitor = null;
        var errorCount = SimulatedBattles.PlayBattle(battle, frameDuration: 1 / 60.0, screenshotWindow,
            ownVehicle => (monitor ??= new(ownVehicle)).CheckFrame());
        return [monitor!.MonitoredSeconds, monitor.CheckCount, monitor.HiddenCount, monitor.JumpCount, monitor.LongestJump, errorCount];
    }
}
