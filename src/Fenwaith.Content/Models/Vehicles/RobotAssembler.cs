namespace Fenwaith.Content;

/// <summary>The base class that builds robots and flying vehicles, which move without physical wheels.</summary>
internal abstract class RobotAssembler<TController>(Tank tank, TController controller) : VehicleAssembler<TController>(tank, controller)
    where TController : RobotVehicleController
{
    private const float SuspensionSeconds = 0.1f; // for adapting to the height of the ground

    /// <summary>What shots and other vehicles hit.</summary>
    protected abstract RobotBody SolidParts { get; }

    /// <summary>The height of the torso. In the middle of robots, there is only air or the engine.</summary>
    protected override float AimAssistHeight =>
        Design.Kind == VehicleKind.Flying ? base.AimAssistHeight : SolidParts.MainBox.Centre.Y * Scale;

    protected override Body CreateBody() => new() { Mass = ReferenceMass * Scale * Scale, IsKinematic = true };

    protected sealed override void AddDriveAndColliders()
    {
        var body = SolidParts;
        Controller.DetailNodes = [Model.Find(VehicleNodeNames.ExhaustEmitters)!];
        AddWreckEffects(smokePosition: new(0, Shape.Bounds.Max.Y * 0.7f, 0));
        AddTargets(body);
        var (min, max) = Shape.Bounds;
        var bodyBox = HitBox.FromBounds(
            min with { Y = Math.Max(min.Y, body.Clearance * Scale) }, max - new Vector3(0, body.FinHeight * Scale, 0));
        Vehicle.Add(bodyBox.CreateCollider(Controller.NodeNames.HullCollider, HitBox.ClashLayer));
        Vehicle.Add(bodyBox.CreateCollider(Controller.NodeNames.SimpleCollider, HitBox.TargetLayer));
        AddMovingParts();
    }

    /// <summary>Adds the drive, and everything that moves with it.</summary>
    protected abstract void AddMovingParts();

    private void AddTargets(RobotBody body)
    {
        var hull = (body.MainBox * Scale).CreateHull(Controller.NodeNames.Colliders, Shape.EngineBox);
        foreach (var box in body.OtherBoxes) hull.Add((box * Scale).CreateCollider("Part", HitBox.TargetLayer, parent: hull));
        Vehicle.Add(hull);
    }

    /// <summary>Adds the drive of a robot on the ground, and the corners of its base, at scale 1.</summary>
    protected void AddGroundDrive(TrackStrafeController drive, float halfWidth, float frontZ, float rearZ)
    {
        drive.Suspension.AdaptionSeconds = SuspensionSeconds;
        drive.Strafing.TurnSpeed = 120;
        drive.Strafing.Speed = Tank.StartSettings.MaxSpeed;
        drive.Corners = new(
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

    protected void AddDrive(RobotParameters drive)
    {
        const float detectionDistance = 0.6f;
        drive.CentreOfMass = new Node("COM", position: new Vector3(0, 1, 0) * Scale);
        Vehicle.Add(drive.CentreOfMass);
        Vehicle.Add(drive);
        var (min, max) = Shape.Bounds;
        var detectionNode = new HitBox((min + max) / 2, max - min + new Vector3(2 * detectionDistance))
            .CreateCollider("DetectionCollider", HitBox.DetectionLayer);
        detectionNode.Get<Collider>()!.IsVolume = true;
        detectionNode.Add(new DetectionManager());
        Vehicle.Add(detectionNode);
    }

    protected Emitter AddWheelDust() => AddDust(new(0, 0.3f, Shape.Bounds.Min.Z));
}
