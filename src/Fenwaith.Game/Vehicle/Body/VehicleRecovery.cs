namespace Fenwaith.Game;

/// <summary>
/// Helps a vehicle out of trouble: if it lies on its side or roof, it rolls back onto its wheels, if it was pushed into the ground, it's
/// lifted out, and if it is stuck, it gets a push.
/// </summary>
public sealed class VehicleRecovery(VehicleController vehicle)
{
    /// <summary>A vehicle has fallen over if the Y component of its up axis is below this value.</summary>
    private const float FallenThreshold = 0.72f;

    /// <summary>A vehicle that had fallen over is upright again once the Y component of its up axis is above this value.</summary>
    private const float UprightThreshold = 0.8f;

    /// <summary>Seconds that a vehicle lies on its side before it's helped.</summary>
    private const float GraceSeconds = 1.5f;

    /// <summary>Speed at which a vehicle rolls back onto its wheels, in radians per second.</summary>
    private const float RightingSpeed = 1.8f;

    /// <summary>Acceleration of a vehicle that rolls back onto its wheels, in radians per second squared.</summary>
    private const float RightingAcceleration = 30;

    /// <summary>
    /// Depth below the terrain at which a vehicle is lifted out, in metres. A vehicle that deep must have been pushed through the ground.
    /// </summary>
    private const float MinSunkenDepth = 1;

    /// <summary>Height above the terrain to which a sunken vehicle is lifted, in metres.</summary>
    private const float LiftHeight = 0.5f;

    private readonly StuckVehiclePush _push = new(vehicle);
    private float _secondsFallen;

    /// <summary>Called in each physics step in which the hull touches something. Wheels don't count.</summary>
    public void OnHullTouched() => _push.OnHullTouched();

    public void Update(float seconds)
    {
        if (vehicle.rigidbody is not { IsKinematic: false } body || vehicle.IsDestroyed) return;
        LiftOutOfGround(body);
        _push.Update(body, seconds);
        RollOntoWheels(body, seconds);
    }

    private void LiftOutOfGround(Body body)
    {
        if (Terrain.Active is not { } terrain) return;
        var depth = terrain.HeightAt(vehicle.Node.Position) - vehicle.Node.Position.Y;
        if (depth < MinSunkenDepth) return;
        vehicle.Node.Position += new Vector3(0, depth + LiftHeight, 0);
        body.Velocity = default;
    }

    private void RollOntoWheels(Body body, float seconds)
    {
        var up = vehicle.Node.Up;
        var groundNormal = Terrain.Active?.NormalAt(vehicle.Node.Position) ?? Vector3.UnitY;
        var uprightness = Math.Max(up.Y, Vector3.Dot(up, groundNormal)); // on a steep slope a vehicle leans without having fallen over
        var isFallen = uprightness < FallenThreshold || (_secondsFallen > GraceSeconds && uprightness < UprightThreshold);
        _secondsFallen = isFallen ? _secondsFallen + seconds : 0;
        if (_secondsFallen <= GraceSeconds) return;
        var axis = Vector3.Cross(up, Vector3.UnitY);
        var isUpsideDown = axis.LengthSquared() < 0.01f; // an upside-down vehicle can roll to either side
        axis = isUpsideDown ? vehicle.Node.Forward : Vector3.Normalize(axis);
        var missingSpeed = RightingSpeed - Vector3.Dot(body.AngularVelocity, axis);
        body.AngularVelocity += axis * Math.Clamp(missingSpeed, 0, RightingAcceleration * seconds);
    }
}
