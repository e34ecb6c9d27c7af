namespace Fenwaith.Content;

/// <summary>The moving parts of vehicles. The nodes of a vehicle are named after them.</summary>
public enum JointKind
{
    Body, Turret, Gun,

    /// <summary>The links of a track, in one of the positions that its animation shows.</summary>
    Track,
    Wheel,

    /// <summary>A steered wheel in front of the tracks.</summary>
    Front,
    Ball, Thigh, Shin, Foot, Rotor,
}

/// <summary>A moving part, which turns about its pivot and follows its parent. Pivots are in the vehicle's space.</summary>
/// <param name="Number">Number among all parts of the same kind, beginning with 1 on the right side. 0 for body, turret and gun.</param>
/// <param name="ParentIndex">Index of the joint that this one follows, or -1 for the body.</param>
public readonly record struct JointPlan(JointKind Kind, int Number, int ParentIndex, Vector3 Pivot)
{
    public string Name => Number == 0 ? $"{Kind}" : $"{Kind}{Number}";

    /// <summary>Whether the part is hidden until an animation shows it.</summary>
    public bool IsHidden { get; init; }
}
