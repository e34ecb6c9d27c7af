namespace Fenwaith.Game;

/// <summary>What a battle uses up and earns on the player's account.</summary>
internal sealed class BattleRewards
{
    /// <summary>Name of the server's setting for the number of battles between two advertisements.</summary>
    private const string AdIntervalSetting = "reklamaCountBattle";

    private bool _isCountedForAds;

    /// <summary>Uses up a premium battle, and the boosters of the player's vehicle.</summary>
    public static void ConsumeItems(VehicleController? ownVehicle)
    {
        ConsumePremiumBattle(UserSettings.Instance);
        if (ownVehicle != null) new UsedBoosters(UserSettings.Instance, UserManager.Instance.Wallet).Consume(ownVehicle.TankId);
    }

    private static void ConsumePremiumBattle(UserSettings profile)
    {
        if (profile.PlatinumBattles <= 0) return;
        profile.PlatinumBattles--;
        Log.Info("-----------------MINUS PLATINUM BATTLE");
        BackEndManager.Instance?.Wallet.SavePremiumBattles(profile.PlatinumBattles.ToString(CultureInfo.InvariantCulture));
    }

    public static void CreditPlayer(GameStats stats)
    {
        stats.CountsForAccount = true;
        if (stats.GameResult is not (GameResultEnum.NA or GameResultEnum.NetError)) new BattleMedals(stats).Award();
        UserManager.Instance.AddGameResults(stats.GetMyPlayerStats());
        BattleTotals.AddToProfile(stats);
        new UsedBoosters(UserSettings.Instance, UserManager.Instance.Wallet).Refill();
        QualityChoice.MakeAfterFirstBattle();
    }

    /// <summary>Counts this battle, once, towards the next advertisement, which is shown after a set number of battles.</summary>
    public void CountForAds()
    {
        if (_isCountedForAds) return;
        _isCountedForAds = true;
        var profile = UserSettings.Instance;
        var battlesPerAd = Preferences.GetInteger(AdIntervalSetting);
        var isAdPending = profile.CanShowComm != 0;
        if (battlesPerAd < 1 || isAdPending) return;
        var battleCount = ++profile.ApplicationAfterBattle;
        var isAdDue = battleCount % battlesPerAd == 0 || battleCount > battlesPerAd; // the server may have reduced the number
        if (!isAdDue) return;
        profile.CanShowComm = 1;
        profile.ApplicationAfterBattle = 0;
    }
}
