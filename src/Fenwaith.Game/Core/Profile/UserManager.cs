using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's experience, money, name and past orders.</summary>
public sealed partial class UserManager
{
    public const int MaxNickNameLength = TextRules.MaxNickLength;
    private const string VoucherPrefix = "voucher_";

    private static UserManager? _instance;
    private readonly UserSettings _profile = UserSettings.Instance;

    static UserManager() => GameHost.GameStarting += static () => _instance = null;

    public UserManager() => Wallet.GoldSpent += static () => BackEndManager.Instance?.Wallet.SaveBalances();

    public static UserManager Instance => _instance ??= new();

    public Wallet Wallet { get; } = new(UserSettings.Instance);

    public int XP { get => _profile.XP; set => _profile.XP = value; }

    public bool IsRookie => _profile.OwnedVehicles.Count < 3;

    /// <summary>
    /// Whether the player has nothing to lose yet: no battles, no progress and no purchases. The tutorial may have given them a few coins.
    /// </summary>
    public bool HasNoProgress
    {
        get
        {
            var hasEarnedNothing = _profile is { XP: 0, Golds: Wallet.StartGold, Coins: >= Wallet.StartCoins };
            var hasBoughtNothing = _profile is { IsFreeNickChange: false, ValidOrders: "", PlatinumBattles: 0 };
            if (!hasEarnedNothing || !hasBoughtNothing || _profile.OwnedVehicles.Count > 1) return false;
            var upgradeCount = _profile.OwnedVehicles.CountUpgrades() + _profile.OwnedWeapons.CountUpgrades();
            return _profile.OwnedVehicles.CountBattles() + upgradeCount == 0;
        }
    }

    public void AddXP(int xp) => XP += xp;

    /// <summary>Credits the player with the experience, coins and gold from a battle.</summary>
    public void AddGameResults(PlayerStats playerStats)
    {
        XP += playerStats.Reward.Experience;
        Wallet.AddCoins(playerStats.Reward.TotalCoins);
        BackEndManager.Instance?.Wallet.SaveCoins(_profile.Coins);
        Wallet.AddGold(playerStats.Reward.Gold);
        BackEndManager.Instance?.Wallet.SaveGold(_profile.Golds);
    }

    public static string MakeNickNameValid(string nick)
    {
        nick = nick.Trim();
        return StringUtils.FirstNchars(nick, RegexUtils.IsClanNick(nick) ? TextRules.MaxClanNickLength : MaxNickNameLength);
    }

    /// <summary>Shortens a nickname that is too long, and creates one if there is none.</summary>
    public string MakeMyNickNameValid(string? nick) =>
        MakeNickNameValid(string.IsNullOrEmpty(nick) ? new UserName().CreateNickName() : nick);

    /// <summary>
    /// Stores the player's name in the profile, and returns it. The account's name takes precedence over the profile's, which may be a
    /// random one from before the first login. Without either, a new name is created.
    /// </summary>
    public string StorePlayerName()
    {
        var name = Preferences.GetText(ProfileKeys.AccountName) is { Length: > 0 } accountName
            ? accountName
            : _profile.PlayerName;
        return _profile.PlayerName = MakeMyNickNameValid(name);
    }

    /// <summary>Remembers the ID of an order, so that the order isn't credited twice.</summary>
    /// <returns>False if the order was already known.</returns>
    public bool RememberValidOrder(string? orderId)
    {
        if (string.IsNullOrEmpty(orderId) || IsValidOrder(orderId)) return false;
        _profile.ValidOrders = StringUtils.JoinByComma([.. ValidOrders, orderId]);
        return true;
    }

    public bool IsValidOrder(string orderId) => ValidOrders.Contains(orderId);
    private List<string> ValidOrders => StringUtils.ToListByComma(_profile.ValidOrders, StringSplitOptions.RemoveEmptyEntries);

    public void RememberAppliedVoucher(string voucherCode) => RememberValidOrder(VoucherPrefix + voucherCode);
}
