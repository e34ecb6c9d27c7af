namespace Fenwaith.Game;

/// <summary>What the player has earned: experience, coins and gold.</summary>
public sealed partial class UserManager(UserSettings profile)
{
    private static UserManager? _instance;

    static UserManager() => GameHost.GameStarting += static () => _instance = null;

    public static UserManager Instance => _instance ??= Create();

    private static UserManager Create()
    {
        var account = new UserManager(UserSettings.Instance);
        account.Wallet.GoldSpent += static () => BackEndManager.Instance?.Wallet.SaveBalances();
        return account;
    }

    public Wallet Wallet { get; } = new(profile);
    public CreditedOrders Orders { get; } = new(profile);
    public OwnNickname Nickname { get; } = new(profile);

    public int XP { get => profile.XP; set => profile.XP = value; }

    /// <summary>
    /// Whether the player has nothing to lose yet: no battles, no progress and no purchases. The tutorial may have given them a few coins.
    /// </summary>
    public bool HasNoProgress
    {
        get
        {
            var hasEarnedNothing = profile is { XP: 0, Golds: Wallet.StartGold, Coins: >= Wallet.StartCoins };
            var hasBoughtNothing = profile is { IsFreeNickChange: false, ValidOrders: "", PlatinumBattles: 0 };
            if (!hasEarnedNothing || !hasBoughtNothing || profile.OwnedVehicles.Count > 1) return false;
            var upgradeCount = profile.OwnedVehicles.SumUpgradeLevels() + profile.OwnedWeapons.SumUpgradeLevels();
            return profile.LifetimeTotals.CountBattles() + upgradeCount == 0;
        }
    }

    /// <summary>Credits the player with the experience, coins and gold from a battle.</summary>
    public void AddGameResults(PlayerStats playerStats)
    {
        XP += playerStats.Reward.Experience;
        Wallet.AddCoins(playerStats.Reward.TotalCoins);
        BackEndManager.Instance?.Wallet.SaveCoins(profile.Coins);
        Wallet.AddGold(playerStats.Reward.Gold);
        BackEndManager.Instance?.Wallet.SaveGold(profile.Golds);
    }
}
