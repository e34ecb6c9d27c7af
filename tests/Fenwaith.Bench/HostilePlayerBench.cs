using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how much a player who sends as much as the server allows slows down another player's frames, compared with quiet seconds
/// between the attacks.
/// </summary>
public sealed class HostilePlayerBench : Bench
{
    /// <summary>The number of messages sent at once, and then in each frame.</summary>
    private const int InitialMessages = 5000, MessagesPerFrame = 40;

    /// <summary>During the pauses the attacker's rate limit recovers.</summary>
    private const int PauseFrames = 500, Warm = 1500;

    public override void Run(Report report)
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world);
        hostile.EnterBattle();
        foreach (var tank in RoomBattle.Battle.GetAllTankControllers())
            tank.HitAbsorption = 100; // so that the battle outlasts the measurement
        Measure(world, Warm, static _ => { });
        List<double> quiet = [];
        foreach (var (name, attack) in HostilePlayer.Attacks)
        {
            quiet.AddRange(Measure(world, PauseFrames, static _ => { }));
            var sent = 0;
            var times = Measure(world, PauseFrames, frame =>
            {
                for (var left = frame == 0 ? InitialMessages : MessagesPerFrame; left > 0; left--) attack(hostile, sent++);
            });
            if (hostile.IsInRoom) report.Spread($"{name}-frame", times, "ms");
            else throw new InvalidOperationException($"The server has turned him out for {name}: that is more than it allows.");
        }
        report.Spread("quiet-frame", quiet, "ms");
        report.Spread("vehicles-frame", Measure(world, PauseFrames, frame => hostile.CreateVehicle(number: 13 + frame, hitPoints: 100)), "ms");
    }

    private static List<double> Measure(RoomBattle world, int frames, Action<int> before)
    {
        List<double> times = [];
        for (var frame = 0; frame < frames; frame++)
        {
            before(frame);
            var start = Stopwatch.GetTimestamp();
            world.Advance(RoomBattle.Step);
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return times;
    }
}
