namespace Fenwaith.Game;

/// <summary>Keeps the shells and hit effects of a battle, so that firing makes nothing new.</summary>
public sealed class PoolManager
{
    private static readonly Dictionary<ShellType, (string Path, int Count, int Most)> _shellTemplates = new()
    {
        [ShellType.RedProjectile] =       ("UNITS/Shells/GunShell", 60, 100),
        [ShellType.RedMediumProjectile] = ("UNITS/Shells/GunShellMED", 10, 50),
        [ShellType.RedLaser] =            ("UNITS/Shells/LaserShell", 30, 50),
        [ShellType.RedMediumLaser] =      ("UNITS/Shells/LaserShellMED", 10, 50),
    };

    private static readonly Dictionary<ExplosionEnum, string> _effectTemplates = new()
    {
        [ExplosionEnum.CartridgeHitGround] = "UNITS/Effects/GroundHit001_effect",
        [ExplosionEnum.CartridgeHitSceneObject] = "UNITS/Effects/SceneObjectHit_effect",
        [ExplosionEnum.CartridgeHitWater] = "UNITS/Effects/WaterHit_effect",
        [ExplosionEnum.CartridgeRobotHitRicochet] = "UNITS/Effects/RobotRicochet_effect",
        [ExplosionEnum.CartridgeRobotHitPenetration] = "UNITS/Effects/RobotHit_effect",
    };

    private const int FirstEffects = 2, MostEffects = 50;

    private static PoolManager? _instance;
    private readonly Dictionary<ShellType, ObjectPoolScript<Shell>> _shells = [];
    private readonly Dictionary<ExplosionEnum, ObjectPoolScript<Explosion>> _effects = [];

    static PoolManager() => GameHost.Fresh += static () => _instance = null;

    public static PoolManager Instance => _instance ??= new();

    public Shell? GetPooledShell(ShellType shellType)
    {
        if (!_shells.TryGetValue(shellType, out var pool))
        {
            if (!_shellTemplates.TryGetValue(shellType, out var template))
            {
                FWDebug.LogError("Not pooled object");
                return null;
            }
            _shells[shellType] = pool = new(template.Count, template.Most, template.Path);
        }
        return pool.GetPooledObject();
    }

    public Explosion? GetPooledExplosion(ExplosionEnum exploEnum)
    {
        if (!_effects.TryGetValue(exploEnum, out var pool)) _effects[exploEnum] = pool = new(FirstEffects, MostEffects, _effectTemplates[exploEnum]);
        return pool.GetPooledObject();
    }

    /// <summary>The things themselves go with their scene.</summary>
    public void CleanUp()
    {
        FWDebug.Log("pool manager cleanUp");
        _shells.Clear();
        _effects.Clear();
    }
}
