namespace Fenwaith.Content;

public static partial class VehicleTemplates
{
    /// <summary>Seconds that a robot takes to adapt to the height of the ground.</summary>
    private const float RobotSuspensionSeconds = 0.1f;

    // Hit boxes of robots, in metres at scale 1. There are only a few, and they fit tightly. The first one has thin armour at the back; the
    // one in front of the engine leaves only the engine's jets uncovered.
    private static readonly (Vector3 Centre, Vector3 Size)[] _walkerBoxes =
    [
        (new(0, 3.28f, 0.1f), new(1.95f, 1.35f, 2.5f)), // torso
        (new(0, 3.15f, 0.24f), new(3.15f, 1.1f, 1.4f)), // arms
        (new(0, 1.85f, -0.36f), new(2.1f, 1.55f, 1.84f)), // hips
        (new(0.86f, 1.1f, -0.2f), new(0.56f, 1.3f, 1)), // legs
        (new(-0.86f, 1.1f, -0.2f), new(0.56f, 1.3f, 1)),
    ];
    private static readonly (Vector3 Centre, Vector3 Size)[] _riderBoxes =
    [
        (new(0, 2.85f, 0.04f), new(1.7f, 1.8f, 1.55f)), // torso
        (new(0, 2.65f, 0.16f), new(2.9f, 1.1f, 1.4f)), // arms
        (new(0, 1.34f, -0.5f), new(1.3f, 1.4f, 3.66f)), // frame
        (new(1.22f, 1.2f, 0.42f), new(0.5f, 1.7f, 1.8f)), // front wheels
        (new(-1.22f, 1.2f, 0.42f), new(0.5f, 1.7f, 1.8f)),
    ];
    private static readonly (Vector3 Centre, Vector3 Size)[] _rollerBoxes =
    [
        (new(0, 1.8f, -0.21f), new(2.7f, 2.5f, 2.94f)), // ball and fork
        (new(0, 3.5f, 0.1f), new(2.4f, 0.7f, 1.75f)), // turret
    ];
    private static readonly (Vector3 Centre, Vector3 Size) _fuselageBox = (new(0, 0.88f, -0.26f), new(1.7f, 1.2f, 4.44f));

    private static void Walking(Node vehicle, Tank model, VehicleDesign design)
    {
        var controller = new WalkingVehicleController();
        var shape = Robot(vehicle, controller, model, design, clearance: 0.9f, _walkerBoxes);
        var legs = new Legs(controller.lod0_tank!, design.Scale);
        var drive = new WalkParameters
        {
            animator = legs.Animator,
            FootSlideCompensation = legs.AnimationSpeedPerKmh,
            VehicleAutoRotationSpeed = 60,
        };
        Drive(vehicle, drive, model, design, shape, side: 0.9f, front: 0.7f, rear: -0.7f);
        vehicle.Add(legs.Animator);
        controller.StepAudio = new()
        {
            Sound = Library.Find<Sound>("SOUNDS/Step"),
            Reach = 90,
            Pitch = float.Lerp(1.3f, 0.8f, design.TierShare),
            Volume = float.Lerp(0.35f, 0.7f, design.TierShare),
        };
        vehicle.Add(new Node("Steps") { controller.StepAudio });
        StepController[] soles = [Sole("Foot1"), Sole("Foot2")];
        legs.Stepped = leg => soles[leg].Step();

        StepController Sole(string foot)
        {
            var ankle = shape.Joints.First(joint => joint.Name == foot).Pivot;
            var dust = Effects.StepDust(design.Scale);
            var sole = new StepController
            {
                Owner = controller,
                FootPrintType = design.FootprintKind,
                IsReverseFoot = design.HasReverseFeet,
                FootPrintSize = new Vector2(0.66f, 1.36f) * design.Scale,
                FootPrintEffect = dust,
            };
            var ahead = (design.HasReverseFeet ? -0.16f : 0.16f) * design.Scale;
            controller.lod0_tank!.Find(foot)!.Add(
                new Node("Sole", at: new(0, -ankle.Y, ahead)) { sole, dust });
            return sole;
        }
    }

