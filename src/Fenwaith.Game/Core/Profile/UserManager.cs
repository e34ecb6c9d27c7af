namespace Fenwaith.Game;

/// <summary>The player: their name, experience, coins, gold and orders. All of it is stored in the profile.</summary>
public sealed partial class UserManager(UserSettings profile)
{
    private static UserManager? _instance;

    static UserManager() => GameHost.GameStarting += static () => _instance = null;

    /// <summary>The current player, whose changes of coins and gold are also reported to the server.</summary>
    public static UserManager Instance => _instance ??= Create();

    private static UserManager Create()
    {
        var player = new UserManager(UserSettings.Instance);
        player.Wallet.GoldSpent += static () => BackEndManager.Instance?.Wallet.SaveBalances();
        player.Rewarded += static () => BackEndManager.Instance?.Wallet.SaveCoinsAndGold();
        return player;
    }

    /// <summary>Raised when the player has earned coins and gold in a battle.</summary>
    public event Action? Rewarded;

    public Wallet Wallet { get; } = new(profile);
    public CreditedOrders Orders { get; } = new(profile);
    public OwnNickname Nickname { get; } = new(profile);

    /// <summary>Whether the player has no battles, progress or purchases to lose, only some coins from the tutorial.</summary>
    public bool HasNoProgress
    {
        get
        {
            var hasEarnedNothing = profile is { XP: 0, Golds: Wallet.StartGold, Coins: >= Wallet.StartCoins };
            var hasBoughtNothing = profile is { HasUsedFreeNickChange: false, ValidOrders: "", PlatinumBattles: 0 };
            if (!hasEarnedNothing || !hasBoughtNothing || profile.OwnedVehicles.Count > 1) return false;
            var upgradeCount = profile.OwnedVehicles.SumUpgradeLevels() + profile.OwnedWeapons.SumUpgradeLevels();
            return profile.LifetimeTotals.CountBattles() + upgradeCount == 0;
        }
    }

    /// <summary>Credits the player with the experience, coins and gold from a battle.</summary>
    public void AddGameResults(PlayerStats playerStats)
    {
        var reward = playerStats.Reward;
        profile.XP += reward.Experience;
        Wallet.AddCoins(reward.TotalCoins);
        Wallet.AddGold(reward.Gold);
        Rewarded?.Invoke();
    }
}
