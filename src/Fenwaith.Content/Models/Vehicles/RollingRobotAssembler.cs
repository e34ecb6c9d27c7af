namespace Fenwaith.Content;

/// <summary>Builds robots on a ball for battles.</summary>
internal sealed class RollingRobotAssembler(Tank tank) : RobotAssembler<RidingVehicleController>(tank, new())
{
    /// <summary>The ball and the fork, with everything in front of the engine's jets.</summary>
    private static readonly HitBox _ballBox = new(Centre: new(0, 1.8f, -0.21f), Size: new(2.7f, 2.5f, 2.94f));
    private static readonly HitBox _turretBox = new(Centre: new(0, 3.5f, 0.1f), Size: new(2.4f, 0.7f, 1.75f));

    protected override RobotBody SolidParts { get; } = new(_ballBox, _turretBox) { Clearance = 0.7f };

    protected override void AddMovingParts()
    {
        var ball = Shape.FindJoints(JointKind.Ball)[0];
        var drive = new RolloParameters
        {
            Engines = { Dust = [AddWheelDust()] },
            Axles = [new() { LeftWheel = FindPart(ball), WheelRadius = ball.Pivot.Y }],
        };
        AddGroundDrive(drive, halfWidth: 0.7f, frontZ: 0.7f, rearZ: -0.7f);
        AddTrackMarks(ball.Pivot, width: 0.8f * Scale);
    }
}
