namespace Fenwaith.Content;

public static partial class VehicleTemplates
{
    /// <summary>Seconds that a robot takes to adapt to the height of the ground.</summary>
    private const float RobotSuspensionSeconds = 0.1f;

    // Hit boxes of robots, in metres at scale 1. The first one has thin armour at the back. The one in front of the engine covers
    // everything except the engine's jets.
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

    private static void BuildWalkingRobot(Node vehicle, Tank tank, VehicleDesign design)
    {
        var controller = new WalkingVehicleController();
        var shape = AddRobotBody(vehicle, controller, tank, design, clearance: 0.9f, _walkerBoxes);
        var legs = new WalkAnimator(controller.IntactModel!, design.Scale);
        var drive = new WalkParameters
        {
            animator = legs.Animator,
            FootSlideCompensation = legs.AnimationSpeedPerKmh,
            VehicleAutoRotationSpeed = 60,
        };
        AddDrive(vehicle, drive, tank, design, shape, halfWidth: 0.9f, frontZ: 0.7f, rearZ: -0.7f);
        vehicle.Add(legs.Animator);
        controller.StepAudio = new()
        {
            Sound = Library.Find<Sound>("SOUNDS/Step"),
            Reach = 90,
            Pitch = float.Lerp(1.3f, 0.8f, design.TierFraction),
            Volume = float.Lerp(0.35f, 0.7f, design.TierFraction),
        };
        vehicle.Add(new Node("Steps") { controller.StepAudio });
        StepController[] footControllers = [CreateFootController("Foot1"), CreateFootController("Foot2")];
        legs.FootLanded = leg => footControllers[leg].Step();

        StepController CreateFootController(string footName)
        {
            var anklePosition = shape.Joints.First(joint => joint.Name == footName).Pivot;
            var dust = VehicleEffects.CreateStepDust(design.Scale);
            var footController = new StepController
            {
                Owner = controller,
                FootPrintType = design.Style.FootprintKind,
                IsReverseFoot = design.Style.HasReverseFeet,
                FootPrintSize = new Vector2(0.66f, 1.36f) * design.Scale,
                FootPrintEffect = dust,
            };
            var forwardOffset = (design.Style.HasReverseFeet ? -0.16f : 0.16f) * design.Scale;
            controller.IntactModel!.Find(footName)!.Add(
                new Node("Sole", position: new(0, -anklePosition.Y, forwardOffset)) { footController, dust });
            return footController;
        }
    }

    private static void BuildRidingRobot(Node vehicle, Tank tank, VehicleDesign design)
    {
        var controller = new RidingVehicleController();
        var shape = AddRobotBody(vehicle, controller, tank, design, clearance: 0.7f, _riderBoxes);
        var wheels = shape.FindJoints(JointKind.Wheel);
        var wheelsPerSide = wheels.Length / 2;
        var drive = new DriveParameters { Engines = { Dust = CreateDust(controller, new(0, 0.3f, shape.Bounds.Min.Z)) } };
        drive.axles = [.. Enumerable.Range(0, wheelsPerSide).Select(i => new CarAxle
        {
            rightWheelJoint = FindWheel(i),
            leftWheelJoint = FindWheel(wheelsPerSide + i),
            WhellRadius = wheels[i].Pivot.Y,
            SuspensionDistance = 0.22f * design.Scale,
            IsRotateY = i > 0, // the small wheels are on swivels
        })];
        AddDrive(vehicle, drive, tank, design, shape, halfWidth: 1, frontZ: 0.9f, rearZ: -1.7f);
        AddTrackMarks(vehicle, controller, wheels[0].Pivot, 0.4f * design.Scale);
        AddTrackMarks(vehicle, controller, wheels[wheelsPerSide].Pivot, 0.4f * design.Scale);

        Node FindWheel(int wheelIndex) => controller.IntactModel!.Find(wheels[wheelIndex].Name)!;
    }

