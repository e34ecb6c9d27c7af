namespace Fenwaith.Game;

/// <summary>
/// Connects a vehicle with its weapons. This base class controls a single gun, while <see cref="ShootingControl"/> controls all weapons of
/// the vehicle.
/// </summary>
public class GunLauncher : OptimBehaviour
{
    private const float MaxRaycastDistance = 2000, ReticleSpeed = 10, AutoAimReticleSpeed = 1000;

    /// <summary>Distance from the centre of the crosshair within which the reticle snaps to the centre, in pixels.</summary>
    private const float SnapDistance = 14;

    /// <summary>The reticle opens if it has to move farther sideways than this, in pixels.</summary>
    private const float OpenDistance = 10;

    private static readonly Color _debugLineColor = 0x3F7DEB;

    /// <summary>The gun to control. If null, only the reticle is updated.</summary>
    public Weapon? Gun { get; init; }

    protected VehicleController? tankController { get; private set; }

    /// <summary>The weapon whose reload time is shown on the screen.</summary>
    protected virtual Weapon? DisplayedWeapon => Gun;

    private static GunSightIndicator? Reticle => GameGuiManager.Instance?.GunSights.Reticle;

    /// <summary>Connects the weapons with the vehicle. Called again whenever weapons have been replaced.</summary>
    public virtual void Setup(VehicleController tankController, float shotsPerMinute)
    {
        this.tankController = tankController;
        Gun?.Setup(tankController, this);
    }

    public override void OnFrame() => Gun?.Update();

    public virtual void StopFire() => Gun?.StopFire();
    public virtual void StopFire(WeaponType weaponType) => StopFire();

    /// <summary>Fires the gun at a point.</summary>
    public virtual void FireShell(Node jointGunBarrel, Vector3 target) => Gun?.FireShell(target, with_new_action: true);

    /// <summary>Fires the gun at the point it is aimed at.</summary>
    public virtual void FireShell(Node jointGunBarrel, int shotInBurst)
    {
        if (Gun?.CanFire() == true) Gun.FireShell(with_new_action: true);
    }

    public virtual void FireShell(Node jointGunBarrel, int shotInBurst, WeaponType weaponType) =>
        FireShell(jointGunBarrel, shotInBurst);

    public void FireShellRocket(Node jointGunBarrel, int shotInBurst, VehicleController target) =>
        FireShell(jointGunBarrel, target.LockPosition);

    public bool IsReloadingShell() => DisplayedWeapon?.IsReloadingShell() == true;
    public float GetReloadTimeRemaining() => DisplayedWeapon?.GetReloadTimeRemaining() ?? 0;
    public float GetRemainingTimeToContinuousFire() => DisplayedWeapon?.GetRemainingTimeToContinuousFire() ?? 0;
    public float GetReloadTime() => DisplayedWeapon?.GetReloadTime() ?? 0;

    /// <summary>Moves the reticle towards the point that the barrel aims at.</summary>
    /// <param name="crosshairPosition">The centre of the crosshair, in pixels.</param>
    public void UpdateGunSightIndicatorPosition(float deltaTime, Camera camera, Node gunBarrel, Vector3 crosshairPosition)
    {
        if (tankController == null || Reticle is not { } reticle) return;
        var (muzzle, direction) = (gunBarrel.Position, gunBarrel.Forward);
        if (!Rays.Raycast(muzzle, direction, MaxRaycastDistance, tankController.AimRays.LayerMask, out var hit)) return;
        if (AppManager.IsDebugRays) DebugLine.Draw(muzzle, hit.Point, _debugLineColor);
        var (oldPosition, newPosition) = (ToVector2(reticle.Node.Position), ToVector2(camera.ToScreen(hit.Point)));
        if (Vector2.Distance(newPosition, ToVector2(crosshairPosition)) <= SnapDistance) newPosition = ToVector2(crosshairPosition);
        var speed = GameManager.Instance?.playerCamera is { IsAutoAim: true } ? AutoAimReticleSpeed : ReticleSpeed;
        reticle.Node.Position = new(Vector2.Lerp(oldPosition, newPosition, Smoothing.GetFactor(speed, deltaTime)), 0);
        reticle.Spread.IsGunTurning = MathF.Abs(oldPosition.X - newPosition.X) > OpenDistance;
    }

    public void SetBasicColorGunSightIndicator() => Reticle?.IsOnEnemy = false;
    public void SetTargetColorGunSightIndicator() => Reticle?.IsOnEnemy = true;
    public bool IsTargetColor() => Reticle is { IsOnEnemy: true };

    private static Vector2 ToVector2(Vector3 screenPoint) => new(screenPoint.X, screenPoint.Y);
}
