namespace Fenwaith.Game;

/// <summary>
/// Helps a vehicle out of trouble. If it lies on its side or roof, it rolls back onto its wheels. If it was pushed into the ground, it's
/// lifted out. If it is stuck, it gets a push.
/// </summary>
public sealed class VehicleRecovery
{
    private const float MinSunkenDepth = 1; // metres below the terrain; so deep, a vehicle must have been pushed through it
    private const float LiftHeight = 0.5f; // height above the terrain to which a sunken vehicle is lifted, in metres

    private readonly StuckVehiclePush _push = new();
    private readonly Righting _righting = new();

    /// <summary>Called in each physics step in which the hull touches something. Wheels don't count.</summary>
    public void OnHullTouched() => _push.OnHullTouched();

    /// <param name="isBot">Whether a bot drives the vehicle. Bots get more help than players.</param>
    public void Update(Body body, TrackController? drive, bool isBot, float seconds)
    {
        if (Terrain.Active is { } terrain) LiftOutOfGround(body, terrain);
        if (body.HasGravity && drive != null) _push.Update(body, drive, isBot, seconds);
        _righting.Update(body, seconds);
    }

    private static void LiftOutOfGround(Body body, Terrain terrain)
    {
        var vehicle = body.Node;
        var depth = terrain.HeightAt(vehicle.Position) - vehicle.Position.Y;
        if (depth < MinSunkenDepth) return;
        vehicle.Position += new Vector3(0, depth + LiftHeight, 0);
        body.Velocity = default;
    }
}

/// <summary>Rolls a vehicle that has fallen over back onto its wheels.</summary>
public sealed class Righting
{
    // Y of the up axis: below the first value a vehicle has fallen over, and it then rolls back until it's above the second.
    private const float FallenThreshold = 0.72f, UprightThreshold = 0.8f;
    private const float GraceSeconds = 1.5f; // seconds that a vehicle lies on its side before it's helped
    private const float RollSpeed = 1.8f, RollAcceleration = 30; // in radians and seconds

    private float _secondsFallen;

    public void Update(Body body, float seconds)
    {
        var vehicle = body.Node;
        var groundNormal = Terrain.Active?.NormalAt(vehicle.Position) ?? Vector3.UnitY;
        // on a steep slope a vehicle leans without having fallen over
        var uprightness = Math.Max(vehicle.Up.Y, Vector3.Dot(vehicle.Up, groundNormal));
        var isRollingBack = _secondsFallen > GraceSeconds;
        var isFallen = uprightness < (isRollingBack ? UprightThreshold : FallenThreshold);
        _secondsFallen = isFallen ? _secondsFallen + seconds : 0;
        if (_secondsFallen > GraceSeconds) Roll(body, seconds);
    }

    private static void Roll(Body body, float seconds)
    {
        var shortestAxis = Vector3.Cross(body.Node.Up, Vector3.UnitY);
        var isOnRoof = shortestAxis.LengthSquared() < 0.01f; // it can roll to either side
        var axis = isOnRoof ? body.Node.Forward : Vector3.Normalize(shortestAxis);
        var missingSpeed = RollSpeed - Vector3.Dot(body.AngularVelocity, axis);
        body.AngularVelocity += axis * Math.Clamp(missingSpeed, 0, RollAcceleration * seconds);
    }
}
