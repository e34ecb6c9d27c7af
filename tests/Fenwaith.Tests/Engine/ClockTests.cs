using System.Diagnostics;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ClockTests
{
    /// <summary>The game runs in real time here, because on the simulated clock of other tests, loading a scene takes no time.</summary>
    [Fact]
    public void Only_game_time_pauses_while_a_scene_loads()
    {
        const double loadingSeconds = 0.3;
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        var startTimestamp = 0L;
        var times = new List<(double GameTime, DateTime LocalTime, double SharedTime, double RealTime)>();
        Scenes.Define("Map", () =>
        {
            RecordTimes();
            System.Threading.Thread.Sleep(TimeSpan.FromSeconds(loadingSeconds));
            return new("Map") { new LifecycleRecorder([]) { OnStep = _ => { RecordTimes(); App.Quit(); } } };
        });
        Scenes.Load("Map");
        startTimestamp = Stopwatch.GetTimestamp();
        game.Run();

        var (timesBefore, timesAfter) = (times[0], times[1]);
        var sharedElapsed = timesAfter.SharedTime - timesBefore.SharedTime;
        // Game time may advance a little, because the old scene still runs for a few frames.
        Assert.InRange(timesAfter.GameTime - timesBefore.GameTime, 0, sharedElapsed - loadingSeconds + 0.01);
        Assert.True((timesAfter.LocalTime - timesBefore.LocalTime).TotalSeconds >= loadingSeconds - 0.01);
        Assert.True(sharedElapsed >= loadingSeconds - 0.01);
        Assert.All(times, static time => Assert.True(time.SharedTime <= time.RealTime, "Shared time must not run faster than real time."));

        void RecordTimes() =>
            times.Add((Clock.Now, Clock.Local, GameNetwork.GetTime(), Stopwatch.GetElapsedTime(startTimestamp).TotalSeconds));
    }

    [Fact]
    public void Clock_follows_the_system_after_sleep_but_ignores_a_clock_that_was_set_back()
    {
        using var game = GameHost.Start();
        var (frameCount, timeAfterSleep, timeAfterSetBack) = (0, DateTime.MaxValue, default(DateTime));
        Scenes.Root.Add(new Node("Computer") { new LifecycleRecorder([]) { OnStep = ChangeSystemClock } });
        game.Run();
        Assert.InRange(timeAfterSleep, DateTime.Now.AddMinutes(-1), DateTime.Now);
        Assert.InRange(timeAfterSetBack, DateTime.Now.AddMinutes(59), DateTime.Now.AddMinutes(60));

        void ChangeSystemClock(string step)
        {
            if (step != "Frame") return;
            if (++frameCount == 2) Clock.Local -= TimeSpan.FromHours(8); // as if the computer had slept for eight hours
            if (frameCount == 3) (timeAfterSleep, Clock.Local) = (Clock.Local, Clock.Local.AddHours(1));
            if (frameCount != 4) return;
            timeAfterSetBack = Clock.Local;
            App.Quit();
        }
    }
}
