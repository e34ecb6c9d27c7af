using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how much another player's frames slow down when one player sends as much as the server allows, compared with the pauses between
/// these attacks.
/// </summary>
public sealed class HostilePlayerBench : Bench
{
    /// <summary>The number of messages sent at once, and then in each frame.</summary>
    private const int InitialMessages = 5000, MessagesPerFrame = 40;

    /// <summary>Length of each attack and of the pause before it, in which the rate limit recovers, and of the warm-up.</summary>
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
            else throw new InvalidOperationException($"The server removed the player because {name} exceeded its limits.");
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
