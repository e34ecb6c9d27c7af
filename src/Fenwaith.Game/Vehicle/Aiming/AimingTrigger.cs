namespace Fenwaith.Game;

/// <summary>The sphere around an enemy in which the crosshair counts as aiming at it. Not a collider, or shells would hit it.</summary>
public sealed partial class AimingTrigger
{
    private const float ReachableSeconds = 0.8f; // bridges brief obstructions, such as trees

    private readonly VehicleController _vehicle;
    private readonly AimAssistSettings _settings;
    private readonly float _baseRadius;
    private double _reachableEndTime;

    public AimingTrigger(VehicleController vehicle, AimAssistSettings settings)
    {
        var size = vehicle.Node.Find(vehicle.NodeNames.HullCollider)?.Get<Collider>()?.Shape.Size ?? Vector3.One;
        var shortestSide = MathF.Min(size.X, MathF.Min(size.Y, size.Z));
        var longestSide = MathF.Max(size.X, MathF.Max(size.Y, size.Z));
        var longerSidesSum = size.X + size.Y + size.Z - shortestSide;
        _vehicle = vehicle;
        _settings = settings;
        _baseRadius = longestSide / 2 * settings.GetSphereFactor(Tanks.GetTier(vehicle.TankId));
        Size = longerSidesSum / 2;
    }

    public float Size { get; } // average length of the vehicle's two longer sides, in metres
    public MeasuredVelocity Velocity { get; } = new();
    public Vector3 Centre => _vehicle.LockPosition;

    /// <summary>Whether the player's gun can hit the enemy. Whoever finds a free line of fire calls <see cref="MarkReachable"/>.</summary>
    public bool IsReachable => Clock.Now < _reachableEndTime;

    public void MarkReachable() => _reachableEndTime = Clock.Now + ReachableSeconds;

    /// <summary>Radius of the sphere in metres.</summary>
    public float GetRadius(float distance, float viewRange) =>
        _baseRadius * GetScale(distance, viewRange, _settings.NearSphereScale);

    /// <summary>Size in metres of the ring that marks the enemy. It's the same for all tiers, and never smaller than the enemy.</summary>
    public float GetMarkerSize(float distance, float viewRange) => Size * GetScale(distance, viewRange, minScale: 1);

    /// <summary>The sphere and the ring grow with the distance, so that distant enemies aren't much harder to aim at.</summary>
    private float GetScale(float distance, float viewRange, float minScale) =>
        Math.Clamp(_settings.FarSphereScale * distance / Math.Max(viewRange, 1), minScale, _settings.FarSphereScale);
}

/// <summary>The velocity of an enemy at which the player aims, in metres per second.</summary>
public sealed class MeasuredVelocity
{
    private const float SmoothingRate = 6; // smoothed a little, because remote vehicles move in small jerks

    private Vector3 _lastPosition;

    public Vector3 Value { get; private set; }
    public float Kmh => Value.Length() * 3.6f;

    /// <summary>Called in each frame in which the player may be aiming at the enemy.</summary>
    /// <param name="isNewTarget">Whether the player has just started to aim at this enemy, so that there is no previous position.</param>
    public void Update(Vector3 position, bool isNewTarget)
    {
        if (isNewTarget) Value = default;
        else if (Clock.Delta > 0)
        {
            var velocity = (position - _lastPosition) / Clock.Delta;
            Value = Vector3.Lerp(Value, velocity, Smoothing.GetFactor(SmoothingRate, Clock.Delta));
        }
        _lastPosition = position;
    }
}
