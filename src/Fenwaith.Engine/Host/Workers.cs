using System.Threading.Tasks;

namespace Fenwaith.Engine;

/// <summary>Spreads the building of content over all processors. Game code itself runs on one thread.</summary>
public static class Workers
{
    /// <summary>Calls the work once for each number below the count, in any order, and returns when all is done.</summary>
    public static void Each(int count, Action<int> work) => Parallel.For(0, count, work);
}
