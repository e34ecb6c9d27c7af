namespace Fenwaith.Game;

/// <summary>
/// Aim assist for battles with an <see cref="AssistedAimingController"/>. While the crosshair is close to a visible enemy, the player's gun
/// follows that enemy and leads its movement, and the camera follows slowly. The player can also lock on to an enemy, to keep aim assist on
/// it.
/// </summary>
public sealed class GunAimAssist(VehicleController ownVehicle, AimRays rays)
{
    private const float BarrelToleranceDegrees = 2; // at a larger angle, shells would visibly leave the barrel askew

    private readonly VisiblePointFinder _visiblePointFinder = new(rays);
    private readonly EnemyMarkers _markers = new(ownVehicle, rays);

    private AssistedAim _aim; // the result of the last update

    /// <summary>The point at which the gun should aim, or null if the crosshair isn't close enough to an enemy.</summary>
    public Vector3? Target => _aim.Target;

    /// <summary>The <see cref="Target"/>, or null if the barrel doesn't point at it yet.</summary>
    public Vector3? AimedTarget => _aim.Target is { } target && IsBarrelPointingAt(target) ? target : null;

    /// <param name="isOn">Whether the player has switched aim assist on. If not, enemies are only marked.</param>
    /// <param name="hud">Shows markers on enemies. Null in scenes without a battle screen.</param>
    public void Update(AssistedAimingController controller, in CrosshairView view, bool isOn, GameHudController? hud)
    {
        var enemy = EnemySelection.Update(controller, view);
        if (isOn && enemy != null && EnemySelection.IsCrosshairCloseTo(enemy, view))
            _aim = AimAt(enemy, controller.Settings, view);
        else _aim = default;
        view.Camera.Targets.AssistedEnemy = _aim.Enemy;

        if (hud != null) ShowMarkers(hud, controller, view);
        if (_aim.Enemy != null && _aim.IsBesideEnemy && controller.Settings.TurnsCamera)
            TurnCameraTowards(_aim.Enemy, controller.Settings.CameraTurnSpeed, view);
    }

    /// <summary>Aims at an enemy close to the crosshair. Returns no aim if the gun can't hit the enemy.</summary>
    private AssistedAim AimAt(VehicleController enemy, AimAssistSettings settings, in CrosshairView view)
    {
        var distance = Vector3.Distance(ownVehicle.Node.Position, enemy.LockPosition);
        if (distance < settings.MinDistance || _visiblePointFinder.FindPointOn(enemy) is not { } visiblePoint)
            return default;

        var sphere = enemy.GetOrCreateAimSphere(settings);
        sphere.Velocity.Update(sphere.Centre, isNewTarget: enemy != _aim.Enemy);
        sphere.MarkReachable();

        var isOnEnemy = view.EnemyUnderCrosshair != null;
        var isBesideEnemy = !isOnEnemy && view.PassesThrough(sphere.Centre, sphere.GetRadius(distance, ownVehicle.Stats.ViewRange));

        // The gun aims at exactly the spot under the crosshair, unless only the camera can see that spot.
        var gunTarget = isOnEnemy && rays.IsEnemyTowards(view.AimPoint) ? view.AimPoint : visiblePoint;

        var flightSeconds = distance / ownVehicle.Weapons.ShellSpeed;
        var leadOffset = settings.LeadsTargets ? sphere.Velocity.Value * flightSeconds : default;

        var isFast = sphere.Velocity.Kmh > settings.MinLeadMarkerKmh;
        // Closer to the enemy, the marker would only cover it.
        var isMarkerOutsideEnemy = leadOffset.Length() > sphere.Size / 2;
        var hasLeadMarker = settings.ShowsLeadMarker && isFast && isMarkerOutsideEnemy;

        // Further from the enemy, the player has to aim without help, but still sees the lead marker.
        Vector3? target = isOnEnemy || isBesideEnemy ? gunTarget + leadOffset : null;
        return new(enemy, target, leadOffset, hasLeadMarker, isBesideEnemy);
    }

    private void ShowMarkers(GameHudController hud, AssistedAimingController controller, in CrosshairView view)
    {
        if (_aim.Enemy != null && _aim.HasLeadMarker)
        {
            var centre = _aim.Enemy.LockPosition;
            var isBarrelAligned = AimedTarget != null;
            hud.AimMarkers.LeadMarker.Show(centre, centre + _aim.LeadOffset, controller.Settings.LeadMarkerSize, isBarrelAligned);
        }
        if (controller.Settings.MarksEnemies) _markers.Update(hud, controller, view, _aim);
    }

    private static void TurnCameraTowards(VehicleController enemy, float speed, in CrosshairView view)
    {
        var rotation = view.GetCameraStepTowards(enemy, speed);
        view.Camera.Turn(rotation.X, rotation.Y);
    }

    private bool IsBarrelPointingAt(Vector3 target) =>
        ownVehicle.Joints.Barrel is { } barrel
        && Rotations.DegreesBetween(barrel.Forward, target - barrel.Position) < BarrelToleranceDegrees;
}

/// <summary>Where aim assist lets the player's gun aim in one frame, in order to hit an enemy near the crosshair.</summary>
/// <param name="Enemy">The enemy near the crosshair that the gun can hit, or null if there is none.</param>
/// <param name="Target">The point at which the gun should aim, or null if the crosshair is too far from the enemy.</param>
/// <param name="LeadOffset">How far the enemy will have moved when a shell arrives.</param>
/// <param name="HasLeadMarker">Whether the lead marker is shown. It only appears if the enemy moves fast enough.</param>
/// <param name="IsBesideEnemy">Whether the crosshair is beside the enemy, but close enough for aim assist.</param>
public readonly record struct AssistedAim(
    VehicleController? Enemy, Vector3? Target, Vector3 LeadOffset, bool HasLeadMarker, bool IsBesideEnemy);
