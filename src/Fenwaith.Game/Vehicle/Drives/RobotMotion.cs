namespace Fenwaith.Game;

/// <summary>
/// The speed and the heading of a robot. The robot's node is moved directly, so its physics body is kinematic. The body only becomes
/// dynamic while another object is near, so that walls stop the robot. Speeds are in km/h.
/// </summary>
public sealed class RobotMotion(Node robot, Body? body)
{
    public const float MetresPerSecondPerKmh = 1000 / 3600f;

    private const float FullDrag = 100; // keeps the body from building up speed, but not from being pushed out of walls
    private const float TurnRateDivisor = 50; // the higher this is, the more smoothly a robot turns towards a heading

    private readonly WallBrake _wallBrake = new();
    private int _nearbyObjectCount;

    /// <summary>Negative in reverse.</summary>
    public float Speed { get; set; }
    public Body? Body => body;

    /// <summary>Whether only one corner is on top of an object. The body then stays kinematic, so that the robot can go on.</summary>
    public bool IsOnOneCorner { get; set; }

    public bool IsKinematic => _nearbyObjectCount == 0 || IsOnOneCorner;

    /// <param name="isBot">Bots move in physics steps and not in every frame, so their motion has to be smoothed.</param>
    public void SetUp(Node? centreOfMass, bool isBot)
    {
        if (body == null) return;
        if (centreOfMass != null) body.CentreOfMass = centreOfMass.LocalPosition;
        body.Drag = FullDrag;
        body.AngularDrag = FullDrag;
        body.HasGravity = false;
        body.Frozen = Freeze.Turning; // walls push the robot away, but never turn it
        body.IsInterpolated = isBot;
        body.IsKinematic = true; // the vehicle's setup makes it dynamic if an object is near
    }

    public void ChangeSpeed(float change, float minSpeed, float maxSpeed) => Speed = Math.Clamp(Speed + change, minSpeed, maxSpeed);

    public void SlowDown(float kmhPerSecond)
    {
        var maxChange = kmhPerSecond * Clock.Delta;
        Speed -= Math.Clamp(Speed, -maxChange, maxChange);
    }

    /// <summary>Turns the robot to the right, about its own up axis.</summary>
    public void Turn(float degrees) =>
        robot.Rotation = Quaternion.Normalize(robot.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180));

    /// <summary>Turns the robot towards a heading, faster the further it still has to turn.</summary>
    public void TurnTowards(Quaternion heading, float turnRate) =>
        robot.Rotation = Rotations.Slerp(robot.Rotation, heading, Clock.Delta * turnRate / TurnRateDivisor);

    /// <param name="change">1 if a solid object has come near, -1 if one has left.</param>
    /// <param name="isDriving">Whether this machine drives the robot. If not, the body doesn't change.</param>
    public void ChangeNearbyObjectCount(int change, bool isDriving)
    {
        _nearbyObjectCount = Math.Max(_nearbyObjectCount + change, 0);
        if (isDriving) body?.IsKinematic = IsKinematic;
    }

    /// <summary>Called after a teleport.</summary>
    public void ForgetNearbyObjects(bool isDriving) => ChangeNearbyObjectCount(-_nearbyObjectCount, isDriving);

    /// <summary>Slows the robot down because its hull has hit something, and pushes it back.</summary>
    public void Collide(in Contact contact, bool hasThrottle, float recoilImpulse)
    {
        if (contact.IsFirst && recoilImpulse > 0) body?.AddImpulse(contact.Normal * recoilImpulse);
        Speed = _wallBrake.LimitSpeed(Speed, robot.Forward, contact, hasThrottle);
    }
}

/// <summary>Slows a robot down if it drives into something, but not if it passes or backs away from it. Speeds are in km/h.</summary>
public sealed class WallBrake
{
    /// <summary>Sine of the largest angle at which a robot still slides along a wall.</summary>
    public const float GlancingAngleSine = 0.4f;

    private const float CreepingSpeed = 12; // top speed when driving into a wall at a small angle; it falls to 0 for a head-on hit
    private const float CornerThreshold = 0.2f; // how directly a sliding robot hits a second wall in a corner, from 0 to 1 (head-on)

    private double _lastContactTime;
    private Vector3 _lastWallNormal;

    /// <summary>Calculates the robot's speed after it has touched something.</summary>
    public float LimitSpeed(float speed, Vector3 forward, in Contact contact, bool hasThrottle)
    {
        var direction = forward * MathF.Sign(speed);
        var impactCosine = -Vector3.Dot(direction, contact.Normal);
        if (impactCosine <= GlancingAngleSine) return speed;
        var slideDirection = direction + impactCosine * contact.Normal;
        var isInCorner = _lastContactTime == Clock.Now && Vector3.Dot(slideDirection, _lastWallNormal) < -CornerThreshold;
        _lastContactTime = Clock.Now;
        _lastWallNormal = contact.Normal;
        if (!hasThrottle || isInCorner) return 0;
        // Whole km/h, because the speed on the screen would flicker otherwise.
        var speedLimit = MathF.Floor(CreepingSpeed * Math.Max(1 - impactCosine, 0));
        return Math.Clamp(speed, -speedLimit, speedLimit);
    }
}

/// <summary>The trigger volume around a robot. It notifies the robot's drive of nearby objects.</summary>
public sealed class DetectionManager : Component
{
    private RobotParameters? _drive;

    public override void OnCreated()
    {
        _drive = Node.GetAbove<RobotParameters>();
        if (_drive == null) Log.Error("not find script RobotParametrs");
    }

    public override void OnVolumeEntered(Collider other) => _drive?.ChangeNearbyObjectCount(1);
    public override void OnVolumeLeft(Collider other) => _drive?.ChangeNearbyObjectCount(-1);
}
