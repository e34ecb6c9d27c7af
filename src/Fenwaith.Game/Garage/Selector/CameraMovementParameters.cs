namespace Fenwaith.Game;

/// <summary>How a garage's row glides to its next stand: with a soft end, at one speed, or quicker towards the middle of its way.</summary>
public sealed record CameraMovementParameters
{
    public bool MotionSmoothing { get; init; } = true;

    /// <summary>Metres a second; with a soft end, the pace of <see cref="MathUtils.ShareOfWay"/>.</summary>
    public float Speed { get; init; } = 6;

    /// <summary>Above 0: the speed in the middle, to which it rises and from which it falls evenly.</summary>
    public float Acceleration { get; init; }

    /// <summary>Of the way, on both sides of its middle: where it is quickest.</summary>
    public float max_speed_tolerated_in_percents { get; init; } = 10;

    /// <summary>Of the way: so near is there.</summary>
    public float move_end_tolerated_in_percents { get; init; } = 1;

    public float MaxSpeedToleration => max_speed_tolerated_in_percents / 100;
    public float MoveEndToleration => move_end_tolerated_in_percents / 100;

    /// <summary>Where something on its way will be after so many seconds.</summary>
    public float Next(float at, float from, float to, float seconds)
    {
        if (MotionSmoothing) return MathUtils.Lerp(at, to, MathUtils.ShareOfWay(Speed, seconds));
        var (length, left) = (MathF.Abs(to - from), MathF.Abs(to - at));
        if (left <= length * MoveEndToleration) return to;
        var speed = Acceleration > 0 ? SpeedAfter(length - left, length) : Speed;
        return at + MathF.CopySign(MathF.Min(speed * seconds, left), to - at);
    }

    private float SpeedAfter(float way, float length)
    {
        var ramp = length * (0.5f - MaxSpeedToleration);
        var passed = MathF.Max(way, 0.1f); // from a standstill it would never begin
        return Acceleration * MathF.Min(1, MathF.Min(passed, length - way) / ramp);
    }
}
