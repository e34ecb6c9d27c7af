namespace Fenwaith.Content;

/// <summary>The boxes of a robot or flying vehicle that shots hit. Measures are in metres at scale 1.</summary>
/// <param name="MainBox">The main part, which has thin armour at the back.</param>
internal sealed record RobotBody(HitBox MainBox, params ImmutableArray<HitBox> OtherBoxes)
{
    /// <summary>Height that stays free below the robot, so that it steps over low obstacles.</summary>
    public float Clearance { get; init; }

    /// <summary>Height of thin parts at the top, such as tail fins, which have no collider.</summary>
    public float FinHeight { get; init; }
}
