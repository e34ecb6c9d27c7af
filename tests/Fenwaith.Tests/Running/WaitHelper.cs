using System.Threading.Tasks;

namespace Fenwaith.Tests;

/// <summary>
/// Waits for results that take an unknown time, such as a server's replies. They usually arrive immediately, but may take a hundred times
/// as long on a busy machine.
/// </summary>
internal static class WaitHelper
{
    public const int TimeoutSeconds = 120;

    /// <summary>The minimum number of checks before a timeout, because the first frames of a game may take minutes.</summary>
    private const int MinChecks = 300;

    /// <param name="onWaiting">Called after each check in which the condition was still false.</param>
    /// <returns>Whether the condition became true in time.</returns>
    public static async Task<bool> WaitUntil(Func<Task<bool>> condition, Action? onWaiting = null)
    {
        var deadline = Environment.TickCount64 + 1000 * TimeoutSeconds;
        for (var checkCount = 0; !await condition(); checkCount++)
        {
            if (checkCount >= MinChecks && Environment.TickCount64 > deadline) return false;
            onWaiting?.Invoke();
            await Task.Delay(20, TestContext.Current.CancellationToken);
        }
        return true;
    }

    public static Task<bool> WaitUntil(Func<bool> condition, Action? onWaiting = null) =>
        WaitUntil(() => Task.FromResult(condition()), onWaiting);

    /// <summary>Waits until the condition is true, and keeps the game running in the meantime.</summary>
    public static Task<bool> WaitUntil(GameHost game, Func<bool> condition) => WaitUntil(condition, () => game.Advance(0.1));
}
