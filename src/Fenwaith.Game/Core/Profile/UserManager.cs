namespace Fenwaith.Game;

/// <summary>Credits the player's profile with what they earn and buy, such as coins, experience and vehicles.</summary>
public sealed partial class UserManager(UserSettings profile)
{
    private static UserManager? _instance;

    static UserManager()
    {
        PlayerData.RegisterReset(static () => _instance?.Rewards.Clear());
        GameHost.GameStarting += static () => _instance = null;
    }

    /// <summary>The current player, whose changes of coins and gold are also reported to the server.</summary>
    public static UserManager Instance => _instance ??= Create();

    private static UserManager Create()
    {
        var player = new UserManager(UserSettings.Instance);
        player.Wallet.GoldSpent += static () => BackEndManager.Instance?.WalletReports.SaveBalances();
        player.BattleRewarded += static () => BackEndManager.Instance?.WalletReports.SaveCoinsAndGold();
        player.LevelReached += static () =>
            BackEndManager.Instance?.WalletReports.ReportPrice("User Rank Up", RankLevel.BonusCoins);
        player.Rewards.Paid += static (reason, coins) =>
        {
            BackEndManager.Instance?.Profiles.Backup();
            BackEndManager.Instance?.WalletReports.ReportPrice(reason, coins);
        };
        return player;
    }

    public event Action? BattleRewarded; // raised when the coins and gold from a battle have been added
    public event Action? LevelReached;

    public Wallet Wallet { get; } = new(profile);
    public Rewards Rewards => field ??= new(Wallet); // an initialiser can't refer to another property
    public CreditedOrders Orders { get; } = new(profile);
    public OwnNickname Nickname { get; } = new(profile);

    /// <summary>Whether the player has nothing to lose but some coins: no battles, progress or purchases.</summary>
    public bool HasNoProgress
    {
        get
        {
            var hasStartBalance = profile is { Experience: 0, Gold: Wallet.StartGold, Coins: >= Wallet.StartCoins };
            var hasBoughtNothing = profile is { HasUsedFreeNickChange: false, CreditedOrderIds: "", Premium.Battles: 0 };
            var hasOnlyStarterVehicle = profile.OwnedVehicles.Count <= 1;
            if (!hasStartBalance || !hasBoughtNothing || !hasOnlyStarterVehicle) return false;

            var upgradeCount = profile.OwnedVehicles.SumUpgradeLevels() + profile.OwnedWeapons.SumUpgradeLevels();
            var battleCount = profile.LifetimeTotals.CountBattles();
            return battleCount + upgradeCount == 0;
        }
    }

    /// <summary>Adds what the player has bought. A frame's changes are saved together, so nothing gets lost.</summary>
    public void AddGoods(Goods goods)
    {
        Wallet.AddCoins(goods.Coins);
        Wallet.AddGold(goods.Gold);
        profile.Premium.Battles += goods.PremiumBattles;
        if (goods.Vehicle is { } vehicle) profile.OwnedVehicles.Add(vehicle.Id);
    }

    /// <summary>Credits the player with the experience, coins and gold from a battle.</summary>
    public void AddGameResults(PlayerStats playerStats)
    {
        var reward = playerStats.Reward;
        profile.Experience += reward.Experience;
        Wallet.AddCoins(reward.TotalCoins);
        Wallet.AddGold(reward.Gold);
        BattleRewarded?.Invoke();
    }

    /// <summary>Adds the rank points of a battle. A new level earns a bonus; several at once earn only one.</summary>
    public void AddRankPoints(int points)
    {
        var previousLevel = RankLevel.FromPoints(profile.RankPoints);
        profile.RankPoints += points;
        var newLevel = RankLevel.FromPoints(profile.RankPoints);
        if (newLevel.Number == previousLevel.Number) return;

        Wallet.AddCoins(RankLevel.BonusCoins);
        LevelReached?.Invoke();
    }
}
