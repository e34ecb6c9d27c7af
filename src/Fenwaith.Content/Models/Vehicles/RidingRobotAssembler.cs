namespace Fenwaith.Content;

/// <summary>Builds robots on trikes for battles.</summary>
internal sealed class RidingRobotAssembler(Tank tank) : RobotAssembler(tank, new RidingVehicleController())
{
    private static readonly HitBox _rightFrontWheel = new(new(1.22f, 1.2f, 0.42f), new(0.5f, 1.7f, 1.8f));

    private static readonly HitBox[] _hitBoxes =
    [
        new(new(0, 2.85f, 0.04f), new(1.7f, 1.8f, 1.55f)), // torso
        new(new(0, 2.65f, 0.16f), new(2.9f, 1.1f, 1.4f)), // arms
        new(new(0, 1.34f, -0.5f), new(1.3f, 1.4f, 3.66f)), // frame, with everything in front of the engine's jets
        _rightFrontWheel,
        _rightFrontWheel.Mirror(),
    ];

    protected override void AddParts()
    {
        AddBody(_hitBoxes, clearance: 0.7f);
        var wheels = Shape.FindJoints(JointKind.Wheel);
        var wheelsPerSide = wheels.Length / 2;
        var drive = new DriveParameters { Engines = { Dust = CreateWheelDust() } };
        drive.axles = [.. Enumerable.Range(0, wheelsPerSide).Select(i => new CarAxle
        {
            RightWheel = FindPart(wheels[i]),
            LeftWheel = FindPart(wheels[wheelsPerSide + i]),
            WheelRadius = wheels[i].Pivot.Y,
            SuspensionTravel = 0.22f * Scale,
            IsSteered = i > 0, // the small wheels are on swivels
        })];
        AddGroundDrive(drive, halfWidth: 1, frontZ: 0.9f, rearZ: -1.7f);
        AddTrackMarks(wheels[0].Pivot, width: 0.4f * Scale);
        AddTrackMarks(wheels[wheelsPerSide].Pivot, width: 0.4f * Scale);
    }
}
