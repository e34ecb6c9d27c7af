namespace Fenwaith.Game;

/// <summary>
/// Finds a point on an enemy that the player's gun can hit: the centre or, if that is behind cover, the top. The result is cached for a
/// moment, because raycasts are expensive.
/// </summary>
public sealed class VisiblePointFinder(AimRays rays)
{
    private const float CentreHeightFactor = 1; // height of an enemy's centre, as a multiple of the height of its lock point
    private const float TopHeightFactor = 1.6f; // height of the top of an enemy, as a multiple of the height of its lock point
    private const float SecondsBetweenChecks = 0.05f;

    private VehicleController? _checkedEnemy;
    private float? _visibleHeight;
    private double _nextCheckTime;

    public Vector3? FindPointOn(VehicleController enemy)
    {
        if (enemy != _checkedEnemy || Clock.Now >= _nextCheckTime)
        {
            _checkedEnemy = enemy;
            _nextCheckTime = Clock.Now + SecondsBetweenChecks;
            _visibleHeight = FindVisibleHeight(enemy);
        }
        return _visibleHeight is { } height ? GetPointAt(enemy, height) : null;
    }

    private float? FindVisibleHeight(VehicleController enemy)
    {
        if (rays.IsEnemyTowards(GetPointAt(enemy, CentreHeightFactor))) return CentreHeightFactor;
        return rays.IsEnemyTowards(GetPointAt(enemy, TopHeightFactor)) ? TopHeightFactor : null;
    }

    private static Vector3 GetPointAt(VehicleController enemy, float height)
    {
        if (enemy.TargetLockPoint is not { } lockPoint) return enemy.LockPosition;
        return enemy.Node.ToWorld(lockPoint.LocalPosition * height);
    }
}
