namespace Fenwaith.Game;

/// <summary>
/// The speed and the heading of a robot. The robot's node is moved directly, so its physics body is kinematic. The body only becomes
/// dynamic while another object is near, so that walls stop the robot. Speeds are in km/h.
/// </summary>
public sealed class RobotMotion(Node robot, Body? body)
{
    public const float MetresPerSecondPerKmh = 1000 / 3600f;

    private const float FullDrag = 100; // keeps the body from building up speed, but not from being pushed out of walls
    private const float FullTurnSpeed = 50; // at this turning speed, a robot turns by the whole remaining angle per second

    private readonly WallBrake _wallBrake = new();
    private int _nearbyObjectCount; // number of solid objects in the volume around the robot

    public float Speed { get; set; } // negative in reverse
    public Body? Body => body;

    /// <summary>Whether only one corner is on top of an object. The body then stays kinematic, so that the robot can go on.</summary>
    public bool IsOnOneCorner { get; set; }
    public bool ShouldBeKinematic => _nearbyObjectCount == 0 || IsOnOneCorner;

    /// <param name="isBot">Whether the AI drives the robot. It then moves in physics steps and needs smoothing.</param>
    public void SetUp(Node? centreOfMass, bool isBot)
    {
        if (body == null) return;
        if (centreOfMass != null) body.CentreOfMass = centreOfMass.LocalPosition;
        body.Drag = FullDrag;
        body.AngularDrag = FullDrag;
        body.HasGravity = false;
        body.Frozen = FrozenMotion.Turning; // walls push the robot away, but never turn it
        body.IsInterpolated = isBot;
        body.IsKinematic = true; // VehicleController.UpdateKinematicState makes it dynamic later, if an object is near
    }

    public void ChangeSpeed(float change, float minSpeed, float maxSpeed) =>
        Speed = Math.Clamp(Speed + change, minSpeed, maxSpeed);

    public void SlowDown(float kmhPerSecond) => ApproachSpeed(0, kmhPerSecond);

    public void ApproachSpeed(float targetSpeed, float kmhPerSecond)
    {
        var maxChange = kmhPerSecond * Clock.Delta;
        Speed += Math.Clamp(targetSpeed - Speed, -maxChange, maxChange);
    }

    /// <summary>Turns the robot to the right, about its own up axis.</summary>
    public void Turn(float degrees)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180);
        robot.Rotation = Quaternion.Normalize(robot.Rotation * turn);
    }

    /// <summary>Turns the robot towards a heading, faster the further it still has to turn.</summary>
    /// <param name="turnSpeed">The vehicle's turning speed, in degrees per second.</param>
    public void TurnTowards(Quaternion heading, float turnSpeed) =>
        robot.Rotation = Rotations.Slerp(robot.Rotation, heading, Clock.Delta * turnSpeed / FullTurnSpeed);

    public void OnObjectNear(bool isDrivenHere) => SetNearbyObjectCount(_nearbyObjectCount + 1, isDrivenHere);
    public void OnObjectLeft(bool isDrivenHere) =>
        SetNearbyObjectCount(Math.Max(_nearbyObjectCount - 1, 0), isDrivenHere);

    /// <summary>Makes the body kinematic again after a teleport, because the objects that were near the robot no longer are.</summary>
    public void ForgetNearbyObjects(bool isDrivenHere) => SetNearbyObjectCount(0, isDrivenHere);

    /// <summary>Slows the robot down because its hull has hit something, and pushes it back.</summary>
    public void Collide(in Contact contact, bool hasThrottle, float recoilImpulse)
    {
        if (contact.IsFirst && recoilImpulse > 0) body?.AddImpulse(contact.Normal * recoilImpulse);
        Speed = _wallBrake.LimitSpeed(Speed, robot.Forward, contact, hasThrottle);
    }

    private void SetNearbyObjectCount(int count, bool isDrivenHere)
    {
        _nearbyObjectCount = count;
        if (isDrivenHere) body?.IsKinematic = ShouldBeKinematic;
    }
}
