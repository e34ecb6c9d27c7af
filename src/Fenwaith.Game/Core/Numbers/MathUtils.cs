namespace Fenwaith.Game;

/// <summary>Mathematical functions for the whole game. Angles are in degrees.</summary>
public static class MathUtils
{
    /// <summary>Interpolation returns the target value itself once the difference is this small.</summary>
    private const float SnapTolerance = 0.001f;

    public static float Max(float a, float b) => a > b ? a : b;
    public static int Max(int a, int b) => b < a ? a : b;
    public static double Max(double a, double b) => b < a ? a : b;
    public static float Min(float a, float b) => a < b ? a : b;
    public static int Min(int a, int b) => a < b ? a : b;
    public static float Abs(float value) => MathF.Abs(value);
    public static float Sqr(float value) => value * value;

    public static float SquareDistance(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b);
    public static float SquareDistance(float x1, float x2, float y1, float y2) => Sqr(x1 - x2) + Sqr(y1 - y2);
    public static bool isDistanceOverLimit(Vector3 a, Vector3 b, float limit) => SquareDistance(a, b) > limit * limit;
    public static bool isDistanceOverLimit(float a, float b, float limit) => Abs(a - b) > limit;

    /// <summary>Rounds to one decimal place. Ties are rounded to the even digit.</summary>
    public static float Round1(float value) => (float)(Math.Round(value * 10.0) / 10);
    public static int RoundToHundreds(int value) => value / 100 * 100;

    public static float Avg(float[] values)
    {
        var levelSum = 0f;
        foreach (var value in values) levelSum += value;
        return values.Length == 0 ? 0 : levelSum / values.Length;
    }

    /// <summary>Limits a sum to the range of a counter, from 0 to <see cref="int.MaxValue"/>, instead of letting it overflow.</summary>
    public static int ClampCount(long sum) => (int)Math.Clamp(sum, 0, int.MaxValue);

    /// <summary>Whether a positive number is odd. Always false for negative numbers.</summary>
    public static bool IsOdd(int number) => number % 2 == 1;
    public static bool IsInRange(int value, int rangeMin, int rangeMax) => rangeMin <= value && value <= rangeMax;
    public static bool IsInRange(float value, float rangeMin, float rangeMax) => rangeMin <= value && value <= rangeMax;
    public static bool ConvertIntToBool(int value) => value != 0;
    public static int ConvertBoolToInt(bool value) => value ? 1 : 0;

    public static bool RandomBool() => Dice.NextInteger(0, 2) == 1;
    public static int RandomInt() => Dice.NextInteger(1, int.MaxValue);
    public static float RandomRange(float min, float max) => Dice.NextFloat(min, max);

    public static Vector3 RandomVector3(float min, float max)
    {
        var x = Dice.NextFloat(min, max);
        var y = Dice.NextFloat(min, max);
        return new(x, y, Dice.NextFloat(min, max));
    }

    /// <summary>Clamps an angle in degrees. The allowed range may wrap around 360, for example from 350 to 10.</summary>
    public static float ClampAngle(float angle, float min, float max)
    {
        if (angle is < 90 or > 270)
        {
            if (angle > 180) angle -= 360;
            if (max > 180) max -= 360;
            if (min > 180) min -= 360;
        }
        if (angle < min) angle = min;
        else if (angle > max) angle = max;
        return angle < 0 ? angle + 360 : angle;
    }

    /// <summary>Returns how far an angle is from 0 in either direction, from 0 to 180.</summary>
    public static float AbsClampAngleWithin180(float angle)
    {
        angle = Abs(angle);
        if (angle > 360) angle %= 360;
        return angle > 180 ? 360 - angle : angle;
    }

    /// <summary>Converts an angle to the range from -180 to 180.</summary>
    public static float ClampAngleWithin180(float angle)
    {
        if (angle is > 360 or < -360) angle %= 360;
        if (angle > 180) return angle - 360;
        return angle < -180 ? angle + 360 : angle;
    }

    /// <inheritdoc cref="ClampAngleWithin180"/>
    public static float AngleFromTo180(float angle) => ClampAngleWithin180(angle);

    /// <summary>
    /// Returns the angle between two lines, from -90 to 90. Negative if the second line is counter-clockwise from the first.
    /// </summary>
    public static float Angle(Vector2 fromVector2, Vector2 toVector2)
    {
        var cross = fromVector2.X * toVector2.Y - fromVector2.Y * toVector2.X;
        var angle = -float.RadiansToDegrees(MathF.Atan2(cross, Vector2.Dot(fromVector2, toVector2)));
        if (Abs(angle) <= 90) return angle;
        Log.Error(string.Create(CultureInfo.InvariantCulture, $"ANGLE = {angle}"));
        return angle > 0 ? 180 - angle : -180 - angle;
    }

    /// <summary>Returns the fraction of the remaining distance to cover in this frame, for smooth movement at any frame rate.</summary>
    /// <param name="speed">Speed of the movement. Higher values are faster.</param>
    public static float GetLerpFactor(float speed, float seconds) => 1 - MathF.Exp(-speed * seconds);

    public static float Lerp(float from, float to, float t) => Lerp(from, to, t, SnapTolerance);

    /// <param name="precision">If the difference from the target is no larger than this, the result is the target itself.</param>
    public static float Lerp(float from, float to, float t, float precision)
    {
        var difference = Abs(from - to);
        if (difference <= precision || difference <= SnapTolerance) return to;
        if (t <= 0) return from;
        if (t >= 1) return to;
        return from < to ? from + (to - from) * t : from - (from - to) * t;
    }

    /// <summary>Interpolates between two integers. The result is rounded towards zero.</summary>
    public static int Lerp(int from, int to, float t) => (int)Lerp((float)from, to, t);
}
