namespace Fenwaith.Game;

/// <summary>The velocity of an enemy at which the player aims, in metres per second.</summary>
public sealed class MeasuredVelocity
{
    /// <summary>
    /// How quickly the velocity follows changes. Remote vehicles move in small jerks, so their velocity is smoothed over a few tenths of a
    /// second.
    /// </summary>
    private const float SmoothingRate = 6;

    private Vector3 _lastPosition;

    public Vector3 Value { get; private set; }
    public float Kmh => Value.Length() * 3.6f;

    /// <summary>Called in each frame in which the player may be aiming at the enemy.</summary>
    /// <param name="isNewTarget">Whether the player has just started to aim at this enemy, so that there is no previous position.</param>
    public void Update(Vector3 position, bool isNewTarget)
    {
        if (isNewTarget) Value = default;
        else if (Clock.Delta > 0)
            Value = Vector3.Lerp(Value, (position - _lastPosition) / Clock.Delta, Smoothing.GetFactor(SmoothingRate, Clock.Delta));
        _lastPosition = position;
    }
}