    private static void BuildRollingRobot(Node vehicle, Tank tank, VehicleDesign design)
    {
        var controller = new RidingVehicleController();
        var shape = AddRobotBody(vehicle, controller, tank, design, clearance: 0.7f, _rollerBoxes);
        var ball = shape.Joints.First(static joint => joint.Kind == JointKind.Ball);
        var drive = new RolloParameters
        {
            Engines = { Dust = CreateDust(controller, new(0, 0.3f, shape.Bounds.Min.Z)) },
            axles = [new() { leftWheelJoint = controller.IntactModel!.Find(ball.Name), WhellRadius = ball.Pivot.Y }],
        };
        AddDrive(vehicle, drive, tank, design, shape, halfWidth: 0.7f, frontZ: 0.7f, rearZ: -0.7f);
        AddTrackMarks(vehicle, controller, ball.Pivot, 0.8f * design.Scale);
    }

    private static void BuildFlyingVehicle(Node vehicle, Tank tank, VehicleDesign design)
    {
        var controller = new FlyingVehicleParameters();
        var rotorBox = GetRotorBox(VehicleShape.GetShape(design), design.Scale);
        var shape = AddRobotBody(vehicle, controller, tank, design, clearance: 0, [_fuselageBox, rotorBox], finHeight: 0.5f);
        var drive = new FlightParameters { VehicleAutoRotationSpeed = 60, strafeSpeedAngle = 40 };
        drive.Engines.Dust = CreateDust(controller, new(0, 0.2f - drive.HeightFromGround, 0));
        AddDrive(vehicle, drive, shape, design);
        var rotors = shape.FindJoints(JointKind.Rotor);
        vehicle.Add(new RotorSpinner { Blades = [.. rotors.Select(joint => controller.IntactModel!.Find(joint.Name)!)] });
        drive.Engines.Right = CreateJets(1);
        drive.Engines.Left = CreateJets(-1);

        IReadOnlyList<Emitter> CreateJets(int side) => [.. rotors.Where(joint => joint.Pivot.X * side > 0).Select(CreateJet)];

        Emitter CreateJet(JointPlan rotor)
        {
            var jet = VehicleEffects.CreateJet(design.Scale);
            var jetPosition = rotor.Pivot - new Vector3(0, 0.3f * design.Scale, 0);
            controller.IntactModel!.Add(new Node("Jet", position: jetPosition, rotation: new(90, 0, 0)) { jet });
            return jet;
        }
    }

    /// <summary>Returns the flat box around the rotors, in metres at scale 1.</summary>
    private static (Vector3 Centre, Vector3 Size) GetRotorBox(VehicleShape shape, float scale)
    {
        const float thickness = 0.4f;
        Vector3[] hubPositions = [.. shape.FindJoints(JointKind.Rotor).Select(joint => joint.Pivot / scale)];
        var halfWidth = shape.Bounds.Max.X / scale;
        var radius = halfWidth - hubPositions.Max(static hub => hub.X);
        var (frontZ, rearZ) = (hubPositions.Max(static hub => hub.Z), hubPositions.Min(static hub => hub.Z));
        return (new(0, hubPositions[0].Y, (frontZ + rearZ) / 2), new(2 * halfWidth, thickness, frontZ - rearZ + 2 * radius));
    }

