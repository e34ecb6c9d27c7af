namespace Fenwaith.Tests;

public sealed class RoutineTests
{
    private sealed class RoutineOwner : Component;

    private static RoutineOwner OwnerIn(Node parent)
    {
        var owner = new RoutineOwner();
        parent.Add(new Node("Owner") { owner });
        return owner;
    }

    private static IEnumerator<Wait> Count(List<double> times, Func<Wait> wait)
    {
        while (true)
        {
            times.Add(Clock.Now);
            yield return wait();
        }
    }

    [Fact]
    public void Routines_can_wait_for_game_time_frames_and_physics_steps()
    {
        using var game = GameHost.Start();
        var owner = OwnerIn(Scenes.Root);
        List<double> seconds = [], nextFrame = [], frames = [], steps = [];
        owner.Begin(Count(seconds, static () => Wait.Seconds(0.25)));
        owner.Begin(Count(nextFrame, static () => Wait.Seconds(0)));
        owner.Begin(Count(frames, static () => Wait.Frames(3)));
        owner.Begin(Count(steps, static () => Wait.Steps(2)));
        game.Advance(1.2, frame: 0.01);
        Assert.Equal([0, 0.25, 0.5, 0.75, 1], seconds.Select(static time => Math.Round(time, 2)));
        Assert.Equal(120, nextFrame.Count, tolerance: 1.0);
        Assert.Equal(41, frames.Count, tolerance: 1.0);
        Assert.Equal(31, steps.Count, tolerance: 1.0);

        Clock.Scale = 0;
        var before = seconds.Count;
        game.Advance(3);
        Assert.Equal(before, seconds.Count);
    }

    [Fact]
    public void Routine_ends_for_good_when_its_node_is_hidden()
    {
        using var game = GameHost.Start();
        var parent = new Node("Parent");
        Scenes.Root.Add(parent);
        var owner = OwnerIn(parent);
        var rang = 0;
        var routine = owner.After(0.1, () => rang++);
        parent.IsOn = false;
        parent.IsOn = true;
        Assert.True(routine.IsFinished);
        game.Advance(0.5);
        Assert.Equal(0, rang);

        parent.IsOn = false;
        Assert.True(owner.After(0, () => rang++).IsFinished);
        parent.IsOn = true;
        game.Advance(0.5);
        Assert.Equal(0, rang);
    }

    [Fact]
    public void Routine_can_wait_for_another_one_and_can_be_stopped()
    {
        using var game = GameHost.Start();
        var owner = OwnerIn(Scenes.Root);
        var first = owner.After(0.5, static () => { });
        var second = owner.Begin(WaitFor(first));
        var third = owner.Begin(WaitFor(second));
        game.Advance(0.4);
        Assert.False(second.IsFinished);
        third.Stop();
        game.Advance(0.2);
        Assert.True(second.IsFinished);

        static IEnumerator<Wait> WaitFor(IOperation thing)
        {
            yield return Wait.For(thing);
        }
    }
}
