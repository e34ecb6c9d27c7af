namespace Fenwaith.Game;

/// <summary>A barrel of a weapon, or a tube of a rocket launcher, with its effects.</summary>
public sealed partial class Barrel
{
    public Node? Muzzle { get; set; } // where shells leave the barrel. The barrel can't fire without it

    /// <summary>Nodes of the muzzle flash. Each shot switches them off and on again, which restarts their effects.</summary>
    public IReadOnlyList<Node> Flashes { get; set; } = [];

    /// <summary>Nodes of the muzzle flash in the sniper view. If there are none, <see cref="Flashes"/> is used.</summary>
    public IReadOnlyList<Node> SniperFlashes { get; set; } = [];

    /// <summary>The recoil of a barrel, or the rotation of several, which then share one animation.</summary>
    public Animator? ShotAnimation { get; set; }

    /// <summary>Seconds between the first barrel's shot and this barrel's shot, for a weapon without upgrades.</summary>
    public float DelaySeconds { get; set; }

    /// <summary>Number of this barrel on the vehicle. Other clients use it to show a shot from the correct barrel.</summary>
    public int Index { get; set; }

    /// <summary>Takes a shell from the pool, to fire it from this barrel. Returns null and logs an error if that's impossible.</summary>
    public Shell? TakeShell(ShellType shellType)
    {
        if (Muzzle == null)
        {
            Log.Error("GunLauncher.CreateShell failed - jointGunBarrel is null");
            return null;
        }
        var shell = PoolManager.Instance.GetPooledShell(shellType);
        if (shell == null) Log.Error("GunLauncher.CreateShell failed - instShell is null");
        return shell;
    }
}
