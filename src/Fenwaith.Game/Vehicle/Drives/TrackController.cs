namespace Fenwaith.Game;

/// <summary>Throttle and steering from -1 to 1. Positive values are forwards and to the right.</summary>
public readonly record struct DriveInput(float Throttle, float Steering);

/// <summary>
/// Base of all drives: on tracks, on wheels, on legs and in the air. A drive moves a vehicle as the player or a bot steers it. If another
/// client moves the vehicle, the drive only animates it. Speeds are in km/h.
/// </summary>
public abstract partial class TrackController : Component
{
    private const float WreckBrake = 2; // the brake factor of a destroyed vehicle

    /// <summary>Throttle and steering of the last step. For a remote vehicle, they come from its owner.</summary>
    public DriveInput Input { get; set; }

    /// <summary>What other clients need to animate this drive. Empty if throttle and steering are enough.</summary>
    public virtual DriveAnimation Animation => default;

    /// <summary>The speed at which the drive itself moves the vehicle, negative in reverse. 0 if only physics knows the speed.</summary>
    public virtual float Speed => 0;

    /// <summary>Null if the vehicle can't strafe.</summary>
    public virtual Strafing? Strafing => null;

    /// <summary>Null if the hull never follows the turret.</summary>
    public virtual HullFollowing? HullFollowing => null;

    public float Brake { get; set; } = 1; // factor for all brake torques

    /// <summary>Whether the drive no longer works, because the vehicle has been destroyed.</summary>
    public bool IsShutDown { get; private set; }
    public float MaxSpeed { get; private set; }

    /// <summary>Whether the vehicle now turns left if it's steered to the right, because it rolls backwards on steered wheels.</summary>
    public virtual bool TurnsAgainstSteering => false;

    /// <summary>Whether <see cref="Input"/> has the opposite of the player's steering while the vehicle reverses.</summary>
    public virtual bool IsInputMirroredInReverse => false;

    /// <summary>Whether the drive moves the vehicle's node itself, without physics. Robots do this while no other object is near.</summary>
    public virtual bool IsBodyKinematic => false;

    protected float MaxReverseSpeed { get; private set; }
    protected VehicleController? Vehicle { get; private set; } // null until the drive has been set up
    protected bool IsBot { get; private set; } // whether this machine simulates the vehicle as a bot

    /// <summary>The player's controls. Null for all vehicles except the player's own.</summary>
    protected DrivingInput? PlayerInput { get; private set; }

    /// <summary>Null for bots that this client has driven from the start. Their AI releases the throttle after the battle.</summary>
    protected GameManager? Battle { get; private set; }
    protected bool IsBattleOver => Battle is { IsGameOver: true };

    /// <summary>
    /// Whether to animate the drive in each frame, because its wheels would stutter if animated in physics steps.
    /// Only for vehicles that this client both simulates and shows.
    /// </summary>
    protected bool IsAnimatedEachFrame =>
        Vehicle == null || (Vehicle.IsLocal && !Vehicle.IsDestroyed && !Vehicle.IsCulled);

    /// <summary>Called when the vehicle is equipped for a battle, and again when somebody else takes over driving it.</summary>
    public virtual void SetUp(VehicleController vehicle, int maxSpeed, int maxReverseSpeed, bool isBot)
    {
        Vehicle = vehicle;
        IsBot = isBot;
        MaxSpeed = maxSpeed;
        MaxReverseSpeed = maxReverseSpeed;
        PlayerInput = vehicle.IsMine && !isBot ? DrivingInput.Instance : null;
        if (!isBot) Battle = GameManager.Instance;
    }

    /// <summary>The steering with which a bot turns by an angle. By default always full, because wheels build up speed slowly.</summary>
    public virtual float GetSteeringFor(float radians) => MathF.Sign(radians);

    /// <summary>Drives a vehicle that this machine simulates, for one frame or physics step.</summary>
    public abstract void Drive(DriveInput input);

    /// <summary>Animates the drive for some seconds without moving the vehicle.</summary>
    public virtual void Animate(DriveAnimation animation, float seconds) { }

    /// <summary>Animates a remote vehicle for one frame. By default, the drive behaves as if it were driving.</summary>
    /// <param name="received">The last animation that the vehicle's owner has sent.</param>
    public virtual void AnimateRemoteVehicle(DriveAnimation received) => Drive(Input);

    /// <summary>Resets the drive's own speed to 0, and ends a strafe.</summary>
    public virtual void Halt() { }

    /// <summary>Brings a destroyed vehicle to rest. Called on every client.</summary>
    public virtual void ShutDown()
    {
        Brake = WreckBrake;
        IsShutDown = true;
    }
}
