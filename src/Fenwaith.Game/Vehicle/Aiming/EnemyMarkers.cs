namespace Fenwaith.Game;

/// <summary>Marks enemies that the player can see and hit: the selected one with a ring, the others with small markers.</summary>
public sealed class EnemyMarkers(VehicleController ownVehicle, AimRays rays)
{
    /// <summary>Largest angle from the crosshair at which enemies are marked, in degrees.</summary>
    public const float MaxAngle = 80;

    private const float SecondsBetweenChecks = 0.05f; // each check takes raycasts, and only covers one enemy

    private int _checkedEnemyIndex; // index of the enemy that is checked next, among those near the crosshair
    private double _nextCheckTime;

    /// <param name="aim">What aim assist does with the selected enemy.</param>
    public void Update(GameHudController hud, AssistedAimingController controller, in CrosshairView view, in AssistedAim aim)
    {
        var isCheckDue = Clock.Now >= _nextCheckTime;
        var enemyCount = 0;
        foreach (var vehicle in view.Vehicles)
        {
            if (vehicle is not { IsEnemy: true, IsDestroyed: false, IsCulled: false, TargetLockPoint: not null })
                continue;
            AssistedAim? ownAim = vehicle == view.Camera.Targets.LockableEnemy ? aim : null;
            var isLocked = ownAim != null && controller.IsEnemyLocked;
            if (!isLocked && view.GetAngleTo(vehicle) > MaxAngle) continue;
            var sphere = vehicle.GetOrCreateAimSphere(controller.Settings);
            if (isCheckDue && enemyCount == _checkedEnemyIndex) CheckLineOfSight(vehicle, sphere, view.Camera.Node);
            enemyCount++;
            if (isLocked || sphere.IsReachable) ShowMarker(hud, controller, vehicle, sphere, ownAim);
        }
        if (!isCheckDue) return;
        _checkedEnemyIndex = _checkedEnemyIndex + 1 < enemyCount ? _checkedEnemyIndex + 1 : 0;
        _nextCheckTime = Clock.Now + SecondsBetweenChecks;
    }

    private void CheckLineOfSight(VehicleController enemy, AimingTrigger sphere, Node camera)
    {
        if (IsVisibleFrom(ownVehicle.Joints.Barrel, enemy) && IsVisibleFrom(camera, enemy)) sphere.MarkReachable();
    }

    private bool IsVisibleFrom(Node? origin, VehicleController enemy) =>
        rays.FindFirstEnemyTowards(enemy.LockPosition, origin) == enemy;

    /// <param name="aim">What aim assist does with this enemy. Null if it isn't the selected one.</param>
    private void ShowMarker(
        GameHudController hud, AssistedAimingController controller, VehicleController enemy, AimingTrigger sphere, AssistedAim? aim)
    {
        var distance = Vector3.Distance(ownVehicle.Node.Position, enemy.Node.Position);
        if (distance <= controller.Settings.MinMarkerDistance) return;
        var size = sphere.GetMarkerSize(distance, ownVehicle.Stats.ViewRange);
        var isLocked = aim != null && controller.IsEnemyLocked;
        if (isLocked || aim is { Target: not null }) hud.AimMarkers.TargetRing.Show(enemy, size, distance, isLocked);
        else if (controller.Settings.MarksOtherEnemies && aim is not { HasLeadMarker: true })
            hud.AimMarkers.OtherEnemies.Show(enemy, size, distance);
    }
}
