namespace Fenwaith.Game;

/// <summary>A pair of wheels, as a vehicle's template describes it.</summary>
public sealed class CarAxle
{
    public Node? leftWheelJoint { get; init; }
    public Node? rightWheelJoint { get; init; }

    /// <summary>Parts that go up and down with the wheels.</summary>
    public Node? leftBone { get; init; }
    public Node? rightBone { get; init; }

    /// <summary>Driven.</summary>
    public bool IsMotor { get; init; }

    /// <summary>Rolls visibly.</summary>
    public bool IsRotateX { get; init; } = true;

    /// <summary>Steered, or steered against the front.</summary>
    public bool IsRotateY { get; init; }
    public bool IsReverseRotateY { get; init; }

    /// <summary>Carries the track from above and never touches the ground.</summary>
    public bool IsUpper { get; init; }

    /// <summary>Metres; for drives without wheels of the physics.</summary>
    public float SuspensionDistance { get; init; }
    public float WhellRadius { get; init; }
}
