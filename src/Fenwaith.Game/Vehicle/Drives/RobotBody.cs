namespace Fenwaith.Game;

/// <summary>
/// The physics body of a robot. The drive moves the robot's node, so the body is kinematic. It only becomes dynamic while another object is
/// near, so that walls stop the robot.
/// </summary>
public sealed class RobotBody(Body? body)
{
    /// <summary>
    /// Drag that is high enough to keep the physics body from building up any speed. Contacts still push the body out of walls.
    /// </summary>
    private const float FullDrag = 100;

    private readonly WallBrake _wallBrake = new();
    private int _nearbyObjectCount;

    public Body? Physics => body;

    /// <summary>
    /// Whether only one corner of the robot is on top of an object. The body then stays kinematic, so that the object doesn't stop the
    /// robot.
    /// </summary>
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

    /// <param name="change">1 if a solid object has come near, -1 if one has left.</param>
    /// <param name="isDriving">Whether this machine drives the robot. If not, the body doesn't change.</param>
    public void ChangeNearbyObjectCount(int change, bool isDriving)
    {
        _nearbyObjectCount = Math.Max(_nearbyObjectCount + change, 0);
        if (isDriving) body?.IsKinematic = IsKinematic;
    }

    /// <summary>Called after a teleport.</summary>
    public void ForgetNearbyObjects(bool isDriving) => ChangeNearbyObjectCount(-_nearbyObjectCount, isDriving);

    /// <summary>Pushes the robot back if it has just hit something.</summary>
    /// <returns>The robot's speed after the contact, in km/h.</returns>
    public float Collide(in Contact contact, float speed, Vector3 forward, bool hasThrottle, float recoilImpulse)
    {
        if (contact.IsFirst && recoilImpulse > 0) body?.AddImpulse(contact.Normal * recoilImpulse);
        return _wallBrake.LimitSpeed(speed, forward, contact, hasThrottle);
    }
}
