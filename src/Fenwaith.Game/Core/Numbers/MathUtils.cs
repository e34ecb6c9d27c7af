namespace Fenwaith.Game;

/// <summary>Small mathematical functions. See also <see cref="Angles"/> and <see cref="Smoothing"/>.</summary>
public static class MathUtils
{
    public static float Max(float a, float b) => Math.Max(a, b);
    public static int Max(int a, int b) => Math.Max(a, b);
    public static double Max(double a, double b) => Math.Max(a, b);
    public static float Min(float a, float b) => Math.Min(a, b);
    public static int Min(int a, int b) => Math.Min(a, b);
    public static float Abs(float value) => MathF.Abs(value);
    public static float Sqr(float value) => value * value;
    public static float Avg(float[] values) => values.DefaultIfEmpty().Average();

    public static float SquareDistance(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b);
    public static float SquareDistance(float x1, float x2, float y1, float y2) => Sqr(x1 - x2) + Sqr(y1 - y2);
    public static bool isDistanceOverLimit(Vector3 a, Vector3 b, float limit) => SquareDistance(a, b) > limit * limit;
    public static bool isDistanceOverLimit(float a, float b, float limit) => Abs(a - b) > limit;

    /// <summary>Rounds to one decimal place. Ties are rounded to the even digit.</summary>
    public static float Round1(float value) => (float)(Math.Round(value * 10.0) / 10);
    public static int RoundToHundreds(int value) => value / 100 * 100;

    /// <summary>Whether a positive number is odd. Always false for negative numbers.</summary>
    public static bool IsOdd(int number) => number % 2 == 1;
    public static bool IsInRange(int value, int rangeMin, int rangeMax) => rangeMin <= value && value <= rangeMax;
    public static bool IsInRange(float value, float rangeMin, float rangeMax) => rangeMin <= value && value <= rangeMax;
    public static bool ConvertIntToBool(int value) => value != 0;
    public static int ConvertBoolToInt(bool value) => value ? 1 : 0;

    public static bool RandomBool() => Dice.NextInteger(0, 2) == 1;
    public static int RandomInt() => Dice.NextInteger(1, int.MaxValue);
    public static float RandomRange(float min, float max) => Dice.NextFloat(min, max);
    public static Vector3 RandomVector3(float min, float max) => Dice.NextVector3(min, max);

    public static float ClampAngle(float angle, float min, float max) => Angles.Clamp(angle, min, max);
    public static float ClampAngleWithin180(float angle) => Angles.ToSigned(angle);
    public static float AngleFromTo180(float angle) => Angles.ToSigned(angle);
    public static float AbsClampAngleWithin180(float angle) => Angles.ToAbsolute(angle);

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

    public static float Lerp(float from, float to, float t) => Smoothing.Lerp(from, to, t);
    public static float Lerp(float from, float to, float t, float precision) => Smoothing.Lerp(from, to, t, precision);

    /// <summary>Interpolates between two integers. The result is rounded towards zero.</summary>
    public static int Lerp(int from, int to, float t) => (int)Smoothing.Lerp((float)from, to, t);
}
