namespace Fenwaith.Game;

// Aim help for the player: it chooses the vehicle nearest to the line of sight. Where a battle helps to aim, the gun turns there and the
// camera follows; elsewhere the camera turns, and the gun follows.
public partial class VehicleController
{
    private const float HelpPace = 25;

    /// <summary>Degrees beside the sight within which enemies are marked.</summary>
    private const float WidestMark = 80;

    /// <summary>Degrees by which another one must be nearer to the sight, so that nothing jumps between two.</summary>
    private const float Loyalty = 1;

    /// <summary>Seconds from the look at one of them to that at the next.</summary>
    private const float LooksEvery = 0.05f;

    private readonly AimAssistance _assistance;
    private int _lookedAt;
    private double _looksAgainAt;

    /// <summary>The volume in which the player's sight counts as on this enemy.</summary>
    public AimingTrigger? AssistedAimingTrigger { get; private set; }

    /// <summary>Degrees beside the sight within which a vehicle is chosen.</summary>
    public float minAngleForAutomaticGunSight { get; set; } = 15;

    /// <summary>Help holds the player's camera; gun and turret then need no time. Bots never have that.</summary>
    private bool IsAimHelped => isMine && !ExternalTurretControl && gameManager?.playerCamera is { IsAutoAim: true };

    /// <summary>Measures the enemies when the battle starts. Who comes later is measured when he is first seen.</summary>
    public void SetAssistedColliders()
    {
        if (gameManager == null || AssistedAimingController.Instance is not { UseAssistedAiming: true } settings) return;
        foreach (var enemy in gameManager.GetEnemyLiveTank()) enemy.SetAssistetTrigger(settings);
    }

    public AimingTrigger SetAssistetTrigger(AssistedAimingController settings) => AssistedAimingTrigger ??= new(this, settings);

    /// <summary>Where the gun rises and the turret turns to in place of a point: to the enemy whom aim help has.</summary>
    public Vector3 GetElevateNearestTank(Vector3 point) => _assistance.Target ?? point;

    /// <inheritdoc cref="GetElevateNearestTank"/>
    public Vector3 GetRotateNearestTank(Vector3 point) => _assistance.Target ?? point;

    /// <summary>The help of one frame.</summary>
    /// <param name="gunSightHitPoint">What the sight points at.</param>
    public void SetGunSightToNearestTank(Vector3 gunSightHitPoint)
    {
        if (gameManager is not { IsGameStarted: true, playerCamera: { } view }) return;
        // With every kind of help: a tree before him turns to glass.
        view.NearestTankToOTM = Nearest(view, gunSightHitPoint, enemiesOnly: false, out _);
        var help = UserSettings.Instance.AutomaticGunSight;
        if (AssistedAimingController.Instance is { UseAssistedAiming: true } settings)
        {
            Assist(settings, view, gunSightHitPoint, isHelping: help != AutoAimSwitcher.Off);
            return;
        }
        if (help == AutoAimSwitcher.HeightOnly) SetGunSightToNearestTankVerticalOnly(gunSightHitPoint);
        else if (help != AutoAimSwitcher.Off) Follow(view, gunSightHitPoint);
    }

    public void SetGunSightToNearestTankVerticalOnly(Vector3 gunSightHitPoint)
    {
        if (gameManager?.playerCamera is not { } view) return;
        var nearest = Nearest(view, gunSightHitPoint, enemiesOnly: true, out var angle);
        if (nearest == null || angle > minAngleForAutomaticGunSight)
        {
            view.RestartAutoaim();
            view.SelectedAssistedAimTank = null;
            return;
        }
        view.SelectedAssistedAimTank = nearest;
        view.IsAutoAim = true;
        view.UpdateCameraPositionBySemiAim(TurnTo(nearest, view, gunSightHitPoint).Y);
    }

    /// <summary>The gun finds the enemy by itself, and the view comes after it slowly. Switched off, enemies are only marked.</summary>
    private void Assist(AssistedAimingController settings, PlayerCamera view, Vector3 sightPoint, bool isHelping)
    {
        var seen = IsEnemyTankInGunSight(gunSightHit) ? VehicleAt(gunSightHit) : null;
        var enemy = ChooseEnemy(settings.StaticVisual, view, sightPoint, seen);
        var isAimedAt = seen == null ? IsWithin(minAngleForAutomaticGunSight, enemy, view, sightPoint) : seen == enemy;
        var isBeside = _assistance.Work(settings, view, isHelping && isAimedAt ? enemy : null, sightPoint, isInSight: seen != null);
        if (settings.StaticVisual.UseStaticVisual) MarkEnemies(settings, view, sightPoint);
        if (!isBeside || !settings.MoveStretchingReticleToRotobotCenter) return;
        var turn = TurnTo(enemy!, view, sightPoint, settings.StretchingReticleSpeed);
        view.UpdateCameraPositionByAutoAim(turn.X, turn.Y);
    }

