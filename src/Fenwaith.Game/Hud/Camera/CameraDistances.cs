namespace Fenwaith.Game;

/// <summary>The distances between camera and vehicle that the player can select, in metres.</summary>
internal static class CameraDistances
{
    private static readonly ImmutableArray<float> _distances = [2, 5, 9, 14];

    public static float? GetShorter(float currentDistance)
    {
        for (var i = _distances.Length - 1; i >= 0; i--)
            if (_distances[i] < currentDistance) return _distances[i];
        return null;
    }

    public static float? GetLonger(float currentDistance)
    {
        foreach (var distance in _distances)
            if (distance > currentDistance) return distance;
        return null;
    }

    /// <summary>Returns the next shorter distance and, after the shortest one, the longest.</summary>
    public static float GetNext(float currentDistance) => GetShorter(currentDistance) ?? _distances[^1];
}
