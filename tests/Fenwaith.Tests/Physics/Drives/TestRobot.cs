namespace Fenwaith.Tests;

/// <summary>
/// A robot that moves by setting its node's position. Its body is kinematic while nothing is near. When another collider enters the
/// detection volume, the body becomes dynamic, so that walls push it out. A drag of 100 prevents it from gaining speed.
/// </summary>
public sealed class TestRobot : Component
{
    public required Body Body { get; init; }
    public float Throttle { get; set; }
    public int NearbyColliderCount { get; private set; }
    public int TouchCount { get; private set; }
    private float _speed;

    public static TestRobot CreateRobot(Vector3 position)
    {
        var body = new Body { IsKinematic = true, Mass = 2500, Drag = 100, AngularDrag = 100, Frozen = FrozenMotion.Turning, HasGravity = false };
        var robot = new TestRobot { Body = body };
        Scenes.Root.Add(new Node("Robot", position: position)
        {
            body, robot,
            new Node("Hitcollider") { new Collider { Shape = ColliderShape.Box(2.4f, 2, 3), Centre = new(0, 1.4f, 0) } },
            new Node("DetectionCollider", layer: Layers.GetNumber("Ignore Raycast"))
            {
                new Collider { Shape = ColliderShape.Box(3.6f, 2, 4.2f), Centre = new(0, 1.4f, 0), IsVolume = true },
                new ProximityDetector { Robot = robot },
            },
        });
        return robot;
    }

    public override void OnFrame()
    {
        _speed = Math.Clamp(_speed + Throttle * 30 * Clock.Delta, -20, 45);
        Node.Position += Node.Forward * _speed / 3.6f * Clock.Delta;
    }

    public override void OnTouched(in Contact contact)
    {
        if (contact.OtherCollider.Node.Tag == "Terrain") return;
        TouchCount++;
        _speed = 0;
    }

    private sealed class ProximityDetector : Component
    {
        public required TestRobot Robot { get; init; }
        public override void OnVolumeEntered(Collider other) => Robot.Body.IsKinematic = ++Robot.NearbyColliderCount == 0;
        public override void OnVolumeLeft(Collider other) => Robot.Body.IsKinematic = --Robot.NearbyColliderCount == 0;
    }
}
