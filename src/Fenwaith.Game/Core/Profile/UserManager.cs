namespace Fenwaith.Game;

/// <summary>The player: their name, experience, coins, gold and orders. All of it is stored in the profile.</summary>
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
        player.Rewarded += static () => BackEndManager.Instance?.WalletReports.SaveCoinsAndGold();
        player.LevelReached += static () => BackEndManager.Instance?.WalletReports.ReportPrice("User Rank Up", RankLevel.BonusCoins);
        player.Rewards.Paid += static (reason, coins) =>
        {
            BackEndManager.Instance?.Profiles.Backup();
            BackEndManager.Instance?.WalletReports.ReportPrice(reason, coins);
        };
        return player;
    }

    /// <summary>Raised when the player has earned coins and gold in a battle.</summary>
    public event Action? Rewarded;

    public event Action? LevelReached;

    public Wallet Wallet { get; } = new(profile);
    public Rewards Rewards => field ??= new(Wallet);
    public CreditedOrders Orders { get; } = new(profile);
    public OwnNickname Nickname { get; } = new(profile);

    /// <summary>Whether the player has no battles, progress or purchases to lose, only some coins from the tutorial.</summary>
    public bool HasNoProgress
    {
        get
        {
            var hasStartBalance = profile is { XP: 0, Golds: Wallet.StartGold, Coins: >= Wallet.StartCoins };
            var hasBoughtNothing = profile is { HasUsedFreeNickChange: false, CreditedOrderIds: "", PlatinumBattles: 0 };
            var hasOnlyStarterVehicle = profile.OwnedVehicles.Count <= 1;
            if (!hasStartBalance || !hasBoughtNothing || !hasOnlyStarterVehicle) return false;
            var upgradeCount = profile.OwnedVehicles.SumUpgradeLevels() + profile.OwnedWeapons.SumUpgradeLevels();
            return profile.LifetimeTotals.CountBattles() + upgradeCount == 0;
        }
    }

    /// <summary>Adds what the player has bought or received as a reward. All of it is saved in one write.</summary>
    public void AddGoods(Goods goods)
    {
        Wallet.AddCoins(goods.Coins);
        Wallet.AddGold(goods.Golds);
        profile.PlatinumBattles += goods.PremiumBattles;
        if (goods.Vehicle is { } vehicle) profile.OwnedVehicles.Add(vehicle.Id);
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

    /// <summary>Adds the rank points of a battle. A new level earns a bonus, but only one even if there are several.</summary>
    public void AddRankPoints(int points)
    {
        var previousLevel = RankLevel.FromPoints(profile.RankPoints);
        profile.RankPoints += points;
        if (RankLevel.FromPoints(profile.RankPoints).Number == previousLevel.Number) return;
        Wallet.AddCoins(RankLevel.BonusCoins);
        LevelReached?.Invoke();
    }
}

/// <summary>The IDs of all orders and vouchers that the player has been credited with, so that none is credited twice.</summary>
public sealed class CreditedOrders(UserSettings profile)
{
    private const string VoucherPrefix = "voucher_";

    private List<string> Ids => Split(profile.CreditedOrderIds);

    public bool Contains(string orderId) => Ids.Contains(orderId);

    /// <returns>False if the order was already known, or has no ID.</returns>
    public bool TryAdd(string? orderId)
    {
        if (string.IsNullOrEmpty(orderId) || Contains(orderId)) return false;
        profile.CreditedOrderIds = StringUtils.JoinByComma([.. Ids, orderId]);
        return true;
    }

    public static List<string> Split(string ids) => StringUtils.ToListByComma(ids, StringSplitOptions.RemoveEmptyEntries);

    public void AddVoucher(string voucherCode) => TryAdd(VoucherPrefix + voucherCode);
}

/// <summary>The nickname under which others see the player.</summary>
public sealed class OwnNickname(UserSettings profile)
{
    /// <summary>Returns the account's name, or else the one in the profile, or else a new one. The profile then contains it too.</summary>
    public string UpdateFromAccount()
    {
        var accountName = Preferences.GetText(ProfileKeys.AccountName);
        var nick = ShortenOrCreate(accountName is { Length: > 0 } ? accountName : profile.PlayerName);
        profile.PlayerName = nick;
        return nick;
    }

    /// <summary>Makes sure that the profile and the account have the same name.</summary>
    public void SyncWithAccount()
    {
        var name = UpdateFromAccount();
        if (Preferences.GetText(ProfileKeys.AccountName) == "") Preferences.Set(ProfileKeys.AccountName, name);
    }

    /// <summary>Shortens a nickname that is too long, and creates one if there is none.</summary>
    public static string ShortenOrCreate(string? nick) => Shorten(string.IsNullOrEmpty(nick) ? NicknameGenerator.Create() : nick);

    /// <summary>Removes surrounding spaces from a nickname, and cuts it off at the maximum length.</summary>
    public static string Shorten(string nick)
    {
        nick = nick.Trim();
        return StringUtils.FirstNchars(nick, RegexUtils.IsClanNick(nick) ? TextRules.MaxClanNickLength : TextRules.MaxNickLength);
    }
}
