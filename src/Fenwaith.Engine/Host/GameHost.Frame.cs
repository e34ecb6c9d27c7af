namespace Fenwaith.Engine;

// What happens in a frame, and in which order.
public sealed partial class GameHost
{
    private const int MaxStepsPerFrame = 5;

    /// <summary>Tolerance in seconds, so that rounding errors don't delay a physics step to the next frame.</summary>
    private const double StepTolerance = 1e-7;

    private readonly Stage _stage = new(); // what is drawn in the current frame
    private double _stepAccumulator; // game time for which no physics step has run yet, in seconds

    /// <summary>Runs one frame, from input to clean-up. All game code depends on the order of these calls.</summary>
    /// <param name="seconds">Game time that passes in the frame, or null to use the real time.</param>
    /// <returns>Whether a scene was opened.</returns>
    internal bool RunFrame(double? seconds = null)
    {
        Platform?.FinishFrame(this); // shows the previous frame, and reads the input for this one
        Widgets.Current.Keys.DropLostFocus();
        Controls.Input.BeginFrame(Widgets.Current.Search.FindModalLayer(), Widgets.Current.Keys.FindEntryForKeys());
        Clock.BeginFrame(seconds); // after FinishFrame, whose wait for the display is part of the frame time
        Sounds.Advance(); // before any new sounds start: after a long frame, they would skip their beginning

        Http.DeliverResponses();
        ExternalServices.RunCallbacks();
        App.RaiseFrameStarting();

        // The game itself. Components run before the routines and animations, and once more after them.
        Widgets.Current.Pointer.Update();
        Widgets.Current.Fingers.Update();
        Widgets.Current.Keys.Update();
        RunSteps();
        UpdatePasses.StartComponents();
        UpdatePasses.RunFrame();
        Routines.ContinueRoutines(isAfterDrawing: false);
        Drawables.Advance();
        UpdatePasses.RunLateFrame();

        // Drawing. The cameras and the layout come last, because everything above may affect them.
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
        for (var stepCount = 0; _stepAccumulator >= Clock.StepLength - StepTolerance; stepCount++)
        {
            _stepAccumulator -= Clock.StepLength;
            if (stepCount == 0) Simulation.Current.BeginSteps();
            if (stepCount < MaxStepsPerFrame) RunStep(); // skip the others: the computer is too slow to keep up
        }
        Simulation.Current.InterpolateBodies((float)Math.Clamp(_stepAccumulator / Clock.StepLength, 0, 1));
    }

    private static void RunStep()
    {
        Clock.BeginStep();
        UpdatePasses.StartComponents();
        UpdatePasses.RunPhysicsStep();
        Simulation.Current.Step();
        Simulation.Current.RunCallbacks();
        Controls.Input.EndStep();
        Clock.EndStep();
    }

    private void Draw()
    {
        if (Platform == null) return;
        _stage.Clear();
        Drawables.AddToStage(_stage);
        Widgets.Current.AddToStage(_stage);
        Sounds.AddToStage(_stage);
        Platform.Draw(_stage);
    }
}
