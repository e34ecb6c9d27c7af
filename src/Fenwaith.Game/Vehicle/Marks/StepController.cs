namespace Fenwaith.Game;

/// <summary>The sole of a walking robot's foot. Each step makes a sound, raises dust and leaves a footprint.</summary>
public sealed class StepController : Component
{
    private const float MaxGroundDistance = 0.4f;

    public required WalkingVehicleController Owner { get; init; }

    public required FootPrintEnum FootPrintType { get; init; }

    /// <summary>Whether the toes point backwards.</summary>
    public bool IsReverseFoot { get; init; }

    /// <summary>Width and length of the footprint, in metres.</summary>
    public required Vector2 FootPrintSize { get; init; }
    public Emitter? FootPrintEffect { get; init; }

    public void Step()
    {
        Owner.PlayStepSound();
        if (Owner.IsDestroyed || Owner.IsCulled || !GroundMarks.CanLeaveMark(Node.Position, MaxGroundDistance)) return;
        var forward = IsReverseFoot ? -Node.Forward : Node.Forward;
        FootPrintManager.Instance?.AddFootprint(Node.Position, forward, Node.Right, FootPrintSize, FootPrintType);
        FootPrintEffect?.Play();
    }
}
