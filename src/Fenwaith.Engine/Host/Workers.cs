namespace Fenwaith.Engine;

/// <summary>Uses all processor cores while content is being built. Game code itself runs on one thread.</summary>
public static class Workers
{
    /// <summary>Calls a function for each index from 0 to count - 1, in parallel, and returns when all calls are done.</summary>
    public static void RunParallel(int count, Action<int> action) => Parallel.For(0, count, action);
}
