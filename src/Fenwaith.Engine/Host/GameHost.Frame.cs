namespace Fenwaith.Engine;

public sealed partial class GameHost
{
    private const int MaxStepsPerFrame = 5;
    private double _stepAccumulator;

    /// <summary>Runs one frame, from input to clean-up. All game code depends on the order of these calls.</summary>
    /// <param name="seconds">Game time that passes in the frame, or null to use the real time.</param>
    /// <returns>Whether a scene was opened. The next frame then counts as a sixtieth of a second, however long loading took.</returns>
    internal bool RunFrame(double? seconds = null)
    {
        _platform?.ReadInput(this);
        Widgets.Current.Keys.DropLostFocus();
        Controls.Input.BeginFrame(Widgets.Current.Search.FindModalLayer(), Widgets.Current.Keys.FindFocusedEntry());
        Clock.BeginFrame(seconds); // after ReadInput, which may wait for the display: that wait is part of the frame time
        Sounds.Advance(); // before any new sounds start: after a long frame, they would skip their beginning
        Http.DeliverResponses();
        ExternalServices.RunCallbacks();
        App.RaiseFrameStarting();
        Widgets.Current.HandleInput();
        RunSteps();
        UpdatePasses.StartComponents();
        UpdatePasses.RunFrame();
        Routines.ContinueRoutines(isAfterDrawing: false);
        Drawables.Advance();
        UpdatePasses.RunLateFrame();
        CameraPaths.PlaceCameras();
        Widgets.Current.Arrange();
        Draw();
        Routines.ContinueRoutines(isAfterDrawing: true);
        DestructionQueue.CleanUp();
        Storage.EndFrame();
        return Scenes.OpenRequestedScenes();
    }

    private void RunSteps()
    {
        _stepAccumulator += Clock.Delta;
        for (var stepCount = 0; _stepAccumulator >= Clock.StepLength - 1e-7; stepCount++)
        {
            if (stepCount == 0) Simulation.Current.BeginSteps();
            _stepAccumulator -= Clock.StepLength;
            if (stepCount >= MaxStepsPerFrame) continue; // the computer is too slow to keep up, so skip the remaining steps
            Clock.BeginStep();
            UpdatePasses.StartComponents();
            UpdatePasses.RunPhysicsStep();
            Simulation.Current.Step();
            Simulation.Current.RunCallbacks();
            Controls.Input.EndStep();
            Clock.EndStep();
        }
        Simulation.Current.InterpolateBodies((float)Math.Clamp(_stepAccumulator / Clock.StepLength, 0, 1));
    }

    private void Draw()
    {
        if (_platform == null) return;
        _stage.Clear();
        Drawables.AddToStage(_stage);
        Widgets.Current.AddToStage(_stage);
        Sounds.AddToStage(_stage);
        _platform.Draw(_stage);
    }

    internal byte[] TakeScreenshot() => _platform?.TakeScreenshot() ?? [];
    internal IPlatform? Platform => _platform;
    internal static GameHost? Current => _current;
}
