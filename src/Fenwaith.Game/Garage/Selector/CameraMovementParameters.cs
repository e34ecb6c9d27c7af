namespace Fenwaith.Game;

/// <summary>
/// How a garage's row moves to the next vehicle: slowing down at the end, at constant speed, or fastest in the middle of the way.
/// </summary>
public sealed record CameraMovementParameters
{
    public bool MotionSmoothing { get; init; } = true;

    /// <summary>In metres per second. With <see cref="MotionSmoothing"/>, the rate for <see cref="MathUtils.LerpFactor"/>.</summary>
    public float Speed { get; init; } = 6;

    /// <summary>
    /// If above 0, replaces <see cref="Speed"/>: the row speeds up to this speed until the middle of the way, and slows down again after
    /// it.
    /// </summary>
    public float Acceleration { get; init; }

    /// <summary>How far from the middle of the way the row moves at full speed, in percent of the way.</summary>
    public float max_speed_tolerated_in_percents { get; init; } = 10;

    /// <summary>How close to the end the row counts as having arrived, in percent of the way.</summary>
    public float move_end_tolerated_in_percents { get; init; } = 1;

    public float MaxSpeedToleration => max_speed_tolerated_in_percents / 100;
    public float MoveEndToleration => move_end_tolerated_in_percents / 100;

    /// <summary>Returns the position after the given time.</summary>
    public float GetNextPosition(float at, float from, float to, float seconds)
    {
        if (MotionSmoothing) return MathUtils.Lerp(at, to, MathUtils.LerpFactor(Speed, seconds));
        var (length, left) = (MathF.Abs(to - from), MathF.Abs(to - at));
        if (left <= length * MoveEndToleration) return to;
        var speed = Acceleration > 0 ? GetSpeedAfter(length - left, length) : Speed;
        return at + MathF.CopySign(MathF.Min(speed * seconds, left), to - at);
    }

    private float GetSpeedAfter(float way, float length)
    {
        var ramp = length * (0.5f - MaxSpeedToleration);
        var passed = MathF.Max(way, 0.1f); // otherwise the row would never start to move
        return Acceleration * MathF.Min(1, MathF.Min(passed, length - way) / ramp);
    }
}
