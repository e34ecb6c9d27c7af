namespace Fenwaith.Tests;

public sealed class LifecycleTests
{
    private readonly List<string> _recordedSteps = [];

    private LifecycleRecorder CreateRecorder(string name, Action<string>? onStep = null) =>
        new(_recordedSteps, name + " ") { OnStep = onStep };

    [Fact]
    public void Components_are_created_parents_first_when_their_node_becomes_live()
    {
        using var game = GameHost.Start();
        var hiddenNode = new Node("Hidden", isOn: false) { CreateRecorder("hidden") };
        var tree = new Node("Parent") { new Node("Child") { CreateRecorder("child") }, hiddenNode, CreateRecorder("parent") };
        Assert.Empty(_recordedSteps);

        Scenes.Root.Add(tree);
        Assert.Equal(["parent Created", "child Created"], _recordedSteps);
        hiddenNode.IsOn = true;
        Assert.Equal("hidden Created", _recordedSteps[^1]);
        hiddenNode.IsOn = false;
        hiddenNode.IsOn = true;
        Assert.Equal(3, _recordedSteps.Count);
    }

    [Fact]
    public void Pooled_node_starts_when_it_is_first_used()
    {
        using var game = GameHost.Start();
        var shell = new Node("Shell") { CreateRecorder("shell") };
        Scenes.Root.Add(shell);
        shell.IsOn = false;
        game.Advance(1);
        Assert.Equal(["shell Created"], _recordedSteps);
        shell.IsOn = true;
        game.Advance(0.02, frameSeconds: 0.02);
        Assert.Equal(["shell Created", "shell Started", "shell PhysicsStep", "shell Frame", "shell LateFrame"], _recordedSteps);
    }

    [Fact]
    public void Node_switched_on_under_a_hidden_parent_becomes_live_with_the_parent()
    {
        using var game = GameHost.Start();
        var child = new Node("Child", isOn: false) { CreateRecorder("child") };
        var parent = new Node("Parent", isOn: false) { child };
        Scenes.Root.Add(parent);
        child.IsOn = true;
        Assert.True(child.IsOn);
        Assert.False(child.IsLive);
        parent.IsOn = true;
        Assert.True(child.IsLive);
        Assert.Equal(["child Created"], _recordedSteps);
    }

    [Fact]
    public void Disabled_component_is_not_updated_but_its_routines_continue()
    {
        using var game = GameHost.Start();
        var recorder = CreateRecorder("clerk");
        Scenes.Root.Add(new Node("Clerk") { recorder });
        game.Advance(0.02, frameSeconds: 0.02);
        recorder.IsEnabled = false;
        _recordedSteps.Clear();
        var hasTimerFired = false;
        recorder.RunAfter(0.1, () => hasTimerFired = true);
        game.Advance(0.2);
        Assert.Empty(_recordedSteps);
        Assert.True(hasTimerFired);
        recorder.IsEnabled = true;
        game.Advance(0.02, frameSeconds: 0.02);
        Assert.Equal(["clerk PhysicsStep", "clerk Frame", "clerk LateFrame"], _recordedSteps);
    }

    [Fact]
    public void Destroyed_node_is_gone_at_once_and_later_calls_are_harmless()
    {
        using var game = GameHost.Start();
        var wheelRecorder = CreateRecorder("wheel");
        var car = new Node("Car") { new Node("Wheel") { wheelRecorder } };
        Scenes.Root.Add(car);
        Scenes.Root.Add(new Node("Next"));
        car.Destroy();

        Assert.True(car.IsGone && wheelRecorder.IsGone && !wheelRecorder.IsLive);
        Assert.Null(Scenes.Find("Car"));
        Assert.Null(car.OrNull());
        Assert.Equal("Next", Scenes.Root.Child(0).Name);
        Assert.DoesNotContain("wheel Ended", _recordedSteps);

        car.IsOn = true;
        car.Add(new Node("Trailer"));
        Scenes.Root.Add(car);
        car.Destroy();
        Assert.Equal(1, Scenes.Root.ChildCount);
        game.Advance(0.02, frameSeconds: 0.02);
        Assert.Equal("wheel Ended", _recordedSteps[^1]);
    }

    [Fact]
    public void Timed_destruction_uses_game_time_even_if_the_node_is_off()
    {
        using var game = GameHost.Start();
        var wreck = new Node("Wreck");
        var smokeRecorder = CreateRecorder("smoke");
        Scenes.Root.Add(wreck);
        wreck.Add(smokeRecorder);
        smokeRecorder.Destroy(afterSeconds: 0.5);
        wreck.Destroy(afterSeconds: 1);
        wreck.IsOn = false;
        game.Advance(0.6);
        Assert.Equal((true, false), (smokeRecorder.IsGone, wreck.IsGone));
        Clock.Scale = 0;
        game.Advance(2);
        Assert.False(wreck.IsGone);
        Clock.Scale = 1;
        game.Advance(0.5);
        Assert.True(wreck.IsGone);
    }

    [Fact]
    public void Component_can_add_and_switch_off_nodes_while_it_is_created()
    {
        using var game = GameHost.Start();
        var lateNode = new Node("Late") { CreateRecorder("late") };
        var firstNode = new Node("First");
        firstNode.Add(CreateRecorder("first", _ =>
        {
            lateNode.IsOn = false;
            if (firstNode.ChildCount == 0) firstNode.Add(new Node("New") { CreateRecorder("new") });
        }));
        Scenes.Root.Add(new Node("Both") { firstNode, lateNode });
        Assert.Equal(["first Created", "new Created"], _recordedSteps);
        game.Advance(0.1);
        Assert.DoesNotContain("late Frame", _recordedSteps);
        Assert.Contains("new Frame", _recordedSteps);
    }

    [Fact]
    public void Node_moved_to_another_parent_keeps_its_world_or_local_position()
    {
        using var game = GameHost.Start();
        var carrier = new Node("Carrier", position: new(10, 0, 0), rotation: new(0, 90, 0), scale: new(2));
        var box = new Node("Box", position: new(1, 2, 3), rotation: new(0, 30, 0));
        Scenes.Root.Add(carrier);
        Scenes.Root.Add(box);
        box.SetParent(carrier, keepWorldTransform: true);
        Assert.True(Vector3.Distance(new(1, 2, 3), box.Position) < 1e-5f);
        Assert.Equal(30, box.Angles.Y, tolerance: 0.001f);
        box.SetParent(null, keepWorldTransform: false);
        Assert.False(box.IsLive);
        carrier.Add(new Node("Hook", position: new(0, 0, 1)) { box });
        box.LocalPosition = new(0, 0, 1);
        // The box is two units in front of the carrier, which faces right and has a scale of 2.
        Assert.True(Vector3.Distance(new(14, 0, 0), box.Position) < 1e-4f);
        carrier.Position += Vector3.UnitY;
        Assert.Equal(1, box.Position.Y, tolerance: 1e-4f);
    }
}
