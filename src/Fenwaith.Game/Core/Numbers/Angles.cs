namespace Fenwaith.Game;

/// <summary>Calculates with angles in degrees. The engine's own angles range from 0 to 360.</summary>
public static class Angles
{
    /// <summary>Clamps an angle from 0 to 360. The allowed range may wrap around 360, for example from 350 to 10.</summary>
    public static float Clamp(float angle, float min, float max)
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

    /// <summary>Converts an angle to the range from -180 to 180.</summary>
    public static float ToSigned(float angle)
    {
        if (angle is > 360 or < -360) angle %= 360;
        if (angle > 180) return angle - 360;
        return angle < -180 ? angle + 360 : angle;
    }

    /// <summary>Returns how far an angle is from 0 in either direction, from 0 to 180.</summary>
    public static float ToAbsolute(float angle)
    {
        angle = MathF.Abs(angle);
        if (angle > 360) angle %= 360;
        return angle > 180 ? 360 - angle : angle;
    }
}
