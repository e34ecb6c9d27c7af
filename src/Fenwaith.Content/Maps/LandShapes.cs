namespace Fenwaith.Content;

/// <summary>A hill with a level top.</summary>
/// <param name="Height">Metres by which its top rises above the land around it.</param>
/// <param name="TopRadius">Metres from the centre at which the slope begins.</param>
/// <param name="FootRadius">Metres from the centre at which the slope ends.</param>
internal readonly record struct Hill(Vector2 Centre, float Height, float TopRadius, float FootRadius)
{
    public float GetRise(Vector2 position) =>
        Height * Noise.FadeOut(Vector2.Distance(position, Centre), from: TopRadius, to: FootRadius);
}

/// <summary>Noise for hills, colours and plants. The same seed always gives the same noise.</summary>
internal static class MapNoise
{
    /// <summary>Returns the metres by which a river or road lies beside its straight centre line, because it winds.</summary>
    /// <param name="distance">Metres along the river or road.</param>
    /// <param name="width">Metres from the centre line to the outside of a bend.</param>
    /// <param name="length">Length of the bends: a river crosses its centre line after about three times as many metres.</param>
    public static float GetBend(float distance, float width, float length) => width * MathF.Sin(distance / length);

    public static Color ChooseColor(Color[] colors, float random) => colors[(int)(random * (colors.Length - 0.01f))];

    /// <summary>Returns smooth noise from about -1 to 1. Its patches have the given width in metres.</summary>
    public static float GetPatches(float x, float z, float width, int seed) => Noise.GradientNoise(x / width, z / width, seed);

    /// <summary>Returns such noise with smaller patches added to the large ones.</summary>
    public static float GetRoughPatches(float x, float z, float width, int seed, int octaves = 3) =>
        Noise.FractalNoise(x / width, z / width, seed, octaves);
}

/// <summary>A wooded area, which separates two routes and hides the players on them.</summary>
internal readonly record struct Wood(Vector2 Centre, float Radius)
{
    public float GetMask(Vector2 position)
    {
        // compares squared distances, because this runs for every wood and every triangle of the ground
        var distanceSquared = Vector2.DistanceSquared(position, Centre);
        return distanceSquared < Radius * Radius ? Noise.FadeOut(MathF.Sqrt(distanceSquared), from: Radius * 0.75f, to: Radius) : 0;
    }
}