    /// <summary>Whom the player has locked; else who is in his sight, or nearest to it, even too far beside it for a ring.</summary>
    private VehicleController? ChooseEnemy(
        StaticAssistedAimingVisual visual, PlayerCamera view, Vector3 sightPoint, VehicleController? seen)
    {
        visual.IsLocked &= view.NearestTank is { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (visual.IsLocked) return view.NearestTank;
        var enemy = seen ?? Nearest(view, sightPoint, enemiesOnly: true, out _);
        var widest = visual.UseLockOnStyle ? WidestMark : minAngleForAutomaticGunSight;
        view.NearestTank = enemy == seen || IsWithin(widest, enemy, view, sightPoint) ? enemy : null;
        return enemy;
    }

    private static bool IsWithin(float degrees, VehicleController? enemy, PlayerCamera view, Vector3 sightPoint) =>
        enemy != null && AngleTo(enemy, view, sightPoint) <= degrees;

    /// <summary>
    /// Those whom the player sees and his gun can reach. To find out costs rays, so it is done for one of them at a time.
    /// </summary>
    private void MarkEnemies(AssistedAimingController settings, PlayerCamera view, Vector3 sightPoint)
    {
        if (GameGuiManager.Instance?.gameHudController is not { } screen) return;
        var visual = settings.StaticVisual;
        var all = gameManager!.GetAllTankControllers();
        var isLooking = Clock.Now >= _looksAgainAt;
        var inView = 0;
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i] is not { IsEnemy: true, IsDestroyed: false, IsCulled: false, TargetLockPoint: not null } enemy) continue;
            var isNearest = enemy == view.NearestTank;
            var isLocked = isNearest && visual.IsLocked;
            if (!isLocked && AngleTo(enemy, view, sightPoint) > WidestMark) continue;
            var volume = enemy.SetAssistetTrigger(settings);
            var isLookedAt = inView++ == _lookedAt && isLooking;
            if (isLookedAt && IsFirstFrom(jointGunBarrel, enemy) && IsFirstFrom(view.Node, enemy)) volume.SetReachable();
            var distance = Vector3.Distance(Node.Position, enemy.Node.Position);
            if (distance <= visual.MinVisibilityDistance || !(volume.IsReachable || isLocked)) continue;
            var radius = volume.ColliderSize(distance, viewRange);
            var hasRing = isLocked || (isNearest && _assistance.Target != null);
            var hasMark = visual.UseOtherMarker && !(isNearest && _assistance.ShowsLead);
            if (hasRing) screen.assistedStaticAiming?.Activate(enemy, radius, distance, isLocked);
            else if (hasMark) screen.ActivateOtherAiming(enemy, radius, distance);
        }
        if (!isLooking) return;
        _lookedAt = _lookedAt + 1 < inView ? _lookedAt + 1 : 0;
        _looksAgainAt = Clock.Now + LooksEvery;

        bool IsFirstFrom(Node? from, VehicleController enemy) => EnemyTowards(enemy.LockPosition, from) == enemy;
    }

    /// <summary>
    /// A chosen vehicle is followed until it is gone. One that the player turned away from is left alone while it is near the sight.
    /// </summary>
    private void Follow(PlayerCamera view, Vector3 sightPoint)
    {
        var isLost = view.SelectedAutoAimTank is not { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (view.IsAutoAim && isLost) view.RestartAutoaim();
        if (!view.IsAutoAim)
        {
            if (view.SelectedAutoAimTank is { } left)
            {
                if (AngleTo(left, view, sightPoint) > minAngleForAutomaticGunSight) view.SelectedAutoAimTank = null;
                else return;
            }
            var nearest = Nearest(view, sightPoint, enemiesOnly: true, out var angle);
            if (nearest == null || angle > minAngleForAutomaticGunSight) return;
            view.SelectedAutoAimTank = nearest;
            view.IsAutoAim = true;
        }
        var turn = TurnTo(view.SelectedAutoAimTank!, view, sightPoint);
        view.UpdateCameraPositionByAutoAim(turn.X, turn.Y);
    }

    /// <summary>Of those at the same angle the first one of the battle's list, without the one that the camera follows.</summary>
    private VehicleController? Nearest(PlayerCamera view, Vector3 sightPoint, bool enemiesOnly, out float best)
    {
        VehicleController? nearest = null;
        best = float.MaxValue;
        var all = gameManager!.GetAllTankControllers();
        for (var i = 0; i < all.Count; i++)
        {
            var vehicle = all[i];
            if (vehicle == this || vehicle.CameraTarget == view.Target) continue;
            if (vehicle is { TargetLockPoint: null } or { IsDestroyed: true } or { IsCulled: true }) continue;
            if (enemiesOnly && !vehicle.IsEnemy) continue;
            var angle = AngleTo(vehicle, view, sightPoint);
            if (enemiesOnly && vehicle == view.NearestTank) angle -= Loyalty;
            if (angle < best) (nearest, best) = (vehicle, angle);
        }
        return nearest;
    }

    private static float AngleTo(VehicleController vehicle, PlayerCamera view, Vector3 sightPoint)
    {
        var eye = view.Node.Position;
        return vehicle.TargetLockPoint is { } target ? Turns.Degrees(sightPoint - eye, target.Position - eye) : HalfTurn;
    }

    /// <summary>Degrees to the right and upwards that the camera turns in this frame.</summary>
    private static Vector2 TurnTo(VehicleController vehicle, PlayerCamera view, Vector3 sightPoint, float pace = HelpPace)
    {
        var eye = view.Node.Position;
        var now = Turns.ToAngles(Turns.Looking(sightPoint - eye, Vector3.UnitY));
        var wanted = Turns.ToAngles(Turns.Looking(vehicle.TargetLockPoint!.Position - eye, Vector3.UnitY));
        var toRight = MathUtils.ClampAngleWithin180(wanted.Y - now.Y);
        var upwards = MathUtils.ClampAngleWithin180(now.X - wanted.X);
        return new Vector2(toRight, upwards) * MathUtils.ShareOfWay(pace, Clock.Delta);
    }
}
