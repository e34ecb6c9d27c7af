namespace Fenwaith.Content;

/// <summary>The base class that builds robots and flying vehicles, which move without physical wheels.</summary>
internal abstract class RobotAssembler(Tank tank, RobotVehicleController controller) : VehicleAssembler(tank, controller)
{
    /// <summary>Seconds that a robot takes to adapt to the height of the ground.</summary>
    private const float SuspensionSeconds = 0.1f;

    private readonly RobotVehicleController _robotController = controller;

    /// <summary>Adds the robot's body, model and colliders.</summary>
    /// <param name="hitBoxes">The robot's hit boxes in metres at scale 1, beginning with the one that has thin armour at the back.</param>
    /// <param name="clearance">Metres at scale 1 that stay free below the hull, so that the robot steps over low obstacles.</param>
    /// <param name="finHeight">Metres at scale 1 by which thin parts stick out at the top. Shots pass through them, and they sink into the
    /// ground when a wreck lies on its back.</param>
    protected void AddBody(ReadOnlySpan<HitBox> hitBoxes, float clearance = 0, float finHeight = 0)
    {
        Vehicle.Add(new Body { Mass = ReferenceMass * Scale * Scale, IsKinematic = true });
        AddCommonParts();
        _robotController.DetailNodes = [Vehicle.Find(VehicleNodeNames.ExhaustEmitters)!];
        VehicleEffectsAssembler.AddWreckEffects(Controller, Design, new(0, Shape.Bounds.Max.Y * 0.7f, 0));
        var hull = (hitBoxes[0] * Scale).CreateHull(Controller.NodeNames.Colliders, new(Shape.EngineBox.Centre, Shape.EngineBox.Size));
        foreach (var hitBox in hitBoxes[1..]) hull.Add((hitBox * Scale).CreateCollider("Part", "Vehicle", hull));
        Vehicle.Add(hull);
        if (Design.Kind != VehicleKind.Flying) // aim assist targets the torso, because there is only air or the engine below it
            Controller.TargetLockPoint!.LocalPosition = new(0, hitBoxes[0].Centre.Y * Scale, 0);
        var (min, max) = Shape.Bounds;
        var clashBox = HitBox.FromBounds(
            min with { Y = Math.Max(min.Y, clearance * Scale) }, max - new Vector3(0, finHeight * Scale, 0));
        Vehicle.Add(clashBox.CreateCollider(_robotController.NodeNames.HullCollider, "TankClashCollider"));
        Vehicle.Add(clashBox.CreateCollider(_robotController.NodeNames.CulledCollider, "Vehicle"));
    }

    /// <summary>
    /// Adds the drive of a robot on the ground, with nodes at the corners of its base. Their positions are in metres at scale 1.
    /// </summary>
    protected void AddGroundDrive(TrackStrafeController drive, float halfWidth, float frontZ, float rearZ)
    {
        drive.Suspension.AdaptionSeconds = SuspensionSeconds;
        drive.StrafeTurnSpeed = 120;
        drive.StrafeSpeed = Tank.StartSettings.MaxSpeed;
        drive.robotBase = new(
            AddCornerNode("FirstLeft", -halfWidth, frontZ), AddCornerNode("FirstRight", halfWidth, frontZ),
            AddCornerNode("LastLeft", -halfWidth, rearZ), AddCornerNode("LastRight", halfWidth, rearZ));
        AddDrive(drive);
    }

    private Node AddCornerNode(string name, float x, float z)
    {
        var cornerNode = new Node(name, position: new Vector3(x, 0, z) * Scale);
        Vehicle.Add(cornerNode);
        return cornerNode;
    }

    /// <summary>Adds the drive, and the volume with which the robot detects nearby objects.</summary>
    protected void AddDrive(RobotParameters drive)
    {
        const float detectionDistance = 0.6f;
        drive.COM = new Node("COM", position: new Vector3(0, Scale, 0));
        Vehicle.Add(drive.COM);
        Vehicle.Add(drive);
        var (min, max) = Shape.Bounds;
        var detectionNode = new HitBox((min + max) / 2, max - min + new Vector3(2 * detectionDistance))
            .CreateCollider("DetectionCollider", "Ignore Raycast");
        detectionNode.Get<Collider>()!.IsVolume = true;
        detectionNode.Add(new DetectionManager());
        Vehicle.Add(detectionNode);
    }

    /// <summary>Creates dust that is thrown backwards. The drive switches it on and off.</summary>
    protected IReadOnlyList<Emitter> CreateDust(Vector3 position)
    {
        var dust = VehicleEffects.CreateDustTrail();
        dust.IsEmitting = false;
        // the dust is hidden together with the model
        Model.Parent!.Add(new Node("Dust", position: position, rotation: new(-20, 180, 0)) { dust });
        return [dust];
    }

    /// <summary>Creates the dust behind a robot on wheels.</summary>
    protected IReadOnlyList<Emitter> CreateWheelDust() => CreateDust(new(0, 0.3f, Shape.Bounds.Min.Z));
}
