using System.Threading.Tasks;

namespace Fenwaith.Tests;

/// <summary>
/// Waits for results that take an unknown time, such as a server's replies. They usually arrive immediately, but may take a hundred times
/// as long on a busy machine.
/// </summary>
internal static class LongWait
{
    public const int Seconds = 120;

    /// <summary>The minimum number of checks before a timeout, because the first frames of a game may take minutes.</summary>
    private const int Steps = 300;

    /// <param name="step">Called after each check that failed.</param>
    /// <returns>Whether the condition became true in time.</returns>
    public static async Task<bool> Until(Func<Task<bool>> isSo, Action? step = null)
    {
        var end = Environment.TickCount64 + 1000 * Seconds;
        for (var steps = 0; !await isSo(); steps++)
        {
            if (steps >= Steps && Environment.TickCount64 > end) return false;
            step?.Invoke();
            await Task.Delay(20, TestContext.Current.CancellationToken);
        }
        return true;
    }

    public static Task<bool> Until(Func<bool> isSo, Action? step = null) =>
        Until(() => Task.FromResult(isSo()), step);

    /// <summary>Waits until the condition is true, and keeps the game running in the meantime.</summary>
    public static Task<bool> Until(GameHost game, Func<bool> isSo) => Until(isSo, () => game.Advance(0.1));
}
