namespace Fenwaith.Tests;

public sealed class FrameTests
{
    private readonly List<string> _lines = [];

    private LifecycleRecorder CreateRecorder(string name = "", Action<string>? on = null) =>
        new(_lines, name) { On = on };

    [Fact]
    public void Steps_of_a_frame_run_in_a_fixed_order()
    {
        using var game = GameHost.Start();
        App.Deliveries += () => _lines.Add("Deliveries");
        var diary = CreateRecorder();
        Scenes.Root.Add(new Node("Clerk") { diary });
        diary.Begin(Wait2());
        game.Advance(0.02, frame: 0.02);
        diary.Node.Destroy();
        game.Advance(0.02, frame: 0.02);

        string[] steps =
        [
            "Created", "routine",
            "Deliveries", "Started", "PhysicsStep", "Frame", "routine goes on", "LateFrame", "picture",
            "Deliveries", "Ended",
        ];
        Assert.Equal(steps, _lines);

        IEnumerator<Wait> Wait2()
        {
            _lines.Add("routine");
            yield return Wait.Seconds(0);
            _lines.Add("routine goes on");
            yield return Wait.Drawn();
            _lines.Add("picture");
        }
    }

    [Fact]
    public void Component_added_during_a_frame_starts_in_the_next_one_and_a_disabled_one_is_skipped()
    {
        using var game = GameHost.Start();
        var second = new Node("Second") { CreateRecorder("second ") };
        Scenes.Root.Add(new Node("First")
        {
            CreateRecorder("first ", step =>
            {
                if (step != "Frame") return;
                second.IsOn = false;
                if (_lines.Count(line => line == "first Frame") == 1)
                    Scenes.Root.Add(new Node("Third") { CreateRecorder("third ") });
            }),
        });
        Scenes.Root.Add(second);
        game.Advance(0.01, frame: 0.01);
        Assert.DoesNotContain("second Frame", _lines);
        Assert.DoesNotContain("third Frame", _lines);
        game.Advance(0.01, frame: 0.01);
        Assert.Contains("third Frame", _lines);
    }

    [Fact]
    [ExpectsErrors("broken wheel", "broken routine")]
    public void Exception_in_one_component_does_not_stop_the_others()
    {
        using var game = GameHost.Start();
        var errors = new List<string>();
        Log.LineWritten += (text, _, kind) => { if (kind == LogKind.Exception) errors.Add(text); };
        var faulty = CreateRecorder(on: step => { if (step == "Frame") throw new InvalidOperationException("broken wheel"); });
        var routine = default(Routine);
        Scenes.Root.Add(new Node("Faulty") { faulty });
        Scenes.Root.Add(new Node("Sound") { CreateRecorder("sound ") });
        routine = faulty.Begin(Break());
        game.Advance(0.02, frame: 0.01);

        Assert.Equal(2, _lines.Count(line => line == "sound Frame"));
        Assert.True(routine.IsFinished);
        Assert.Equal(3, errors.Count);
        Assert.Contains("broken wheel", errors[0]);
        Assert.Contains("Faulty", errors[0]);

        static IEnumerator<Wait> Break()
        {
            yield return Wait.Seconds(0);
            throw new InvalidOperationException("broken routine");
        }
    }

    [Theory]
    [InlineData(1 / 30.0)]
    [InlineData(1 / 60.0)]
    [InlineData(1 / 144.0)]
    public void Key_press_is_seen_in_exactly_one_frame_and_one_physics_step(double frame)
    {
        using var game = GameHost.Start();
        var (frames, steps) = (0, 0);
        var reader = new Reader
        {
            OnFrame = () => frames += Controls.WentDown(Key.Space) ? 1 : 0,
            OnStep = () => steps += Controls.WentDown(Key.Space) ? 1 : 0,
        };
        Scenes.Root.Add(new Node("Reader") { reader });
        game.Advance(0.1, frame);
        game.Press(Key.Space);
        game.Advance(0.1, frame);
        game.Release(Key.Space);
        game.Press(Key.Space); // released and pressed again within one frame
        game.Advance(0.1, frame);
        Assert.Equal((2, 2), (frames, steps));

        Clock.Scale = 0;
        game.Release(Key.Space);
        game.Press(Key.Space);
        game.Advance(0.1, frame);
        Clock.Scale = 1;
        game.Advance(0.1, frame);
        Assert.Equal((3, 2), (frames, steps));
    }

    private sealed class Reader : Component
    {
        public required Action OnFrame { get; init; }
        public required Action OnStep { get; init; }
        public override void Frame() => OnFrame();
        public override void PhysicsStep() => OnStep();
    }
}
