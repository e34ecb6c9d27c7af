namespace Fenwaith.Game;

/// <summary>Marks enemies that the player can see and hit: the selected one with a ring, the others with small markers.</summary>
public sealed class EnemyMarkers(VehicleController ownVehicle, AimRays rays)
{
    /// <summary>Largest angle from the crosshair at which enemies are marked, in degrees.</summary>
    public const float MaxAngle = 80;

    /// <summary>Seconds between two line-of-sight checks. They take raycasts, so each of them only checks one enemy.</summary>
    private const float SecondsBetweenChecks = 0.05f;
    private int _checkedEnemyIndex; // index of the enemy that is checked next, among those near the crosshair
    private double _nextCheckTime;

    /// <param name="aim">What aim assist does with the selected enemy.</param>
    public void Update(GameHudController hud, AssistedAimingController settings, in CrosshairView view, in AssistedAim aim)
    {
        var vehicles = view.Vehicles;
        var (visual, selectedEnemy) = (settings.StaticVisual, view.Camera.Targets.NearestEnemy);
        var isCheckDue = Clock.Now >= _nextCheckTime;
        var enemyCount = 0;
        for (var i = 0; i < vehicles.Count; i++)
        {
            if (vehicles[i] is not { IsEnemy: true, IsDestroyed: false, IsCulled: false, TargetLockPoint: not null } enemy) continue;
            var isSelected = enemy == selectedEnemy;
            var isLocked = isSelected && visual.IsLocked;
            if (!isLocked && view.GetAngleTo(enemy) > MaxAngle) continue;
            var trigger = enemy.GetOrCreateAimingTrigger(settings);
            var isChecked = enemyCount++ == _checkedEnemyIndex && isCheckDue;
            if (isChecked && IsVisibleFrom(ownVehicle.Joints.Barrel, enemy) && IsVisibleFrom(view.Camera.Node, enemy))
                trigger.MarkReachable();
            var distance = Vector3.Distance(ownVehicle.Node.Position, enemy.Node.Position);
            if (distance <= visual.MinVisibilityDistance || !(trigger.IsReachable || isLocked)) continue;
            var markerSize = trigger.ColliderSize(distance, ownVehicle.Stats.ViewRange);
            var hasRing = isLocked || (isSelected && aim.Target != null);
            var hasMarker = visual.UseOtherMarker && !(isSelected && aim.HasLeadMarker);
            if (hasRing) hud.assistedStaticAiming.Show(enemy, markerSize, distance, isLocked);
            else if (hasMarker) hud.AimMarkers.OtherEnemies.Show(enemy, markerSize, distance);
        }
        if (!isCheckDue) return;
        _checkedEnemyIndex = _checkedEnemyIndex + 1 < enemyCount ? _checkedEnemyIndex + 1 : 0;
        _nextCheckTime = Clock.Now + SecondsBetweenChecks;
    }

    private bool IsVisibleFrom(Node? origin, VehicleController enemy) => rays.FindFirstEnemyTowards(enemy.LockPosition, origin) == enemy;
}
