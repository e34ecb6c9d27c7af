namespace Fenwaith.Game;

/// <summary>
/// Pays coins and gold that the player earns outside battles, for example for an achievement or for watching a video. They are added to the
/// profile immediately, but the balances on the screen only include them once the player has been notified.
/// </summary>
/// <remarks>
/// Store the reason for the reward in the profile, and call <see cref="PayReward"/> in the same frame, so that both are saved together.
/// Then show the confirmation, which doesn't pay anything itself.
/// </remarks>
public static class Rewards
{
    private static double _noticeTime;
    private static (int Coins, int Golds) _pendingAmounts;

    static Rewards() => PlayerData.RegisterReset(static () =>
    {
        _noticeTime = 0;
        _pendingAmounts = default;
    });

    /// <summary>Whether the player still has to be notified of a reward.</summary>
    public static bool HasPendingReward => _noticeTime > Clock.Now;

    /// <summary>Coins to show on the screen, without rewards that the player doesn't know of yet. They can already be spent.</summary>
    public static int ShownCoins => Math.Max(0, UserManager.Instance.Wallet.Coins - (HasPendingReward ? _pendingAmounts.Coins : 0));
    public static int ShownGold => Math.Max(0, UserManager.Instance.Wallet.Gold - (HasPendingReward ? _pendingAmounts.Golds : 0));

    /// <param name="noticeDelaySeconds">Delay before the balances on the screen include the reward. Another reward within that time is
    /// shown together with it.</param>
    public static void PayReward(int coins, int golds, double noticeDelaySeconds)
    {
        var previousAmounts = HasPendingReward ? _pendingAmounts : default;
        _pendingAmounts = (previousAmounts.Coins + coins, previousAmounts.Golds + golds);
        _noticeTime = Math.Max(_noticeTime, Clock.Now + noticeDelaySeconds);
        UserManager.Instance.Wallet.AddCoins(coins);
        UserManager.Instance.Wallet.AddGold(golds);
        BackEndManager.Instance?.Profiles.Backup();
    }
}
