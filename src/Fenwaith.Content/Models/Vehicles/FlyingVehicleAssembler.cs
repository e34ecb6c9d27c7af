namespace Fenwaith.Content;

/// <summary>Builds flying vehicles for battles.</summary>
internal sealed class FlyingVehicleAssembler(Tank tank) : RobotAssembler<FlyingVehicleParameters>(tank, new())
{
    private static readonly HitBox _fuselage = new(Centre: new(0, 0.88f, -0.26f), Size: new(1.7f, 1.2f, 4.44f));

    protected override RobotBody SolidParts => new(_fuselage, GetRotorBox(Shape.FindJoints(JointKind.Rotor))) { FinHeight = 0.5f };

    protected override void AddMovingParts()
    {
        var rotors = Shape.FindJoints(JointKind.Rotor);
        var drive = new FlightParameters { FullThrottleTurnSpeed = 60, Banking = { DegreesPerSecond = 40 } };
        drive.Engines.Dust = [AddDust(new(0, 0.2f - drive.HeightFromGround, 0))];
        AddDrive(drive);
        Vehicle.Add(new RotorSpinner { Blades = [.. rotors.Select(FindPart)] });
        drive.Engines.Right = [.. rotors.Where(static rotor => rotor.Pivot.X > 0).Select(AddJet)];
        drive.Engines.Left = [.. rotors.Where(static rotor => rotor.Pivot.X < 0).Select(AddJet)];
    }

    private Emitter AddJet(JointPlan rotor)
    {
        var jet = VehicleEffects.CreateJet(Scale);
        Model.Add(new Node("Jet", position: rotor.Pivot - new Vector3(0, 0.3f * Scale, 0), rotation: new(90, 0, 0)) { jet });
        return jet;
    }

    private HitBox GetRotorBox(JointPlan[] rotors)
    {
        const float thickness = 0.4f;
        Vector3[] hubs = [.. rotors.Select(rotor => rotor.Pivot / Scale)];
        var halfWidth = Shape.Bounds.Max.X / Scale;
        var radius = halfWidth - hubs.Max(static hub => hub.X);
        var (frontZ, rearZ) = (hubs.Max(static hub => hub.Z), hubs.Min(static hub => hub.Z));
        return new(Centre: new(0, hubs[0].Y, (frontZ + rearZ) / 2), Size: new(2 * halfWidth, thickness, frontZ - rearZ + 2 * radius));
    }
}

/// <summary>Turns the rotors of a flying vehicle. Neighbouring rotors turn in opposite directions.</summary>
internal sealed class RotorSpinner : Component
{
    private const float DegreesPerSecond = 1300;

    private float _angle;

    public required ImmutableArray<Node> Blades { get; init; }

    public override void OnFrame()
    {
        _angle = (_angle + DegreesPerSecond * Clock.Delta) % 360;
        for (var i = 0; i < Blades.Length; i++) Blades[i].LocalAngles = new(0, i % 2 == 0 ? _angle : -_angle, 0);
    }
}
