namespace Fenwaith.Game;

/// <summary>The types of projectiles. Only the red ones and the rocket have templates.</summary>
public enum ShellType
{
    RedProjectile, BlueProjectile, YellowProjectile, RedMediumProjectile, BlueMediumProjectile, YellowMediumProjectile,
    RedLaser, BlueLaser, YellowLaser, RedMediumLaser, BlueMediumLaser, YellowMediumLaser, rocket,
}

/// <summary>Pools the shells, hit effects and sounds of a battle, so that firing doesn't create new objects.</summary>
public sealed partial class PoolManager
{
    private static readonly Dictionary<ShellType, (string TemplatePath, int InitialCount, int MaxCount)> _shellTypes = new()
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

    private const int InitialEffects = 2, MaxEffects = 50, InitialSounds = 2, MaxSounds = 30;

    private static PoolManager? _instance;
    private readonly Dictionary<ShellType, ObjectPoolScript<Shell>> _shells = [];
    private readonly Dictionary<ExplosionEnum, ObjectPoolScript<Explosion>> _effects = [];
    private ObjectPoolScript<PlayAudioClip>? _sounds;

    static PoolManager() => GameHost.GameStarting += static () => _instance = null;

    public static PoolManager Instance => _instance ??= new();

    /// <summary>Recreates the pools for a battle, one per frame to avoid a pause. Those needed earlier are created at once.</summary>
    public IEnumerator<Wait> SetUp()
    {
        CleanUp();
        foreach (var shellType in _shellTypes.Keys)
        {
            yield return Wait.ForFrames(1);
            GetOrCreateShellPool(shellType);
        }
        foreach (var explosionType in _effectTemplates.Keys)
        {
            yield return Wait.ForFrames(1);
            GetOrCreateEffectPool(explosionType);
        }
        GetOrCreateSoundPool();
    }

    /// <summary>Removes the pools, but not their objects, which are destroyed with the scene.</summary>
    public void CleanUp()
    {
        Log.Info("pool manager cleanUp");
        _shells.Clear();
        _effects.Clear();
        _sounds = null;
    }

    /// <summary>Takes a shell from its pool. Returns null for a type without a template.</summary>
    public Shell? GetPooledShell(ShellType shellType) => GetOrCreateShellPool(shellType)?.GetPooledObject();

    public Explosion? GetPooledExplosion(ExplosionEnum explosionType) =>
        GetOrCreateEffectPool(explosionType).GetPooledObject();

    public PlayAudioClip? GetPooledAudioClip() => GetOrCreateSoundPool().GetPooledObject();

    /// <summary>Stops rockets from following a vehicle that teleports.</summary>
    public void StopRocketsFollowing(VehicleController vehicle)
    {
        if (!_shells.TryGetValue(ShellType.rocket, out var rockets)) return;
        foreach (var shell in rockets.GetPooledObjects())
            if (shell is RocketShell { IsGone: false, Node.IsOn: true } flyingRocket)
                flyingRocket.StopFollowing(vehicle);
    }

    private ObjectPoolScript<Shell>? GetOrCreateShellPool(ShellType shellType)
    {
        if (_shells.TryGetValue(shellType, out var shells)) return shells;
        if (_shellTypes.TryGetValue(shellType, out var type))
            return _shells[shellType] = new(type.InitialCount, type.MaxCount, type.TemplatePath);
        Log.Error("Not pooled object");
        return null;
    }

    private ObjectPoolScript<Explosion> GetOrCreateEffectPool(ExplosionEnum explosionType)
    {
        if (_effects.TryGetValue(explosionType, out var effects)) return effects;
        return _effects[explosionType] = new(InitialEffects, MaxEffects, _effectTemplates[explosionType]);
    }

    private ObjectPoolScript<PlayAudioClip> GetOrCreateSoundPool() =>
        _sounds ??= new(InitialSounds, MaxSounds, GameAudioManager.PlayAudioClipTemplatePath);
}
