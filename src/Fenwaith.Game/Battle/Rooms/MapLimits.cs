namespace Fenwaith.Game;

/// <summary>Knows where on a map vehicles can be. Corrects positions that were extrapolated without regard to terrain and walls.</summary>
internal static class MapLimits
{
    /// <summary>Distance from a vehicle's centre to its front, in metres.</summary>
    private const float HalfVehicleLength = 2.5f;

    /// <summary>Vehicles can climb a surface if the Y of its normal is at least this.</summary>
    private const float MinClimbableNormalY = 0.6f;

    /// <summary>A vehicle at most this many metres above the terrain drives on it, and isn't in the air or on a bridge.</summary>
    private const float MaxHeightOnGround = 0.7f;

    /// <summary>Half the gravitational acceleration in m/s², for vehicles that drive over an edge.</summary>
    private const float HalfGravity = 4.9f;

    private static readonly int _obstacleLayerMask = 1 << GameLayers.Default;

    public static bool IsOnMap(Vector3 position)
    {
        const float maxMetresOffMap = 2, maxMetresBelowGround = 2, maxMetresAboveGround = 30;
        if (Terrain.Active is not { Width: > 0 } terrain) return true;
        var isWithinWidth = position.X > -maxMetresOffMap && position.X < terrain.Width + maxMetresOffMap;
        var isWithinLength = position.Z > -maxMetresOffMap && position.Z < terrain.Length + maxMetresOffMap;
        var height = position.Y - terrain.HeightAt(position);
        return isWithinWidth && isWithinLength && height > -maxMetresBelowGround && height < maxMetresAboveGround;
    }

    public static bool IsOnGround(Vector3 position) => GetHeightAboveGround(position) <= MaxHeightOnGround;
    public static float GetHeightAboveGround(Vector3 position) => position.Y - GetGroundHeight(position);
    public static float GetGroundHeight(Vector3 position) => Terrain.Active?.HeightAt(position) ?? position.Y;

    /// <summary>Limits a vehicle's movement, so that it follows the terrain and doesn't drive through walls.</summary>
    public static Vector3 LimitMovement(Vector3 start, Vector3 target, float seconds)
    {
        target = ClampBeforeWall(start, target);
        var height = IsOnGround(start) ? GetDrivingHeight(start, target, seconds) : GetFlyingHeight(start, target);
        return target with { Y = height };
    }

    /// <summary>The height of a vehicle that follows the terrain. If the terrain drops away, the vehicle falls.</summary>
    private static float GetDrivingHeight(Vector3 start, Vector3 target, float seconds)
    {
        var heightOnGround = GetGroundHeight(target) + GetHeightAboveGround(start);
        var fallHeight = MathF.Min(target.Y, start.Y) - HalfGravity * seconds * seconds;
        return MathF.Max(heightOnGround, fallHeight);
    }

    /// <summary>The height of a vehicle in the air or on a bridge. Below the terrain, nobody could hit it.</summary>
    private static float GetFlyingHeight(Vector3 start, Vector3 target)
    {
        var minHeight = MathF.Min(GetGroundHeight(target), start.Y);
        return MathF.Max(target.Y, minHeight);
    }

    private static Vector3 ClampBeforeWall(Vector3 start, Vector3 target)
    {
        var movement = target - start;
        var distance = movement.Length();
        if (distance < RemoteVehicleMotion.MinMovement) return target;
        var rayStart = start + Vector3.UnitY; // above kerbs, which don't stop a vehicle
        if (!Rays.Raycast(rayStart, movement, distance + HalfVehicleLength, _obstacleLayerMask, out var hit)) return target;
        var isStaticObstacle = hit.Collider is { IsVolume: false, Body: null };
        if (!isStaticObstacle || hit.Normal.Y > MinClimbableNormalY) return target;
        var excessDistance = distance + HalfVehicleLength - hit.Distance;
        return target - movement * MathF.Min(excessDistance / distance, 1);
    }
}