    private static void Riding(Node vehicle, Tank model, VehicleDesign design)
    {
        var controller = new RidingVehicleController();
        var shape = Robot(vehicle, controller, model, design, clearance: 0.7f, _riderBoxes);
        var wheels = shape.FindJoints("Wheel");
        var side = wheels.Length / 2;
        var drive = new DriveParameters { DusttrailEffect = Dust(controller, new(0, 0.3f, shape.Bounds.Low.Z)) };
        drive.axles = [.. Enumerable.Range(0, side).Select(i => new CarAxle
        {
            rightWheelJoint = Part(i),
            leftWheelJoint = Part(side + i),
            WhellRadius = wheels[i].Pivot.Y,
            SuspensionDistance = 0.22f * design.Scale,
            IsRotateY = i > 0, // the small wheels are on swivels
        })];
        Drive(vehicle, drive, model, design, shape, side: 1, front: 0.9f, rear: -1.7f);
        AddTrackMarks(vehicle, controller, wheels[0].Pivot, 0.4f * design.Scale);
        AddTrackMarks(vehicle, controller, wheels[side].Pivot, 0.4f * design.Scale);

        Node Part(int wheel) => controller.lod0_tank!.Find(wheels[wheel].Name)!;
    }

    private static void Rolling(Node vehicle, Tank model, VehicleDesign design)
    {
        var controller = new RidingVehicleController();
        var shape = Robot(vehicle, controller, model, design, clearance: 0.7f, _rollerBoxes);
        var ball = shape.Joints.First(static joint => joint.Name == "Ball1");
        var drive = new RolloParameters
        {
            DusttrailEffect = Dust(controller, new(0, 0.3f, shape.Bounds.Low.Z)),
            axles = [new() { leftWheelJoint = controller.lod0_tank!.Find(ball.Name), WhellRadius = ball.Pivot.Y }],
        };
        Drive(vehicle, drive, model, design, shape, side: 0.7f, front: 0.7f, rear: -0.7f);
        AddTrackMarks(vehicle, controller, ball.Pivot, 0.8f * design.Scale);
    }

    private static void Flying(Node vehicle, Tank model, VehicleDesign design)
    {
        var controller = new FlyingVehicleParameters();
        var ducts = GetRotorBox(VehicleShape.Of(design), design.Scale);
        var shape = Robot(vehicle, controller, model, design, clearance: 0, [_fuselageBox, ducts], fins: 0.5f);
        var drive = new FlightParameters { VehicleAutoRotationSpeed = 60, strafeSpeedAngle = 40 };
        drive.DusttrailEffect = Dust(controller, new(0, 0.2f - drive.HeightFromGround, 0));
        Drive(vehicle, drive, shape, design);
        var rotors = shape.FindJoints("Rotor");
        vehicle.Add(new Rotors { Blades = [.. rotors.Select(joint => controller.lod0_tank!.Find(joint.Name)!)] });
        drive.RightEngineEffect = Jets(1);
        drive.LeftEngineEffect = Jets(-1);

        IReadOnlyList<Emitter> Jets(int side) => [.. rotors.Where(joint => joint.Pivot.X * side > 0).Select(Jet)];

        Emitter Jet(JointPlan rotor)
        {
            var jet = Effects.Jet(design.Scale);
            var below = rotor.Pivot - new Vector3(0, 0.3f * design.Scale, 0);
            controller.lod0_tank!.Add(new Node("Jet", at: below, turn: new(90, 0, 0)) { jet });
            return jet;
        }
    }

    /// <summary>Returns the flat box around the rotors, in metres at scale 1.</summary>
    private static (Vector3 Centre, Vector3 Size) GetRotorBox(VehicleShape shape, float scale)
    {
        const float thick = 0.4f;
        Vector3[] hubs = [.. shape.FindJoints("Rotor").Select(joint => joint.Pivot / scale)];
        var side = shape.Bounds.High.X / scale;
        var radius = side - hubs.Max(static hub => hub.X);
        var (front, rear) = (hubs.Max(static hub => hub.Z), hubs.Min(static hub => hub.Z));
        return (new(0, hubs[0].Y, (front + rear) / 2), new(2 * side, thick, front - rear + 2 * radius));
    }

