namespace Fenwaith.Engine;

public sealed partial class GameHost
{
    private const int MostStepsInFrame = 5;
    private double _stepBank;

    /// <summary>One frame from its input to its clean-up. This order is what all game code relies on.</summary>
    /// <param name="seconds">Of game time; none: as many as have passed.</param>
    /// <returns>Whether the scene changed; the next frame then counts as a sixtieth of a second.</returns>
    internal bool Frame(double? seconds = null)
    {
        _platform?.Read(this);
        Controls.BeginFrame();
        Clock.BeginFrame(seconds); // only after the wait for the display: a frame then lasts as long as its picture is seen
        Sounds.Advance(); // before anything begins: after a long frame a short sound would be over at once
        Http.Deliver();
        Outside.Deliver();
        App.Deliver();
        Widgets.Handle();
        RunSteps();
        Passes.Start();
        Passes.Frame();
        Routines.GoOn(afterDrawing: false);
        Drawing.Advance();
        Passes.LateFrame();
        CameraPaths.Place();
        Widgets.Arrange();
        Show();
        Routines.GoOn(afterDrawing: true);
        Endings.CleanUp();
        Storage.EndFrame();
        return Scenes.Change();
    }

    private void RunSteps()
    {
        _stepBank += Clock.Delta;
        for (var done = 0; _stepBank >= Clock.StepLength - 1e-7; done++)
        {
            if (done == 0) Simulation.Now.BeginSteps();
            _stepBank -= Clock.StepLength;
            if (done >= MostStepsInFrame) continue; // a frame that long has lost its time anyway
            Clock.BeginStep();
            Passes.Start();
            Passes.PhysicsStep();
            Simulation.Now.Step();
            Simulation.Now.Report();
            Controls.EndStep();
            Clock.EndStep();
        }
        Simulation.Now.ShowBetweenSteps((float)Math.Clamp(_stepBank / Clock.StepLength, 0, 1));
    }

    private void Show()
    {
        if (_platform == null) return;
        _stage.Clear();
        Drawing.Fill(_stage);
        Widgets.Fill(_stage);
        Sounds.Fill(_stage);
        _platform.Show(_stage);
    }

    internal byte[] Photo() => _platform?.Photo() ?? [];
    internal IPlatform? Platform => _platform;
    internal static GameHost? Running => _running;
}
