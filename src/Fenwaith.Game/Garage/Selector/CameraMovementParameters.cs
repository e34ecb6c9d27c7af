namespace Fenwaith.Game;

/// <summary>
/// How a garage's row of vehicles moves to the next vehicle: slowing down at the end, at constant speed, or fastest halfway.
/// </summary>
public sealed record CameraMovementParameters
{
    public bool MotionSmoothing { get; init; } = true;

    /// <summary>
    /// Speed in metres per second. With <see cref="MotionSmoothing"/>, it's passed to <see cref="MathUtils.LerpFactor"/>.
    /// </summary>
    public float Speed { get; init; } = 6;

    /// <summary>
    /// If this is greater than 0, it replaces <see cref="Speed"/>. The row then accelerates to this speed, reaches it halfway, and slows
    /// down again.
    /// </summary>
    public float Acceleration { get; init; }

    /// <summary>The row moves at full speed while it's this close to the halfway point, in percent of the whole distance.</summary>
    public float max_speed_tolerated_in_percents { get; init; } = 10;

    /// <summary>The row has arrived once it's this close to the end, in percent of the whole distance.</summary>
    public float move_end_tolerated_in_percents { get; init; } = 1;

    public float MaxSpeedToleration => max_speed_tolerated_in_percents / 100;
    public float MoveEndToleration => move_end_tolerated_in_percents / 100;

    /// <summary>Returns the row's position after this many seconds.</summary>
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
