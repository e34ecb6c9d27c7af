namespace Fenwaith.Game;

/// <summary>Selects the enemy with which aim assist helps the player's gun.</summary>
internal static class EnemySelection
{
    /// <summary>Selects the enemy that the player has locked on to or, without a lock, the one closest to the crosshair.</summary>
    public static VehicleController? Update(AssistedAimingController controller, in CrosshairView view)
    {
        var targets = view.Camera.Targets;
        var canKeepLock = targets.LockableEnemy is { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (!canKeepLock) controller.IsEnemyLocked = false;
        if (controller.IsEnemyLocked) return targets.LockableEnemy;
        var enemy = view.EnemyUnderCrosshair ?? view.FindNearestEnemy(out _);
        var canBeLocked = enemy != null && CanBeLocked(enemy, controller.Settings, view);
        targets.LockableEnemy = canBeLocked ? enemy : null;
        return enemy;
    }

    public static bool IsCrosshairCloseTo(VehicleController enemy, in CrosshairView view)
    {
        if (enemy == view.EnemyUnderCrosshair) return true;
        // The player then aims at the other one, even if this one is locked.
        var isOnOtherEnemy = view.EnemyUnderCrosshair != null;
        return !isOnOtherEnemy && view.IsWithinAngle(enemy, view.MaxAssistAngle);
    }

    private static bool CanBeLocked(VehicleController enemy, AimAssistSettings settings, in CrosshairView view)
    {
        var maxAngle = settings.CanLockDistantEnemies ? EnemyMarkers.MaxAngle : view.MaxAssistAngle;
        return enemy == view.EnemyUnderCrosshair || view.IsWithinAngle(enemy, maxAngle);
    }
}