    /// <summary>Adds a robot's body, model and colliders.</summary>
    /// <param name="clearance">Metres at scale 1 that stay free below the hull, so that the robot steps over low obstacles.</param>
    /// <param name="parts">The robot's hit boxes, beginning with the one that has thin armour at the back.</param>
    /// <param name="fins">Metres at scale 1 by which thin parts stick out at the top. Shots pass through them, and they sink into the
    /// ground when a wreck lies on its back.</param>
    private static VehicleShape Robot(
        Node vehicle, RobotVehicleController controller, Tank model, VehicleDesign design,
        float clearance, (Vector3 Centre, Vector3 Size)[] parts, float fins = 0)
    {
        var (shape, scale) = (VehicleShape.Of(design), design.Scale);
        vehicle.Add(new Body { Mass = UsualMass * scale * scale, IsKinematic = true });
        Equip(vehicle, controller, model, design, shape);
        controller.graphicQualityObject = [vehicle.Find(controller.ExhaustEmitorsSceneNodeName)!];
        SetUpWreck(controller, design, new(0, shape.Bounds.High.Y * 0.7f, 0));
        var low = shape.Bounds.Low with { Y = Math.Max(shape.Bounds.Low.Y, clearance * scale) };
        var high = shape.Bounds.High - new Vector3(0, fins * scale, 0);
        var (centre, size) = ((low + high) / 2, high - low);
        var hull = Hull(controller, parts[0].Centre * scale, parts[0].Size * scale, shape);
        foreach (var part in parts.AsSpan(1))
            hull.Add(CreateCollider("Part", "Vehicle", part.Centre * scale - hull.LocalPosition, part.Size * scale));
        vehicle.Add(hull);
        if (design.Kind != VehicleKind.Flying) // aim assist targets the torso, because below it is only air or the engine
            controller.TargetLockPoint!.LocalPosition = new(0, parts[0].Centre.Y * scale, 0);
        vehicle.Add(CreateCollider(controller.TankClashColliderName, "TankClashCollider", centre, size));
        vehicle.Add(CreateCollider(controller.TankCulledColliderName, "Vehicle", centre, size));
        return shape;
    }

    /// <summary>
    /// Adds the drive of a robot on the ground, with nodes at the corners of its base. Their positions are in metres at scale 1.
    /// </summary>
    private static void Drive(
        Node vehicle, TrackStrafeController drive, Tank model, VehicleDesign design, VehicleShape shape,
        float side, float front, float rear)
    {
        drive.verticalCompensationTime = RobotSuspensionSeconds;
        drive.strafeSpeedAngle = 120;
        drive.strafeSpeed = model.StartSettings.MaxSpeed;
        drive.robotBase = new(
            Mark("FirstLeft", -side, front), Mark("FirstRight", side, front),
            Mark("LastLeft", -side, rear), Mark("LastRight", side, rear));
        Drive(vehicle, drive, shape, design);

        Node Mark(string name, float x, float z)
        {
            var mark = new Node(name, at: new Vector3(x, 0, z) * design.Scale);
            vehicle.Add(mark);
            return mark;
        }
    }

    /// <summary>Creates dust that is thrown backwards. The drive switches it on and off.</summary>
    private static IReadOnlyList<Emitter> Dust(RobotVehicleController robot, Vector3 place)
    {
        var dust = Effects.DustTrail();
        dust.IsEmitting = false;
        // the dust is hidden together with the model
        robot.lod0_tank!.Parent!.Add(new Node("Dust", at: place, turn: new(-20, 180, 0)) { dust });
        return [dust];
    }

    /// <summary>Adds the drive of a robot, and the volume with which it detects nearby objects.</summary>
    private static void Drive(Node vehicle, RobotParameters drive, VehicleShape shape, VehicleDesign design)
    {
        const float near = 0.6f;
        drive.COM = new Node("COM", at: new Vector3(0, design.Scale, 0));
        vehicle.Add(drive.COM);
        vehicle.Add(drive);
        var (low, high) = shape.Bounds;
        var detection = CreateCollider("DetectionCollider", "Ignore Raycast", (low + high) / 2,
            high - low + new Vector3(2 * near));
        detection.Get<Collider>()!.IsVolume = true;
        detection.Add(new DetectionManager());
        vehicle.Add(detection);
    }

    /// <summary>Turns the rotors of a flying vehicle. Neighbouring rotors turn in opposite directions.</summary>
    private sealed class Rotors : Component
    {
        private const float DegreesPerSecond = 1300;

        private float _angle;

        public required ImmutableArray<Node> Blades { get; init; }

        public override void Frame()
        {
            _angle = (_angle + DegreesPerSecond * Clock.Delta) % 360;
            for (var i = 0; i < Blades.Length; i++) Blades[i].LocalAngles = new(0, i % 2 == 0 ? _angle : -_angle, 0);
        }
    }
}
