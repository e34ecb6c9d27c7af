namespace Fenwaith.Game;

/// <summary>Swings the camera up over terrain that would hide the vehicle. Other obstacles don't move the camera.</summary>
public sealed class TerrainSwing
{
    private const float CameraRadius = 0.6f; // slightly more than to the corners of the near plane
    private const float FirstSampleDistance = 2, SampleSpacing = 0.75f; // of checks behind the vehicle, in metres
    private const float MinDivisor = 0.01f; // in metres. Avoids a division by zero
    private const float SinkSpeed = 4;

    private float _swingRadians; // how far the terrain has swung the camera up, in radians

    /// <summary>Swings the camera up until the terrain doesn't hide the vehicle, and later slowly back.</summary>
    /// <param name="visiblePoint">The lowest point of the vehicle that has to be visible.</param>
    public Vector3 SwingOver(Terrain terrain, Vector3 cameraPosition, Vector3 visiblePoint, float seconds)
    {
        var toCamera = cameraPosition - visiblePoint;
        var horizontalDirection = toCamera with { Y = 0 };
        var backward = horizontalDirection / Math.Max(horizontalDirection.Length(), MinDivisor);
        var distance = Math.Max(toCamera.Length(), MinDivisor);

        // All angles are measured up from the horizontal.
        var cameraAngle = MathF.Asin(toCamera.Y / distance);
        var minAngle = GetMinAngle(terrain, visiblePoint, backward, distance);
        var minSwing = Math.Max(minAngle - cameraAngle, 0);
        // The camera swings up at once, but sinks back slowly.
        _swingRadians = Math.Max(minSwing, float.Lerp(_swingRadians, minSwing, Smoothing.GetFactor(SinkSpeed, seconds)));
        var newAngle = cameraAngle + _swingRadians;
        return visiblePoint + (backward * MathF.Cos(newAngle) + new Vector3(0, MathF.Sin(newAngle), 0)) * distance;
    }

    /// <summary>Lifts the camera out of the terrain below it and beside it.</summary>
    public static Vector3 KeepOutside(Terrain terrain, Vector3 cameraPosition) =>
        cameraPosition with { Y = Math.Max(cameraPosition.Y, GetMaxHeightAround(terrain, cameraPosition) + CameraRadius) };

    /// <summary>Returns the height of the highest terrain around the camera, which may be a slope beside it.</summary>
    private static float GetMaxHeightAround(Terrain terrain, Vector3 cameraPosition)
    {
        var (xOffset, zOffset) = (new Vector3(CameraRadius / 2, 0, 0), new Vector3(0, 0, CameraRadius / 2));
        return Math.Max(
            Math.Max(terrain.HeightAt(cameraPosition - xOffset), terrain.HeightAt(cameraPosition + xOffset)),
            Math.Max(terrain.HeightAt(cameraPosition - zOffset), terrain.HeightAt(cameraPosition + zOffset)));
    }

    /// <summary>Returns the lowest angle, in radians, from which the camera sees the vehicle over the terrain.</summary>
    private static float GetMinAngle(Terrain terrain, Vector3 visiblePoint, Vector3 backward, float cameraDistance)
    {
        var minAngle = -MathF.PI / 2;
        for (var sampleDistance = FirstSampleDistance; sampleDistance < cameraDistance; sampleDistance += SampleSpacing)
        {
            // The view widens from the vehicle to the camera, which needs its whole radius.
            var clearance = CameraRadius * sampleDistance / cameraDistance;
            var height = terrain.HeightAt(visiblePoint + backward * sampleDistance) + clearance - visiblePoint.Y;
            var angleOverTerrain = MathF.Atan2(height, sampleDistance);
            // At this angle, the camera is directly above this point of the terrain, which can't hide the vehicle then.
            var angleAbovePoint = MathF.Acos(sampleDistance / cameraDistance);
            minAngle = Math.Max(minAngle, Math.Min(angleOverTerrain, angleAbovePoint));
        }
        return minAngle;
    }
}
