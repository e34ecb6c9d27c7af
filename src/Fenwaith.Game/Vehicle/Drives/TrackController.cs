namespace Fenwaith.Game;

/// <summary>Throttle and steering from -1 to 1. Positive values are forwards and to the right.</summary>
public readonly record struct DriveInput(float Throttle, float Steering);

/// <summary>Base of all drives: moves a vehicle that is controlled by the player, a bot or the network. Speeds are in km/h.</summary>
public abstract partial class TrackController : Component
{
    private const float WreckBrake = 2;

    /// <summary>Throttle and steering of the last step. For a remote vehicle, they come from its owner.</summary>
    public DriveInput Input { get; set; }

    /// <summary>What other clients need to animate this drive. Empty if throttle and steering are enough.</summary>
    public virtual DriveAnimation Animation => default;

    /// <summary>The speed at which the drive itself moves the vehicle, negative in reverse. 0 if only physics knows the speed.</summary>
    public virtual float speed => 0;

    /// <summary>Null if the vehicle can't strafe.</summary>
    public virtual Strafing? Strafing => null;

    /// <summary>Null if the hull never follows the turret.</summary>
    public virtual HullFollowing? HullFollowing => null;

    /// <summary>Factor for all brake torques.</summary>
    public float Brake { get; set; } = 1;

    /// <summary>Whether the vehicle has been destroyed and no longer drives.</summary>
    public bool IsStopped { get; private set; }
    public float MaxSpeed { get; private set; }

    /// <summary>Whether the vehicle rolls backwards on steered wheels, so that steering to the right turns it to the left.</summary>
    public virtual bool IsSteeringInverted => false;

    /// <summary>Whether steering to the right turns the vehicle to the left while it drives backwards.</summary>
    public virtual bool MirrorsSteeringInReverse => false;

    /// <summary>Whether the drive moves the vehicle's node itself, without physics. Robots do this while no other object is near.</summary>
    public virtual bool IsBodyKinematic => false;

    protected float MaxReverseSpeed { get; private set; }

    /// <summary>Null until the drive has been set up.</summary>
    protected VehicleController? Vehicle { get; private set; }

    /// <summary>Whether this machine simulates the vehicle as a bot.</summary>
    protected bool IsBot { get; private set; }

    /// <summary>The player's controls. Null for all vehicles except the player's own.</summary>
    protected JoyManager? PlayerInput { get; private set; }

    /// <summary>The battle in which the vehicle drives. Null for bots that this client has driven from the start.</summary>
    protected GameManager? Battle { get; private set; }
    protected bool IsBattleOver => Battle is { IsGameOver: true };

    /// <summary>
    /// Whether wheels and tracks are animated in each frame. This applies to visible vehicles that this client simulates, because they
    /// would stutter if they were animated in physics steps.
    /// </summary>
    protected bool IsAnimatedEachFrame => Vehicle is null or { IsLocal: true, IsDestroyed: false, IsCulled: false };

    public virtual void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        Vehicle = tankController;
        IsBot = isAI;
        MaxSpeed = maxSpeed;
        MaxReverseSpeed = maxReverseSpeed;
        PlayerInput = tankController.isMine && !isAI ? JoyManager.Instance : null;
        if (!isAI) Battle = GameManager.Instance;
    }

    /// <summary>
    /// Calculates the steering with which a bot turns by an angle in radians. By default this is always full steering, because wheels need
    /// time to build up speed.
    /// </summary>
    public virtual float GetSteeringFor(float angle) => MathF.Sign(angle);

    /// <summary>Updates the drive for one step.</summary>
    public virtual void UpdateWheels(float accel, float steer) { }

    /// <summary>Animates the drive for some seconds without moving the vehicle.</summary>
    public virtual void Animate(DriveAnimation animation, float seconds) { }

    /// <summary>Animates the drive of a remote vehicle for one frame.</summary>
    /// <param name="received">The last animation that the vehicle's owner has sent.</param>
    public virtual void AnimateRemoteVehicle(DriveAnimation received) => UpdateWheels(Input.Throttle, Input.Steering);

    /// <summary>Ends a strafe, and resets the drive's speed.</summary>
    public virtual void StopStrafing() { }

    /// <summary>Brings a destroyed vehicle to rest. Called on every client.</summary>
    public virtual void StopAsap()
    {
        Brake = WreckBrake;
        IsStopped = true;
    }

    /// <summary>Teleports the vehicle, and tells the other clients where it disappeared.</summary>
    public void MoveToPosition(Vector3 position, Vector3 teleport_position)
    {
        Node.Place(position, Rotations.FromAngles(new(0, Node.Angles.Y, 0)));
        if (Node.Get<Body>() is { } body)
        {
            body.Velocity = default;
            body.AngularVelocity = default;
        }
        Node.Get<TankNetwork>()?.SendEventTeleport(teleport_position);
    }
}
