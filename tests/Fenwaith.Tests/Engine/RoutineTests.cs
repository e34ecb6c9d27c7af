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
        List<double> delayResumeTimes = [], frameResumeTimes = [], thirdFrameResumeTimes = [], secondStepResumeTimes = [];
        owner.Begin(RecordTimes(delayResumeTimes, static () => Wait.ForSeconds(0.25)));
        owner.Begin(RecordTimes(frameResumeTimes, static () => Wait.ForSeconds(0)));
        owner.Begin(RecordTimes(thirdFrameResumeTimes, static () => Wait.ForFrames(3)));
        owner.Begin(RecordTimes(secondStepResumeTimes, static () => Wait.ForSteps(2)));
        game.Advance(1.2, frameSeconds: 0.01);
        Assert.Equal([0, 0.25, 0.5, 0.75, 1], delayResumeTimes.Select(static time => Math.Round(time, 2)));
        Assert.Equal(120, frameResumeTimes.Count, tolerance: 1.0);
        Assert.Equal(41, thirdFrameResumeTimes.Count, tolerance: 1.0);
        Assert.Equal(31, secondStepResumeTimes.Count, tolerance: 1.0);

        Clock.Scale = 0;
        var countBeforePause = delayResumeTimes.Count;
        game.Advance(3);
        Assert.Equal(countBeforePause, delayResumeTimes.Count);
    }

    [Fact]
    public void Routine_ends_for_good_when_its_node_is_hidden()
    {
        using var game = GameHost.Start();
        var parent = new Node("Parent");
        Scenes.Root.Add(parent);
        var owner = AddOwner(parent);
        var callCount = 0;
        var routine = owner.RunAfter(0.1, () => callCount++);
        parent.IsOn = false;
        parent.IsOn = true;
        Assert.True(routine.IsFinished);
        game.Advance(0.5);
        Assert.Equal(0, callCount);

        parent.IsOn = false;
        Assert.True(owner.RunAfter(0, () => callCount++).IsFinished);
        parent.IsOn = true;
        game.Advance(0.5);
        Assert.Equal(0, callCount);
    }

    [Fact]
    public void Routine_can_wait_for_another_one_and_can_be_stopped()
    {
        using var game = GameHost.Start();
        var owner = AddOwner(Scenes.Root);
        var firstRoutine = owner.RunAfter(0.5, static () => { });
        var secondRoutine = owner.Begin(WaitFor(firstRoutine));
        var thirdRoutine = owner.Begin(WaitFor(secondRoutine));
        game.Advance(0.4);
        Assert.False(secondRoutine.IsFinished);
        thirdRoutine.Stop();
        game.Advance(0.2);
        Assert.True(secondRoutine.IsFinished);

        static IEnumerator<Wait> WaitFor(IOperation operation)
        {
            yield return Wait.ForOperation(operation);
        }
    }
}
