namespace Fenwaith.Game;

/// <summary>A weapon on a vehicle, with the numbers that the vehicle gave it. A held trigger fires whenever it is loaded.</summary>
public class Weapon : Component
{
    private const float SightMetres = 2000, inaccuracyCoef = 0.025f, minInaccuracyCoef = 0.07f;

    private VehicleController? tankController;
    private double _loadedAt;

    public int WeaponId { get; set; }
    public int shellDamageMin { get; set; } = 30;
    public int shellDamageMax { get; set; } = 90;
    public float shotsPerMinute { get; set; } = 1;

    /// <summary>Seconds.</summary>
    public float shellReloadTime { get; set; } = 3;

    /// <summary>Metres a second.</summary>
    public float shellSpeed { get; set; } = 1000;
    public int Capacity { get; set; } = 5;
    public ShellType shellType { get; set; }
    public StretchingReticleSettings stretchingReticleSettings { get; set; } = new();

    /// <summary>Seen at the muzzle with each shot; it plays as it comes on.</summary>
    public Node? Flash { get; set; }
    public Speaker? GunshotSound { get; set; }

    /// <summary>The trigger is held.</summary>
    public bool IsFiring { get; private set; }

    public void Setup(VehicleController tankCtrl)
    {
        tankController = tankCtrl;
        if (shotsPerMinute > 0) shellReloadTime = 60 / shotsPerMinute;
        else FWDebug.LogError($"{tankCtrl.Node.Name} can't fire: {Node.Name} has no shots a minute.");
    }

    public void Fire() => IsFiring = true;
    public void StopFire() => IsFiring = false;

    public bool IsReloadingShell() => Clock.Now < _loadedAt;
    public float GetReloadTimeRemaining() => (float)Math.Clamp(_loadedAt - Clock.Now, 0, shellReloadTime);

    public override void Frame()
    {
        if (IsFiring && tankController is { IsLocal: true, IsDestroyed: false } && shotsPerMinute > 0 && GameManager.Instance is { IsGameOver: false } && !IsReloadingShell()) FireShell();
    }

    /// <summary>Fires at what the barrel points at; at the open sky there is nothing to fire at.</summary>
    private void FireShell()
    {
        if (tankController!.GetJointGunBarrel() is not { } barrel || !Rays.First(barrel.Position, barrel.Forward, SightMetres, GameLayerUtils.GetTankRaycastLayerMask(), out var sight)) return;
        var aim = sight.Point;
        if (tankController.isMine) aim += RandomInSphere() * sight.Distance * stretchingReticleSettings.shellDispersion * inaccuracyCoef * minInaccuracyCoef;
        FireShell(aim);
    }

    public void FireShell(Vector3 toTarget)
    {
        if (tankController == null) return;
        _loadedAt = Clock.Now + shellReloadTime;
        if (PoolManager.Instance.GetPooledShell(shellType) is not { } shell)
        {
            FWDebug.LogError("GunLauncher.CreateShell failed - instShell is null");
            return;
        }
        shell.Setup(this, tankController, Node.Position, shellSpeed, toTarget);
        shell.PlaySound();
        if (Flash != null)
        {
            Flash.IsOn = false;
            Flash.IsOn = true;
        }
        GunshotSound?.Play();
    }

    private static Vector3 RandomInSphere()
    {
        Vector3 point;
        do point = MathUtils.RandomVector3(-1, 1);
        while (point.LengthSquared() > 1);
        return point;
    }
}
