namespace Fenwaith.Game;

/// <summary>Moves values smoothly to a target, by a fraction of the remaining difference in each frame.</summary>
public static class Smoothing
{
    private const float SnapTolerance = 0.001f; // once the difference is this small, the result is the target itself

    /// <summary>Returns the fraction to cover in this frame, so that the movement looks the same at any frame rate.</summary>
    /// <param name="speed">Speed of the movement. Higher values are faster.</param>
    public static float GetFactor(float speed, float seconds) => 1 - MathF.Exp(-speed * seconds);

    public static float Lerp(float from, float to, float t) => Lerp(from, to, t, SnapTolerance);

    /// <param name="precision">If the difference from the target is no larger than this, the result is the target itself.</param>
    public static float Lerp(float from, float to, float t, float precision)
    {
        var difference = MathF.Abs(from - to);
        if (difference <= precision || difference <= SnapTolerance) return to;
        if (t <= 0) return from;
        if (t >= 1) return to;
        return from < to ? from + (to - from) * t : from - (from - to) * t;
    }
}
