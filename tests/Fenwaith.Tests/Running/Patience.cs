using System.Threading.Tasks;

namespace Fenwaith.Tests;

/// <summary>
/// Waits for what comes in its own time, as a server's answers do: usually at once, on a busy machine a hundred times later.
/// </summary>
internal static class Patience
{
    public const int Seconds = 120;

    /// <summary>The first ones of a game alone may take minutes, so both must have passed.</summary>
    private const int Steps = 300;

    /// <param name="step">What goes on meanwhile.</param>
    /// <returns>Whether it has come.</returns>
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

    /// <summary>The game plays on meanwhile.</summary>
    public static Task<bool> Until(GameHost game, Func<bool> isSo) => Until(isSo, () => game.Advance(0.1));
}
