using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how much a hostile player who sends as many messages as the server allows can slow down another player's game. The pauses
/// between the attacks serve as a comparison.
/// </summary>
public sealed class HostilePlayerBench : Bench
{
    /// <summary>The number of messages that the hostile player sends in the first frame of an attack.</summary>
    private const int InitialMessages = 5000;

    /// <summary>The number of messages that the hostile player sends in each of the following frames.</summary>
    private const int MessagesPerFrame = 40;

    /// <summary>
    /// The length of each attack in frames. The pause before each attack is just as long, so that the server's rate limit can recover.
    /// </summary>
    private const int FramesPerAttack = 500;
    private const int WarmUpFrames = 1500;

    public override void Run(Report report)
    {
        using var world = new RoomBattle(isShared: true);
        var hostilePlayer = new HostilePlayer(world);
        hostilePlayer.EnterBattle();
        foreach (var vehicle in RoomBattle.Battle.Vehicles.All)
            vehicle.Stats.Armour = 100; // keeps the vehicles alive, so that the battle doesn't end too early
        MeasureFrames(world, WarmUpFrames, static _ => { });
        List<double> quietFrameTimes = [];
        foreach (var (name, attack) in HostilePlayer.Attacks)
        {
            quietFrameTimes.AddRange(MeasureFrames(world, FramesPerAttack, static _ => { }));
            var sentCount = 0;
            var attackFrameTimes = MeasureFrames(world, FramesPerAttack, frame =>
            {
                for (var remaining = frame == 0 ? InitialMessages : MessagesPerFrame; remaining > 0; remaining--)
                    attack(hostilePlayer, sentCount++);
            });
            if (hostilePlayer.IsInRoom) report.AddPercentiles($"{name}-frame", attackFrameTimes, "ms");
            else throw new InvalidOperationException($"The server removed the player because {name} exceeded its limits.");
        }
        report.AddPercentiles("quiet-frame", quietFrameTimes, "ms");
        var creationFrameTimes =
            MeasureFrames(world, FramesPerAttack, frame => hostilePlayer.CreateVehicle(playerId: 13 + frame, hitPoints: 100));
        report.AddPercentiles("vehicles-frame", creationFrameTimes, "ms");
    }

    private static List<double> MeasureFrames(RoomBattle world, int frameCount, Action<int> beforeFrame)
    {
        List<double> frameTimes = [];
        for (var frame = 0; frame < frameCount; frame++)
        {
            beforeFrame(frame);
            var startTime = Stopwatch.GetTimestamp();
            world.Advance(RoomBattle.StepSeconds);
            frameTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
        }
        return frameTimes;
    }
}
