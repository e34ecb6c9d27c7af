using System.Diagnostics;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ClockTests
{
    /// <summary>The game runs in real time here, because on the simulated clock of other tests, loading a scene takes no time.</summary>
    [Fact]
    public void Only_game_time_pauses_while_a_scene_loads()
    {
        const double loading = 0.3;
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        var begun = 0L;
        var times = new List<(double Game, DateTime Local, double Shared, double Real)>();
        Scenes.Define("Map", () =>
        {
            Remember();
            System.Threading.Thread.Sleep(TimeSpan.FromSeconds(loading));
            return new("Map") { new LifecycleRecorder([]) { On = _ => { Remember(); App.Quit(); } } };
        });
        Scenes.Load("Map");
        begun = Stopwatch.GetTimestamp();
        game.Run();

        var (before, created) = (times[0], times[1]);
        var shared = created.Shared - before.Shared;
        // The old scene still runs for a few frames.
        Assert.InRange(created.Game - before.Game, 0, shared - loading + 0.01);
        Assert.True((created.Local - before.Local).TotalSeconds >= loading - 0.01);
        Assert.True(shared >= loading - 0.01);
        Assert.All(times, static time => Assert.True(time.Shared <= time.Real, "Shared time must not run faster than real time."));

        void Remember() =>
            times.Add((Clock.Now, Clock.Local, GameNetwork.GetTime(), Stopwatch.GetElapsedTime(begun).TotalSeconds));
    }

    [Fact]
    public void Clock_follows_the_system_after_sleep_but_ignores_a_clock_that_was_set_back()
    {
        using var game = GameHost.Start();
        var (frames, early, late) = (0, DateTime.MaxValue, default(DateTime));
        Scenes.Root.Add(new Node("Computer") { new LifecycleRecorder([]) { On = Live } });
        game.Run();
        Assert.InRange(early, DateTime.Now.AddMinutes(-1), DateTime.Now);
        Assert.InRange(late, DateTime.Now.AddMinutes(59), DateTime.Now.AddMinutes(60));

        void Live(string step)
        {
            if (step != "Frame") return;
            if (++frames == 2) Clock.Local -= TimeSpan.FromHours(8); // as if the computer had slept for eight hours
            if (frames == 3) (early, Clock.Local) = (Clock.Local, Clock.Local.AddHours(1));
            if (frames != 4) return;
            late = Clock.Local;
            App.Quit();
        }
    }
}
