namespace Fenwaith.Game;

/// <summary>
/// Coins and gold that the player earns outside a battle, such as for an achievement or a video watched to its end. They are in the profile
/// at once, so that no end of a scene or of the game comes between; wallets on the screen count them when the player is told of them.
/// </summary>
/// <remarks>
/// First note in the profile what they were earned with, then call <see cref="Pay"/> in the same frame: both reach the disk in one write, and
/// the server in one backup. Then show the confirmation, which pays nothing itself.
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

    /// <summary>The player does not know of the newest reward yet.</summary>
    public static bool IsUntold => _toldAt > Clock.Now;

    /// <summary>The balances for the eye. What can be bought is judged by the purse itself.</summary>
    public static int CoinsInView => Math.Max(0, UserManager.Instance.Coins - (IsUntold ? _untold.Coins : 0));
    public static int GoldsInView => Math.Max(0, UserManager.Instance.Golds - (IsUntold ? _untold.Golds : 0));

    /// <param name="secondsToTell">Until the wallets count it. One that comes meanwhile is told of together with the first.</param>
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
