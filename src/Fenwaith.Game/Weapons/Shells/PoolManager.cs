namespace Fenwaith.Game;

/// <summary>Keeps shells and effects for the next use.</summary>
public sealed class PoolManager
{
    private static PoolManager? _instance;

    static PoolManager() => GameHost.Fresh += static () => _instance = null;

    public static PoolManager Instance => _instance ??= new();

    public void CleanUp() => StillToCome.Tell(nameof(PoolManager));
}
