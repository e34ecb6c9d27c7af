namespace Fenwaith.Game;

/// <summary>Pools the shells, hit effects and sounds of a battle, so that firing doesn't create new objects.</summary>
public sealed class PoolManager
{
    private static readonly Dictionary<ShellType, (string Path, int InitialCount, int MaxCount)> _shellTemplates = new()
    {
        [ShellType.RedProjectile] =       ("UNITS/Shells/GunShell", 60, 100),
        [ShellType.RedMediumProjectile] = ("UNITS/Shells/GunShellMED", 10, 50),
        [ShellType.RedLaser] =            ("UNITS/Shells/LaserShell", 30, 50),
        [ShellType.RedMediumLaser] =      ("UNITS/Shells/LaserShellMED", 10, 50),
        [ShellType.rocket] =              ("UNITS/Shells/RocketShell", 10, 50),
    };

    private static readonly Dictionary<ExplosionEnum, string> _effectTemplates = new()
    {
        [ExplosionEnum.CartridgeHitGround] = "UNITS/Effects/GroundHit001_effect",
        [ExplosionEnum.CartridgeHitSceneObject] = "UNITS/Effects/SceneObjectHit_effect",
        [ExplosionEnum.CartridgeHitWater] = "UNITS/Effects/WaterHit_effect",
        [ExplosionEnum.CartridgeHitLava] = "UNITS/Effects/LavaHit_effect",
        [ExplosionEnum.CartridgeRobotHitRicochet] = "UNITS/Effects/RobotRicochet_effect",
        [ExplosionEnum.CartridgeRobotHitPenetration] = "UNITS/Effects/RobotHit_effect",
        [ExplosionEnum.CartridgeRocketHit] = "UNITS/Effects/RocketObjectHit_effect",
    };

    private const int InitialEffects = 2, MaxEffects = 50, InitialClips = 2, MaxClips = 30;

    private static PoolManager? _instance;
    private readonly Dictionary<ShellType, ObjectPoolScript<Shell>> _shells = [];
    private readonly Dictionary<ExplosionEnum, ObjectPoolScript<Explosion>> _effects = [];
    private ObjectPoolScript<PlayAudioClip>? clipPool;

    static PoolManager() => GameHost.GameStarting += static () => _instance = null;

    public static PoolManager Instance => _instance ??= new();

    /// <summary>
    /// Recreates all pools at the start of a battle, one per frame. A pool that is needed earlier is created immediately.
    /// </summary>
    public IEnumerator<Wait> SetUp()
    {
        CleanUp();
        foreach (var shellType in _shellTemplates.Keys)
        {
            yield return Wait.ForFrames(1);
            if (!_shells.ContainsKey(shellType)) SetUpShellPool(shellType);
        }
        foreach (var explosionType in _effectTemplates.Keys)
        {
            yield return Wait.ForFrames(1);
            if (!_effects.ContainsKey(explosionType)) SetUpExploPool(explosionType);
        }
        if (clipPool == null) SetUpClipPool();
    }

    /// <summary>Takes a shell from its pool. Returns null for a type without a template.</summary>
    public Shell? GetPooledShell(ShellType shellType) =>
        (_shells.GetValueOrDefault(shellType) ?? SetUpShellPool(shellType))?.GetPooledObject();

    public Explosion? GetPooledExplosion(ExplosionEnum explosionType) =>
        (_effects.GetValueOrDefault(explosionType) ?? SetUpExploPool(explosionType)).GetPooledObject();

    public PlayAudioClip? GetPooledAudioClip() => (clipPool ?? SetUpClipPool()).GetPooledObject();

    /// <summary>Stops rockets from following a vehicle that teleports.</summary>
    public void VehicleIsTeleporting(VehicleController vehicle)
    {
        if (!_shells.TryGetValue(ShellType.rocket, out var rockets)) return;
        foreach (var shell in rockets.GetPooledObjects())
            if (shell is RocketShell { IsGone: false, Node.IsOn: true } rocket) rocket.StopFollowing(vehicle);
    }

    /// <summary>Removes the pools, but not their objects, which are destroyed with the scene.</summary>
    public void CleanUp()
    {
        Log.Info("pool manager cleanUp");
        _shells.Clear();
        _effects.Clear();
        clipPool = null;
    }

    private ObjectPoolScript<Shell>? SetUpShellPool(ShellType shellType)
    {
        if (!_shellTemplates.TryGetValue(shellType, out var template))
        {
            Log.Error("Not pooled object");
            return null;
        }
        return _shells[shellType] = new(template.InitialCount, template.MaxCount, template.Path);
    }

    private ObjectPoolScript<Explosion> SetUpExploPool(ExplosionEnum explosionType) =>
        _effects[explosionType] = new(InitialEffects, MaxEffects, _effectTemplates[explosionType]);

    private ObjectPoolScript<PlayAudioClip> SetUpClipPool() =>
        clipPool = new(InitialClips, MaxClips, GameAudioManager.PlayAudioClipTemplatePath);
}
