namespace Fenwaith.Game;

/// <summary>An axle with two wheels, as described by a vehicle's template.</summary>
public sealed partial class CarAxle
{
    public Node? LeftWheel { get; init; }
    public Node? RightWheel { get; init; }

    /// <summary>Bone of the model that moves up and down with the left wheel.</summary>
    public Node? LeftBone { get; init; }

    /// <summary>Bone of the model that moves up and down with the right wheel.</summary>
    public Node? RightBone { get; init; }

    /// <summary>Whether the motor drives the wheels.</summary>
    public bool IsDriven { get; init; }

    /// <summary>Whether the wheels visibly roll.</summary>
    public bool IsRolling { get; init; } = true;

    public bool IsSteered { get; init; }

    /// <summary>Whether the wheels steer in the opposite direction to the front ones.</summary>
    public bool IsSteeredOpposite { get; init; }

    /// <summary>Whether these are return rollers, which support the track from above and never touch the ground.</summary>
    public bool IsReturnRoller { get; init; }

    /// <summary>Suspension travel in metres. Only for drives without physics wheels.</summary>
    public float SuspensionTravel { get; init; }

    /// <summary>Radius of the wheels in metres. Only for drives without physics wheels.</summary>
    public float WheelRadius { get; init; }
}
