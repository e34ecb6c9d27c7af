namespace Fenwaith.Game;

/// <summary>Stands between a vehicle and its weapons. This plain one only leads the reticle; <see cref="ShootingControl"/> has weapons.</summary>
public class GunLauncher : OptimBehaviour
{
    private const float MaxRaycastDistance = 2000, ReticlePace = 10, AutoAimPace = 1000;

    /// <summary>Units of the screen: nearer to the sight's middle the reticle rests there; farther to go it opens.</summary>
    private const float SnapsWithin = 14, OpensFrom = 10;

    protected VehicleController? tankController { get; private set; }

    private static GunSightIndicator? Reticle => GameGuiManager.Instance?.gameHudController.gunSightIndicator;

    /// <summary>Again whenever weapons were placed.</summary>
    public virtual void Setup(VehicleController tankController, float shotsPerMinute) => this.tankController = tankController;

    public virtual void StopFire() { }
    public virtual void StopFire(WeaponType weaponType) => StopFire();

    /// <summary>Fires at a point.</summary>
    public virtual void FireShell(Node jointGunBarrel, Vector3 toTarget) { }

    /// <summary>Fires at what the gun points at.</summary>
    public virtual void FireShell(Node jointGunBarrel, int shotInBurst) { }
    public virtual void FireShell(Node jointGunBarrel, int shotInBurst, WeaponType weaponType) => FireShell(jointGunBarrel, shotInBurst);

    public virtual bool IsReloadingShell() => false;
    public virtual float GetReloadTimeRemaining() => 0;
    public virtual float GetRemainingTimeToContinuousFire() => 0;
    public virtual float GetReloadTime() => 0;

    /// <summary>Leads the reticle to where the barrel points by now.</summary>
    /// <param name="gunSightPos">The sight's middle, in pixels.</param>
    public void UpdateGunSightIndicatorPosition(float deltaTime, Camera camera, Node joinGunBarrel, Vector3 gunSightPos)
    {
        if (tankController == null || GameGuiManager.Instance is not { } screen) return;
        if (!Rays.First(joinGunBarrel.Position, joinGunBarrel.Forward, MaxRaycastDistance, tankController.RaycastLayers, out var hit)) return;
        var (from, to) = (Flat(screen.GetGunSighIndicatorPosition()), Flat(camera.ToScreen(hit.Point)));
        if (Vector2.Distance(to, Flat(gunSightPos)) <= SnapsWithin) to = Flat(gunSightPos);
        var pace = GameManager.Instance?.playerCamera is { IsAutoAim: true } ? AutoAimPace : ReticlePace;
        screen.SetGunSighIndicatorToPosition(new(Vector2.Lerp(from, to, MathUtils.ShareOfWay(pace, deltaTime)), 0));
        screen.SetMoveAspectGunSinghtIndicator(MathF.Abs(from.X - to.X) > OpensFrom ? 1 : 0);
    }

    public void SetBasicColorGunSightIndicator() => Reticle?.SetBasicColor();
    public void SetTargetColorGunSightIndicator() => Reticle?.SetTargetColor();
    public bool IsTargetColor() => Reticle?.IsTargetColor() == true;

    private static Vector2 Flat(Vector3 pixel) => new(pixel.X, pixel.Y);
}
