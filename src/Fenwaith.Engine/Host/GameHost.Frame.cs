namespace Fenwaith.Engine;

public sealed partial class GameHost
{
    private const int MostStepsInFrame = 5;
    private double _stepBank;

    /// <summary>Runs one frame, from input to clean-up. All game code relies on this order.</summary>
    /// <param name="seconds">Game time that passes in the frame, or null for the time that has really passed.</param>
    /// <returns>Whether a scene was opened. The next frame then counts as a sixtieth of a second, however long loading took.</returns>
    internal bool Frame(double? seconds = null)
    {
        _platform?.Read(this);
        Controls.BeginFrame();
        Clock.BeginFrame(seconds); // after waiting for the display, so that a frame lasts as long as it is visible
        Sounds.Advance(); // before new sounds start: after a long frame, a short one would be over at once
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
            if (done >= MostStepsInFrame) continue; // a frame that takes this long skips the rest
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
