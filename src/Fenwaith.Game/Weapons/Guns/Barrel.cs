namespace Fenwaith.Game;

/// <summary>A barrel of a weapon, with its effects.</summary>
public sealed class Barrel
{
    /// <summary>Nodes of the muzzle flash. Each shot switches them off and on again, which restarts their effects.</summary>
    public IReadOnlyList<Node> EffectProperties { get; set; } = [];

    /// <summary>Nodes of the muzzle flash in the sniper view. If there are none, <see cref="EffectProperties"/> is used.</summary>
    public IReadOnlyList<Node> SniperEffectProperties { get; set; } = [];

    public Node? shellLauncher { get; set; }

    /// <summary>The animation of the recoil. Rotating barrels share one animation.</summary>
    public Animator? gunRecoilAnim { get; set; }

    /// <summary>Seconds between the first barrel's shot and this barrel's shot, for a weapon without upgrades.</summary>
    public float timeDelay { get; set; }

    /// <summary>Number of this barrel on the vehicle. Other clients use it to show a shot from the correct barrel.</summary>
    public int barrelIndex { get; set; }

    /// <summary>Takes a shell from the pool, to fire it from this barrel. Returns null and logs an error if that's impossible.</summary>
    public Shell? TakeShell(ShellType shellType)
    {
        if (shellLauncher == null)
        {
            Log.Error("GunLauncher.CreateShell failed - jointGunBarrel is null");
            return null;
        }
        var shell = PoolManager.Instance.GetPooledShell(shellType);
        if (shell == null) Log.Error("GunLauncher.CreateShell failed - instShell is null");
        return shell;
    }
}
