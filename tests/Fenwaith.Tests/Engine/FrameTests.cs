namespace Fenwaith.Tests;

public sealed class FrameTests
{
    private readonly List<string> _recordedSteps = [];

    private LifecycleRecorder CreateRecorder(string prefix = "", Action<string>? onStep = null) =>
        new(_recordedSteps, prefix) { OnStep = onStep };

    [Fact]
    public void Steps_of_a_frame_run_in_a_fixed_order()
    {
        using var game = GameHost.Start();
        App.FrameStarting += () => _recordedSteps.Add("Deliveries");
        var recorder = CreateRecorder();
        Scenes.Root.Add(new Node("Clerk") { recorder });
        recorder.Begin(WaitTwice());
        game.Advance(0.02, frameSeconds: 0.02);
        recorder.Node.Destroy();
        game.Advance(0.02, frameSeconds: 0.02);

        string[] expectedSteps =
        [
            "Created", "routine",
            "Deliveries", "Started", "PhysicsStep", "Frame", "routine goes on", "LateFrame", "picture",
            "Deliveries", "Ended",
        ];
        Assert.Equal(expectedSteps, _recordedSteps);

        IEnumerator<Wait> WaitTwice()
        {
            _recordedSteps.Add("routine");
            yield return Wait.ForSeconds(0);
            _recordedSteps.Add("routine goes on");
            yield return Wait.UntilDrawn();
            _recordedSteps.Add("picture");
        }
    }

    [Fact]
    public void Component_added_during_a_frame_starts_in_the_next_one_and_a_disabled_one_is_skipped()
    {
        using var game = GameHost.Start();
        var secondNode = new Node("Second") { CreateRecorder("second ") };
        Scenes.Root.Add(new Node("First")
        {
            CreateRecorder("first ", step =>
            {
                if (step != "Frame") return;
                secondNode.IsOn = false;
                if (_recordedSteps.Count(line => line == "first Frame") == 1)
                    Scenes.Root.Add(new Node("Third") { CreateRecorder("third ") });
            }),
        });
        Scenes.Root.Add(secondNode);
        game.Advance(0.01, frameSeconds: 0.01);
        Assert.DoesNotContain("second Frame", _recordedSteps);
        Assert.DoesNotContain("third Frame", _recordedSteps);
        game.Advance(0.01, frameSeconds: 0.01);
        Assert.Contains("third Frame", _recordedSteps);
    }

    [Fact]
    [ExpectsErrors("broken wheel", "broken routine")]
    public void Exception_in_one_component_does_not_stop_the_others()
    {
        using var game = GameHost.Start();
        var errorMessages = new List<string>();
        Log.LineWritten += (text, _, kind) => { if (kind == LogKind.Exception) errorMessages.Add(text); };
        var faultyComponent = CreateRecorder(onStep: step => { if (step == "Frame") throw new InvalidOperationException("broken wheel"); });
        var routine = default(Routine);
        Scenes.Root.Add(new Node("Faulty") { faultyComponent });
        Scenes.Root.Add(new Node("Sound") { CreateRecorder("sound ") });
        routine = faultyComponent.Begin(FailLater());
        game.Advance(0.02, frameSeconds: 0.01);

        Assert.Equal(2, _recordedSteps.Count(line => line == "sound Frame"));
        Assert.True(routine.IsFinished);
        Assert.Equal(3, errorMessages.Count);
        Assert.Contains("broken wheel", errorMessages[0]);
        Assert.Contains("Faulty", errorMessages[0]);

        static IEnumerator<Wait> FailLater()
        {
            yield return Wait.ForSeconds(0);
            throw new InvalidOperationException("broken routine");
        }
    }

    [Theory]
    [InlineData(1 / 30.0)]
    [InlineData(1 / 60.0)]
    [InlineData(1 / 144.0)]
    public void Key_press_is_seen_in_exactly_one_frame_and_one_physics_step(double frameSeconds)
    {
        using var game = GameHost.Start();
        var (pressesInFrames, expectedSteps) = (0, 0);
        var keyReader = new KeyReader
        {
            FrameAction = () => pressesInFrames += Controls.WentDown(Key.Space) ? 1 : 0,
            PhysicsStepAction = () => expectedSteps += Controls.WentDown(Key.Space) ? 1 : 0,
        };
        Scenes.Root.Add(new Node("Reader") { keyReader });
        game.Advance(0.1, frameSeconds);
        game.Press(Key.Space);
        game.Advance(0.1, frameSeconds);
        game.Release(Key.Space);
        game.Press(Key.Space); // released and pressed again within one frame
        game.Advance(0.1, frameSeconds);
        Assert.Equal((2, 2), (pressesInFrames, expectedSteps));

        Clock.Scale = 0;
        game.Release(Key.Space);
        game.Press(Key.Space);
        game.Advance(0.1, frameSeconds);
        Clock.Scale = 1;
        game.Advance(0.1, frameSeconds);
        Assert.Equal((3, 2), (pressesInFrames, expectedSteps));
    }

    private sealed class KeyReader : Component
    {
        public required Action FrameAction { get; init; }
        public required Action PhysicsStepAction { get; init; }
        public override void OnFrame() => FrameAction();
        public override void OnPhysicsStep() => PhysicsStepAction();
    }
}
