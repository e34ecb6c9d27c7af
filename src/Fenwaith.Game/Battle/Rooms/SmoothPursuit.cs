namespace Fenwaith.Game;

/// <summary>Moves a remote vehicle smoothly: it follows a point that itself moves smoothly towards the target position.</summary>
internal sealed class SmoothPursuit
{
    /// <summary>Smoothing rate: a remote vehicle lags behind its target position by one second divided by this.</summary>
    public const float Rate = 5;

    /// <summary>Differences in rotation below this angle are ignored, in radians.</summary>
    private const float sameAnglesDeviation = 0.3f * MathF.PI / 180;

    private static readonly float _sameRotationCosine = MathF.Cos(sameAnglesDeviation / 2);

    /// <summary>Offset from the vehicle to the point that it follows.</summary>
    private Vector3 _leadOffset;
    private Quaternion _leadRotation = Quaternion.Identity;

    /// <summary>Fraction of the remaining distance that a value covers in this frame.</summary>
    public static float FrameFraction => GetFraction(Rate);

    public Vector3 GetNextPosition(Vector3 position, Vector3 targetPosition)
    {
        var leadPosition = Vector3.Lerp(position + _leadOffset, targetPosition, GetFraction(2 * Rate));
        var nextPosition = Vector3.Lerp(position, leadPosition, GetFraction(2 * Rate));
        _leadOffset = leadPosition - nextPosition;
        return nextPosition;
    }

    public Quaternion GetNextRotation(Quaternion rotation, Quaternion targetRotation)
    {
        var leadRotation = RotateTowards(_leadRotation * rotation, targetRotation, GetFraction(2 * Rate));
        var nextRotation = RotateTowards(rotation, leadRotation, GetFraction(2 * Rate));
        _leadRotation = leadRotation * Quaternion.Inverse(nextRotation);
        return nextRotation;
    }

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float fraction) =>
        MathF.Abs(Quaternion.Dot(from, to)) < _sameRotationCosine ? Rotations.Nlerp(from, to, fraction) : from;

    /// <summary>Fraction of the remaining distance to cover in this frame. At any frame rate, the value lags by 1 / rate seconds.</summary>
    private static float GetFraction(float rate) => rate * Clock.Delta / (1 + rate * Clock.Delta);
}
