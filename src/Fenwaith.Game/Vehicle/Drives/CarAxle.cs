namespace Fenwaith.Game;

/// <summary>An axle with two wheels, as described by a vehicle's template.</summary>
public sealed partial class CarAxle
{
    public Node? LeftWheel { get; init; }
    public Node? RightWheel { get; init; }

    // Bones of the model that move up and down with the wheels
    public Node? LeftBone { get; init; }
    public Node? RightBone { get; init; }
    public bool IsRolling { get; init; } = true; // whether the wheels visibly roll
    public bool IsDriven { get; init; }
    public bool IsSteered { get; init; }

    /// <summary>Whether the wheels steer in the opposite direction to the front ones.</summary>
    public bool IsSteeredOpposite { get; init; }

    /// <summary>Whether these are return rollers, which support the track from above and never touch the ground.</summary>
    public bool IsReturnRoller { get; init; }

    // In metres. Only for drives without physics wheels
    public float SuspensionTravel { get; init; }
    public float WheelRadius { get; init; }
}
