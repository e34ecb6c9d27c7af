namespace Fenwaith.Content;

/// <summary>Builds robots on trikes for battles.</summary>
internal sealed class RidingRobotAssembler(Tank tank) : RobotAssembler<RidingVehicleController>(tank, new())
{
    private static readonly HitBox _rightFrontWheel = new(Centre: new(1.22f, 1.2f, 0.42f), Size: new(0.5f, 1.7f, 1.8f));

    private static readonly HitBox _torso = new(Centre: new(0, 2.85f, 0.04f), Size: new(1.7f, 1.8f, 1.55f));
    private static readonly HitBox _arms = new(Centre: new(0, 2.65f, 0.16f), Size: new(2.9f, 1.1f, 1.4f));

    /// <summary>The frame of the trike, with everything in front of the engine's jets.</summary>
    private static readonly HitBox _frame = new(Centre: new(0, 1.34f, -0.5f), Size: new(1.3f, 1.4f, 3.66f));

    protected override RobotBody SolidParts { get; } =
        new(_torso, _arms, _frame, _rightFrontWheel, _rightFrontWheel.Mirror()) { Clearance = 0.7f };

    protected override void AddMovingParts()
    {
        var axles = Shape.FindPairs(JointKind.Wheel);
        var drive = new DriveParameters { Engines = { Dust = [AddWheelDust()] } };
        drive.Axles = [.. axles.Select((wheels, i) => new CarAxle
        {
            RightWheel = FindPart(wheels.Right),
            LeftWheel = FindPart(wheels.Left),
            WheelRadius = wheels.Right.Pivot.Y,
            SuspensionTravel = 0.22f * Scale,
            IsSteered = i > 0, // the small wheels are on swivels
        })];
        AddGroundDrive(drive, halfWidth: 1, frontZ: 0.9f, rearZ: -1.7f);
        AddTrackMarks(axles[0].Right.Pivot, width: 0.4f * Scale);
        AddTrackMarks(axles[0].Left.Pivot, width: 0.4f * Scale);
    }
}
