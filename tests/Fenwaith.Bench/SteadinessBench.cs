namespace Fenwaith.Tests;

using Found = (Dictionary<string, List<double>> Swings, int Flashes, double Seconds, int Errors);

/// <summary>
/// Measures how steady the picture is on <see cref="Tours"/> at 60 and 144 frames per second: by how many pixels objects jitter on a 1280 x
/// 720 screen, and how many names and markers disappear before they can be read. The log has the details.
/// </summary>
public sealed class SteadinessBench : Bench
{
    public override void Run(Report report)
    {
        Tell(report, "60", [.. Tours.All(At60).Select(static tour => tour.Found)]);
        Tell(report, "144", [.. Tours.All(At144).Select(static tour => tour.Found)]);
    }

    private static Found At60((int Map, int Vehicle, int Seed) tour) => Watch(tour, 60);
    private static Found At144((int Map, int Vehicle, int Seed) tour) => Watch(tour, 144);

    private static Found Watch((int Map, int Vehicle, int Seed) tour, int framesASecond)
    {
        var watch = new JitterMonitor();
        var errors = Tours.Drive(tour, frame: 1.0 / framesASecond, watch);
        return (watch.JitterByKind, watch.FlashCount, watch.Seconds, errors);
    }

    private static void Tell(Report report, string rate, Found[] tours)
    {
        foreach (var kind in tours.SelectMany(static tour => tour.Swings).GroupBy(static swings => swings.Key).OrderBy(static kind => kind.Key))
            report.Spread($"{rate}-{kind.Key}", [.. kind.SelectMany(static swings => swings.Value)], "pixels");
        report.Add($"{rate}-flashes", 60 * tours.Sum(static tour => tour.Flashes) / tours.Sum(static tour => tour.Seconds), "a minute");
        report.Add($"{rate}-errors", tours.Sum(static tour => tour.Errors), "lines");
    }
}
