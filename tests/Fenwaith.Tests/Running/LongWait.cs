using System.Threading.Tasks;

namespace Fenwaith.Tests;

/// <summary>
/// Waits for results that take an unknown time, such as a server's answers: usually none, on a busy machine a hundred times longer.
/// </summary>
internal static class LongWait
{
    public const int Seconds = 120;

    /// <summary>The first steps of a game may take minutes, so the time limit only counts after this many steps.</summary>
    private const int Steps = 300;

    /// <param name="step">Runs between two checks.</param>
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

    public static Task<bool> Until(Func<bool> isSo, Action? step = null) => Until(() => Task.FromResult(isSo()), step);

    /// <summary>Keeps the game running while it waits.</summary>
    public static Task<bool> Until(GameHost game, Func<bool> isSo) => Until(isSo, () => game.Advance(0.1));
}
