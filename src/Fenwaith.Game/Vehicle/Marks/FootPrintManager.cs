namespace Fenwaith.Game;

public enum FootPrintEnum { ThreeFingers, FourFingers, ZeroFingers }

/// <summary>Draws the footprints of all walking robots.</summary>
public sealed class FootPrintManager : Component, IRegistered
{
    /// <summary>The manager of the current scene, or null if the scene has no footprints.</summary>
    public static FootPrintManager? Instance => Registry<FootPrintManager>.NewestComponent;

    /// <summary>The footprints on the ground for each foot shape, in the order of <see cref="FootPrintEnum"/>.</summary>
    public required ImmutableArray<GroundMarks> Footprints { get; init; }

    public void AddFootprint(Vector3 position, Vector3 forward, Vector3 right, Vector2 footprintSize, FootPrintEnum type)
    {
        var (halfLength, halfWidth) = (forward * (footprintSize.Y / 2), right * (footprintSize.X / 2));
        var frontEdge = MarkEdge.FromCentre(position + halfLength, halfWidth);
        var backEdge = MarkEdge.FromCentre(position - halfLength, halfWidth);
        Footprints[(int)type].AddMark(frontEdge, backEdge);
    }
}

/// <summary>The sole of a walking robot's foot. Each step makes a sound, raises dust and leaves a footprint.</summary>
public sealed class StepController : Component
{
    private const float MaxGroundDistance = 0.4f;

    public required WalkingVehicleController Owner { get; init; }
    public required FootPrintEnum FootPrintType { get; init; }
    public bool IsReverseFoot { get; init; } // whether the toes point backwards
    public required Vector2 FootPrintSize { get; init; } // width and length of the footprint, in metres
    public Emitter? FootPrintEffect { get; init; }

    public void Step()
    {
        Owner.PlayStepSound();
        if (Owner.IsDestroyed || Owner.IsCulled || !GroundMarks.CanLeaveMark(Node.Position, MaxGroundDistance)) return;
        var forward = IsReverseFoot ? -Node.Forward : Node.Forward;
        if (!Owner.HasLowQuality)
            FootPrintManager.Instance?.AddFootprint(Node.Position, forward, Node.Right, FootPrintSize, FootPrintType);
        FootPrintEffect?.Play();
    }
}
