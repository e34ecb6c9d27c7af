namespace Fenwaith.Tests;

/// <summary>
/// 1,500 honest players use one server for ten minutes. None of them may be refused, and the server's load and memory must stay constant.
/// </summary>
public sealed class CrowdBench : Bench
{
    private const int RoomCount = 125, DurationMinutes = 10;

    public override void Run(Report report)
    {
        using var crowd = new PlayerCrowd(RoomCount);
        for (var minute = 1; minute <= DurationMinutes; minute++) crowd.MeasureServer(report, $"minute-{minute}", seconds: 60);
    }
}
