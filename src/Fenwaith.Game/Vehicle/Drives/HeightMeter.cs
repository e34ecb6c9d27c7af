namespace Fenwaith.Game;

/// <summary>How far a flying vehicle climbs or sinks in one step.</summary>
/// <param name="Fraction">How much of the way to its hover height this is.</param>
public readonly record struct Lift(float Metres, float Fraction);

/// <summary>
/// Measures how high a flying vehicle is above the ground or an object. It remembers the roofs of other vehicles: past their edge, the
/// measured height grows gradually. Otherwise the vehicle would hop whenever another one passes below it.
/// </summary>
public sealed class HeightMeter
{
    private const float MaxLiftSpeed = 12; // in metres per second
    private const float MaxRayLength = 200, NoRoof = float.NegativeInfinity;
    private const float SinkAcceleration = 6; // how quickly the vehicle sinks past the edge of a roof, in m/s²
    private const float RoofTolerance = 0.1f; // if the surface drops by more metres in one step, it was the edge of a roof

    private static readonly int _groundLayers = GameLayers.GroundMask;

    private float _roofHeight = NoRoof, _sinkSpeed;

    /// <summary>Whether another vehicle is below this one, or was a moment ago.</summary>
    public bool IsAboveVehicle => _roofHeight != NoRoof;

    /// <summary>Calculates how far the vehicle has to climb or sink now. It keeps its height if there is nothing below it.</summary>
    /// <param name="ownBody">The vehicle's own body. It lags behind the position of a remote vehicle, so the ray could hit it.</param>
    public Lift MeasureLift(Vector3 position, Body? ownBody, float hoverHeight)
    {
        var heightError = hoverHeight - (Measure(position, ownBody) ?? hoverHeight);
        var maxLift = MaxLiftSpeed * Clock.Delta;
        if (MathF.Abs(heightError) <= maxLift) return new(heightError, Fraction: 1);
        var metres = Math.Clamp(heightError, -maxLift, maxLift);
        return new(metres, Fraction: metres / heightError);
    }

    private float? Measure(Vector3 position, Body? ownBody)
    {
        if (!Rays.Raycast(position + Vector3.UnitY, -Vector3.UnitY, MaxRayLength, _groundLayers, out var hit, ignoredBody: ownBody))
            return Terrain.Active is { } terrain ? position.Y - terrain.HeightAt(position) : null;

        var height = hit.Distance - 1;
        _sinkSpeed += SinkAcceleration * Clock.Delta;
        _roofHeight -= _sinkSpeed * Clock.Delta;
        var heightAboveRoof = position.Y - _roofHeight;
        var hasTeleported = heightAboveRoof < -1; // the vehicle is far below the roof that it was above
        if (height > heightAboveRoof + RoofTolerance && !hasTeleported) return heightAboveRoof;
        _roofHeight = hit.Collider.Body == null ? NoRoof : hit.Point.Y;
        _sinkSpeed = 0;
        return height;
    }
}
