namespace Fenwaith.Content;

/// <summary>A path worn into the ground from point to point. It wanders a little, as feet and wheels do.</summary>
public sealed class Trail(params Vector2[] points)
{
    /// <summary>Metres to its nearest part.</summary>
    public float From(float x, float z)
    {
        const float wander = 4, bend = 26;
        var place = new Vector2(x + wander * Noise.Smooth(x / bend, z / bend, 3), z + wander * Noise.Smooth(x / bend, z / bend, 4));
        var nearest = float.MaxValue;
        for (var i = 0; i + 1 < points.Length; i++)
        {
            var way = points[i + 1] - points[i];
            var part = Math.Clamp(Vector2.Dot(place - points[i], way) / way.LengthSquared(), 0, 1);
            nearest = MathF.Min(nearest, Vector2.Distance(place, points[i] + way * part));
        }
        return nearest;
    }
}
