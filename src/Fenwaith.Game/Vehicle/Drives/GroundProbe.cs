namespace Fenwaith.Game;

/// <summary>The ground below a part of a robot.</summary>
/// <param name="Depth">Distance from the part down to the ground, in metres. Negative if the ground is higher.</param>
public readonly record struct GroundBelow(Vector3 Point, Vector3 Normal, float Depth, Collider Surface)
{
    /// <summary>Surfaces are walls, not ground, unless the Y component of their normal is larger than this.</summary>
    public const float MinNormalY = 0.6f;

    public bool IsWall => Normal.Y <= MinNormalY;
}

/// <summary>Finds the ground below any point of a robot.</summary>
/// <param name="ownBody">The robot's own body, which doesn't count as ground.</param>
public sealed class GroundProbe(Body? ownBody)
{
    private const float MaxRayLength = 100; // in metres

    /// <summary>Finds the first solid object below a point that isn't part of the robot.</summary>
    public GroundBelow? Find(Vector3 point, float startHeight, Vector3 downDirection, int layerMask)
    {
        foreach (var hit in Rays.RaycastAll(point - downDirection * startHeight, downDirection, MaxRayLength, layerMask))
        {
            var isPartOfRobot = hit.Collider.Body is { } hitBody && hitBody == ownBody;
            if (!hit.Collider.IsVolume && !isPartOfRobot)
                return new(hit.Point, hit.Normal, hit.Distance - startHeight, hit.Collider);
        }
        return null;
    }
}
