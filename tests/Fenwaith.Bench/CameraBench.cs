using System.IO;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Reports how often the battle camera jumps, and how often it shows less than half of the player's vehicle, while a simulated player
/// drives through whole battles. The log has the details. PHOTOS=DIR saves one screenshot per second.
/// </summary>
public sealed class CameraBench : Bench
{
    private static readonly string? _photos = Environment.GetEnvironmentVariable("PHOTOS");

    public override void Run(Report report)
    {
        var tours = Tours.All(Watch, hasWindow: _photos != null);
        foreach (var map in tours.GroupBy(static tour => tour.Map).OrderBy(static map => map.Key))
            Tell(report, AppConstant.SceneGames[map.Key].Split('_')[^1], [.. map.Select(static tour => tour.Found)]);
        Tell(report, "all", [.. tours.Select(static tour => tour.Found)]);
    }

    private static void Tell(Report report, string name, double[][] drives)
    {
        var hours = drives.Sum(static drive => drive[0]) / 3600;
        report.Add($"{name}-driven", hours * 60, "minutes");
        report.Add($"{name}-hidden",
            100 * drives.Sum(static drive => drive[2]) / drives.Sum(static drive => drive[1]),
            "% of the frames");
        report.Add($"{name}-leaps", drives.Sum(static drive => drive[3]) / hours, "an hour");
        report.Add($"{name}-longest-leap", drives.Max(static drive => drive[4]), "m");
        report.Add($"{name}-errors", drives.Sum(static drive => drive[5]), "lines");
    }

    /// <returns>The duration in seconds, the number of visibility checks, how many of them found the vehicle hidden, the number of camera
    /// jumps, the longest jump in metres, and the number of errors.</returns>
    private static double[] Watch((int Map, int Vehicle, int Seed) tour)
    {
        var name = $"{AppConstant.SceneGames[tour.Map]}-{tour.Vehicle}-{tour.Seed}";
        var album = _photos == null ? null : new ScreenshotWindow(Path.Combine(_photos, name));
        CameraMonitor? watch = null;
        var errors = Tours.Drive(tour, frame: 1 / 60.0, album,
            own => (watch ??= new(own)).Look());
        return [watch!.Seconds, watch.Looks, watch.Hidden, watch.Jumps, watch.LongestJump, errors];
    }
}