    /// <summary>Adds a robot's body, model and colliders.</summary>
    /// <param name="clearance">Metres at scale 1 that stay free below the hull, so that the robot steps over low obstacles.</param>
    /// <param name="hitBoxes">The robot's hit boxes, beginning with the one that has thin armour at the back.</param>
    /// <param name="finHeight">Metres at scale 1 by which thin parts stick out at the top. Shots pass through them, and they sink into the
    /// ground when a wreck lies on its back.</param>
    private static VehicleShape AddRobotBody(
        Node vehicle, RobotVehicleController controller, Tank tank, VehicleDesign design,
        float clearance, (Vector3 Centre, Vector3 Size)[] hitBoxes, float finHeight = 0)
    {
        var (shape, scale) = (VehicleShape.GetShape(design), design.Scale);
        vehicle.Add(new Body { Mass = ReferenceMass * scale * scale, IsKinematic = true });
        AddCommonParts(vehicle, controller, tank, design, shape);
        controller.graphicQualityObject = [vehicle.Find(controller.ExhaustEmitorsSceneNodeName)!];
        SetUpWreck(controller, design, new(0, shape.Bounds.Max.Y * 0.7f, 0));
        var min = shape.Bounds.Min with { Y = Math.Max(shape.Bounds.Min.Y, clearance * scale) };
        var max = shape.Bounds.Max - new Vector3(0, finHeight * scale, 0);
        var (centre, size) = ((min + max) / 2, max - min);
        var hull = BuildHull(controller, hitBoxes[0].Centre * scale, hitBoxes[0].Size * scale, shape);
        foreach (var hitBox in hitBoxes.AsSpan(1))
            hull.Add(CreateCollider("Part", "Vehicle", hitBox.Centre * scale - hull.LocalPosition, hitBox.Size * scale));
        vehicle.Add(hull);
        if (design.Kind != VehicleKind.Flying) // aim assist targets the torso, because there is only air or the engine below it
            controller.TargetLockPoint!.LocalPosition = new(0, hitBoxes[0].Centre.Y * scale, 0);
        vehicle.Add(CreateCollider(controller.TankClashColliderName, "TankClashCollider", centre, size));
        vehicle.Add(CreateCollider(controller.TankCulledColliderName, "Vehicle", centre, size));
        return shape;
    }

    /// <summary>
    /// Adds the drive of a robot on the ground, with nodes at the corners of its base. Their positions are in metres at scale 1.
    /// </summary>
    private static void AddDrive(
        Node vehicle, TrackStrafeController drive, Tank tank, VehicleDesign design, VehicleShape shape,
        float halfWidth, float frontZ, float rearZ)
    {
        drive.Suspension.AdaptionSeconds = RobotSuspensionSeconds;
        drive.strafeSpeedAngle = 120;
        drive.strafeSpeed = tank.StartSettings.MaxSpeed;
        drive.robotBase = new(
            AddCornerNode("FirstLeft", -halfWidth, frontZ), AddCornerNode("FirstRight", halfWidth, frontZ),
            AddCornerNode("LastLeft", -halfWidth, rearZ), AddCornerNode("LastRight", halfWidth, rearZ));
        AddDrive(vehicle, drive, shape, design);

        Node AddCornerNode(string name, float x, float z)
        {
            var cornerNode = new Node(name, position: new Vector3(x, 0, z) * design.Scale);
            vehicle.Add(cornerNode);
            return cornerNode;
        }
    }

    /// <summary>Creates dust that is thrown backwards. The drive switches it on and off.</summary>
    private static IReadOnlyList<Emitter> CreateDust(RobotVehicleController robot, Vector3 position)
    {
        var dust = VehicleEffects.CreateDustTrail();
        dust.IsEmitting = false;
        // the dust is hidden together with the model
        robot.IntactModel!.Parent!.Add(new Node("Dust", position: position, rotation: new(-20, 180, 0)) { dust });
        return [dust];
    }

    /// <summary>Adds the drive of a robot, and the volume with which it detects nearby objects.</summary>
    private static void AddDrive(Node vehicle, RobotParameters drive, VehicleShape shape, VehicleDesign design)
    {
        const float detectionDistance = 0.6f;
        drive.COM = new Node("COM", position: new Vector3(0, design.Scale, 0));
        vehicle.Add(drive.COM);
        vehicle.Add(drive);
        var (min, max) = shape.Bounds;
        var detectionNode = CreateCollider("DetectionCollider", "Ignore Raycast", (min + max) / 2,
            max - min + new Vector3(2 * detectionDistance));
        detectionNode.Get<Collider>()!.IsVolume = true;
        detectionNode.Add(new DetectionManager());
        vehicle.Add(detectionNode);
    }

    /// <summary>Turns the rotors of a flying vehicle. Neighbouring rotors turn in opposite directions.</summary>
    private sealed class RotorSpinner : Component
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
}
