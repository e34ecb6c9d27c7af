namespace Fenwaith.Engine;

/// <summary>Uses all processor cores while content is being built. Game code itself runs on one thread.</summary>
public static class Workers
{
    public static void RunParallel(int count, Action<int> action) => Parallel.For(0, count, action);
}
