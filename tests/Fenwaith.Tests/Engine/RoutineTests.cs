namespace Fenwaith.Tests;

public sealed class RoutineTests
{
    private sealed class RoutineOwner : Component;

    private static RoutineOwner AddOwner(Node parent)
    {
        var owner = new RoutineOwner();
        parent.Add(new Node("Owner") { owner });
        return owner;
    }

    private static IEnumerator<Wait> RecordTimes(List<double> times, Func<Wait> createWait)
    {
        while (true)
        {
            times.Add(Clock.Now);
            yield return createWait();
        }
    }

    [Fact]
    public void Routines_can_wait_for_game_time_frames_and_physics_steps()
    {
        using var game = GameHost.Start();
        var owner = AddOwner(Scenes.Root);
        List<double> timedRuns = [], everyFrameRuns = [], thirdFrameRuns = [], secondStepRuns = [];
        owner.Begin(RecordTimes(timedRuns, static () => Wait.Seconds(0.25)));
        owner.Begin(RecordTimes(everyFrameRuns, static () => Wait.Seconds(0)));
        owner.Begin(RecordTimes(thirdFrameRuns, static () => Wait.Frames(3)));
        owner.Begin(RecordTimes(secondStepRuns, static () => Wait.Steps(2)));
        game.Advance(1.2, frameSeconds: 0.01);
        Assert.Equal([0, 0.25, 0.5, 0.75, 1], timedRuns.Select(static time => Math.Round(time, 2)));
        Assert.Equal(120, everyFrameRuns.Count, tolerance: 1.0);
        Assert.Equal(41, thirdFrameRuns.Count, tolerance: 1.0);
        Assert.Equal(31, secondStepRuns.Count, tolerance: 1.0);

        Clock.Scale = 0;
        var countBeforePause = timedRuns.Count;
        game.Advance(3);
        Assert.Equal(countBeforePause, timedRuns.Count);
    }

    [Fact]
    public void Routine_ends_for_good_when_its_node_is_hidden()
    {
        using var game = GameHost.Start();
        var parent = new Node("Parent");
        Scenes.Root.Add(parent);
        var owner = AddOwner(parent);
        var callCount = 0;
        var routine = owner.After(0.1, () => callCount++);
        parent.IsOn = false;
        parent.IsOn = true;
        Assert.True(routine.IsFinished);
        game.Advance(0.5);
        Assert.Equal(0, callCount);

        parent.IsOn = false;
        Assert.True(owner.After(0, () => callCount++).IsFinished);
        parent.IsOn = true;
        game.Advance(0.5);
        Assert.Equal(0, callCount);
    }

    [Fact]
    public void Routine_can_wait_for_another_one_and_can_be_stopped()
    {
        using var game = GameHost.Start();
        var owner = AddOwner(Scenes.Root);
        var firstRoutine = owner.After(0.5, static () => { });
        var secondRoutine = owner.Begin(WaitFor(firstRoutine));
        var thirdRoutine = owner.Begin(WaitFor(secondRoutine));
        game.Advance(0.4);
        Assert.False(secondRoutine.IsFinished);
        thirdRoutine.Stop();
        game.Advance(0.2);
        Assert.True(secondRoutine.IsFinished);

        static IEnumerator<Wait> WaitFor(IOperation operation)
        {
            yield return Wait.For(operation);
        }
    }
}
