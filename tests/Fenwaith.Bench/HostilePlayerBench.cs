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

    /// <summary>Length of each attack in frames, and of the pause before it, in which the server's rate limit recovers.</summary>
    private const int PauseFrames = 500;
    private const int Warm = 1500;

    public override void Run(Report report)
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world);
        hostile.EnterBattle();
        foreach (var tank in RoomBattle.Battle.GetAllTankControllers())
            tank.HitAbsorption = 100; // keeps the vehicles alive, so that the battle doesn't end too early
        Measure(world, Warm, static _ => { });
        List<double> quiet = [];
        foreach (var (name, attack) in HostilePlayer.Attacks)
        {
            quiet.AddRange(Measure(world, PauseFrames, static _ => { }));
            var sent = 0;
            var times = Measure(world, PauseFrames, frame =>
            {
                for (var left = frame == 0 ? InitialMessages : MessagesPerFrame; left > 0; left--)
                    attack(hostile, sent++);
            });
            if (hostile.IsInRoom) report.Spread($"{name}-frame", times, "ms");
            else throw new InvalidOperationException($"The server removed the player because {name} exceeded its limits.");
        }
        report.Spread("quiet-frame", quiet, "ms");
        var creation =
            Measure(world, PauseFrames, frame => hostile.CreateVehicle(number: 13 + frame, hitPoints: 100));
        report.Spread("vehicles-frame", creation, "ms");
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
