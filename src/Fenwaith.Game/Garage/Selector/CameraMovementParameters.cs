namespace Fenwaith.Game;

/// <summary>How a row of vehicles moves to the next one: slowing down at the end, at constant speed, or fastest halfway.</summary>
public sealed record CameraMovementParameters
{
    public bool MotionSmoothing { get; init; } = true;

    /// <summary>Speed in metres per second. With <see cref="MotionSmoothing"/>, it's passed to <see cref="Smoothing.GetFactor"/>.</summary>
    public float Speed { get; init; } = 6;

    /// <summary>If greater than 0, replaces <see cref="Speed"/>. The row reaches this speed halfway, and slows down again.</summary>
    public float Acceleration { get; init; }

    /// <summary>The row moves at full speed within this distance of the halfway point. In percent of the whole distance.</summary>
    public float max_speed_tolerated_in_percents { get; init; } = 10;

    /// <summary>The row has arrived when it's within this distance of the end. In percent of the whole distance.</summary>
    public float move_end_tolerated_in_percents { get; init; } = 1;

    public float MaxSpeedToleration => max_speed_tolerated_in_percents / 100;
    public float MoveEndToleration => move_end_tolerated_in_percents / 100;

    public float GetNextPosition(float position, float start, float end, float seconds)
    {
        if (MotionSmoothing) return Smoothing.Lerp(position, end, Smoothing.GetFactor(Speed, seconds));
        var (totalDistance, remaining) = (MathF.Abs(end - start), MathF.Abs(end - position));
        if (remaining <= totalDistance * MoveEndToleration) return end;
        var speed = Acceleration > 0 ? GetSpeedAfter(totalDistance - remaining, totalDistance) : Speed;
        return position + MathF.CopySign(MathF.Min(speed * seconds, remaining), end - position);
    }

    private float GetSpeedAfter(float travelledDistance, float totalDistance)
    {
        var accelerationDistance = totalDistance * (0.5f - MaxSpeedToleration);
        var minTravelled = MathF.Max(travelledDistance, 0.1f); // otherwise the row would never start to move
        return Acceleration * MathF.Min(1, MathF.Min(minTravelled, totalDistance - travelledDistance) / accelerationDistance);
    }
}
