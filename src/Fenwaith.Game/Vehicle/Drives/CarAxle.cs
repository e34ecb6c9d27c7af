namespace Fenwaith.Game;

/// <summary>An axle with two wheels, as described by a vehicle's template.</summary>
public sealed class CarAxle
{
    public Node? leftWheelJoint { get; init; }
    public Node? rightWheelJoint { get; init; }

    /// <summary>Bone of the model that moves up and down with the left wheel.</summary>
    public Node? leftBone { get; init; }

    /// <summary>Bone of the model that moves up and down with the right wheel.</summary>
    public Node? rightBone { get; init; }

    /// <summary>Whether the motor drives the wheels.</summary>
    public bool IsMotor { get; init; }

    /// <summary>Whether the wheels visibly turn.</summary>
    public bool IsRotateX { get; init; } = true;

    /// <summary>Whether the wheels steer.</summary>
    public bool IsRotateY { get; init; }

    /// <summary>Whether the wheels steer in the opposite direction to the front ones.</summary>
    public bool IsReverseRotateY { get; init; }

    /// <summary>Whether these are return rollers, which support the track from above and never touch the ground.</summary>
    public bool IsUpper { get; init; }

    /// <summary>Suspension travel in metres. Only for drives without physics wheels.</summary>
    public float SuspensionDistance { get; init; }
    /// <summary>Radius of the wheels in metres. Only for drives without physics wheels.</summary>
    public float WhellRadius { get; init; }
}
