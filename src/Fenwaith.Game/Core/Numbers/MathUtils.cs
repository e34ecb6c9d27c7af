namespace Fenwaith.Game;

/// <summary>Rounds numbers. See also <see cref="Angles"/> and <see cref="Smoothing"/>.</summary>
public static partial class MathUtils
{
    /// <summary>Rounds to one decimal place. Ties are rounded to the even digit.</summary>
    public static float Round1(float value) => (float)(Math.Round(value * 10.0) / 10);
    public static int RoundToHundreds(int value) => value / 100 * 100;

    /// <summary>Interpolates between two integers. The result is rounded towards zero.</summary>
    public static int Lerp(int from, int to, float t) => (int)Smoothing.Lerp((float)from, to, t);
}
