namespace Fenwaith.Game;

/// <summary>
/// Pays coins and gold that the player earns outside battles, for example for an achievement or for watching a video.
/// They are added to the profile immediately, but the balances on the screen only include them once the player has been
/// notified.
/// </summary>
/// <remarks>
/// Store the reason for the reward in the profile, and call <see cref="Pay"/> in the same frame, so that both are saved
/// together. Then show the confirmation, which doesn't pay anything itself.
/// </remarks>
public sealed class Rewards(Wallet wallet)
{
    private double _noticeTime;
    private (int Coins, int Gold) _pendingAmounts;

    /// <summary>Raised when a reward has been paid, with the reason for the server's records and the coins.</summary>
    public event Action<string, int>? Paid;

    public bool HasPendingReward => _noticeTime > Clock.Now; // whether the player still has to be notified of a reward

    /// <summary>Coins to show on the screen, without rewards that the player doesn't know of yet. They can already be spent.</summary>
    public int ShownCoins => Math.Max(0, wallet.Coins - (HasPendingReward ? _pendingAmounts.Coins : 0));
    public int ShownGold => Math.Max(0, wallet.Gold - (HasPendingReward ? _pendingAmounts.Gold : 0));

    /// <param name="noticeDelaySeconds">Delay before the balances on the screen include the reward. Another reward
    /// within that time is shown together with it.</param>
    public void Pay(string reason, int coins, double noticeDelaySeconds, int gold = 0)
    {
        var previousAmounts = HasPendingReward ? _pendingAmounts : default;
        _pendingAmounts = (previousAmounts.Coins + coins, previousAmounts.Gold + gold);
        _noticeTime = Math.Max(_noticeTime, Clock.Now + noticeDelaySeconds);
        wallet.AddCoins(coins);
        wallet.AddGold(gold);
        Paid?.Invoke(reason, coins);
    }

    /// <summary>Forgets pending notices, because another player signs in.</summary>
    internal void Clear() => _noticeTime = 0;
}
