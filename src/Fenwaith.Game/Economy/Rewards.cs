namespace Fenwaith.Game;

/// <summary>
/// Coins and gold that the player earns outside battles, for example for an achievement or a video watched to its end. They are added to
/// the profile at once, so that nothing is lost if the scene or the game ends. The balances on the screen include them once the player has
/// been told.
/// </summary>
/// <remarks>
/// First store in the profile what the reward is for, then call <see cref="Pay"/> in the same frame: both are then saved in one write and
/// sent in one backup. After that, show the confirmation, which doesn't pay anything itself.
/// </remarks>
public static class Rewards
{
    private static double _toldAt;
    private static (int Coins, int Golds) _untold;

    static Rewards() => UserAccount.WhenPlayerLeaves(static () =>
    {
        _toldAt = 0;
        _untold = default;
    });

    /// <summary>Whether the player hasn't been told about the newest reward yet.</summary>
    public static bool IsUntold => _toldAt > Clock.Now;

    /// <summary>Balances for the screen. What the player can buy depends on the real ones.</summary>
    public static int CoinsInView => Math.Max(0, UserManager.Instance.Coins - (IsUntold ? _untold.Coins : 0));
    public static int GoldsInView => Math.Max(0, UserManager.Instance.Golds - (IsUntold ? _untold.Golds : 0));

    /// <param name="secondsToTell">Delay before the balances on the screen include the reward. Another reward within that time is shown
    /// together with it.</param>
    public static void Pay(int coins, int golds, double secondsToTell)
    {
        var before = IsUntold ? _untold : default;
        _untold = (before.Coins + coins, before.Golds + golds);
        _toldAt = Math.Max(_toldAt, Clock.Now + secondsToTell);
        UserManager.Instance.AddCoins(coins);
        UserManager.Instance.AddGolds(golds);
        BackEndManager.Instance?.BackupAccount();
    }
}
