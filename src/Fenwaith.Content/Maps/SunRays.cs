namespace Fenwaith.Content;

/// <summary>Follows rays of sunlight across the ground, to find out where shadows fall.</summary>
internal sealed class SunRays(Ground ground, Vector3 sunDirection)
{
    private readonly Vector3 _directionToSun = Vector3.Normalize(sunDirection);

    public float GetHeightAboveGround(Vector3 point) => point.Y - ground.GetHeight(point.X, point.Z);

    /// <summary>Returns the point on the ground on which the shadow of another point falls.</summary>
    public Vector3 FindShadow(Vector3 point)
    {
        var sunHeight = MathF.Max(_directionToSun.Y, 0.1f); // a low sun doesn't cast endless shadows
        var distance = 0f;
        // The height of the ground below the shadow isn't known in advance, so each step uses the height at the previous guess.
        for (var i = 0; i < 3; i++)
            distance = MathF.Max(0, distance + GetHeightAboveGround(point - _directionToSun * distance) / sunHeight);
        return point - _directionToSun * distance;
    }

    /// <summary>Returns how far the first hill towards the sun rises above the sunlight, or 0.</summary>
    public float GetHiddenHeight(Vector3 point)
    {
        const float firstDistance = 3, maxDistance = 160, distanceFactor = 1.22f; // the steps get longer with the distance
        for (var distance = firstDistance; distance < maxDistance; distance *= distanceFactor)
        {
            var position = point + _directionToSun * distance;
            if (position.Y >= ground.MaxHeight) return 0;
            var heightAboveRay = ground.GetHeight(position.X, position.Z) - position.Y;
            if (heightAboveRay > 0) return heightAboveRay;
        }
        return 0;
    }
}
