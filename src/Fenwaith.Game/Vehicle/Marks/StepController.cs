namespace Fenwaith.Game;

/// <summary>The sole of a walking robot's foot: where it comes down it sounds, raises dust and leaves a print.</summary>
public sealed class StepController : Component
{
    private const float MinTimeBetweenSteps = 0.3f, Reach = 0.4f;

    public required WalkingVehicleController Owner { get; init; }

    /// <summary>Across the foot and along it, in metres.</summary>
    public required Vector2 FootPrintSize { get; init; }
    public Emitter? FootPrintEffect { get; init; }

    private double _lastStepTime = double.NegativeInfinity;

    public void Step()
    {
        if (Clock.Now < _lastStepTime + MinTimeBetweenSteps) return;
        _lastStepTime = Clock.Now;
        Owner.Step();
        if (Owner.IsDestroyed || Owner.IsCulled || !GroundMarks.CanLie(Node.Position, Reach)) return;
        FootPrintManager.Instance?.AddFootprint(Node.Position, Owner.Node.Forward, Owner.Node.Right, FootPrintSize);
        FootPrintEffect?.Play();
    }
}
