namespace Fenwaith.Game;

/// <summary>What a battle uses up and earns on the player's account.</summary>
internal sealed class BattleRewards
{
    /// <summary>Name of the setting that contains the number of battles between two advertisements.</summary>
    private const string AdIntervalSetting = "reklamaCountBattle";

    private bool _isCountedForAds;

    /// <summary>Uses up a premium battle, and the boosters of the player's vehicle.</summary>
    public static void ConsumeItems(VehicleController? ownVehicle)
    {
        ConsumePremiumBattle();
        if (ownVehicle != null) new UsedBoosters(UserSettings.Instance).Consume(new(ownVehicle.TankId));
    }

    private static void ConsumePremiumBattle()
    {
        var settings = UserSettings.Instance;
        if (settings.PlatinumBattles <= 0) return;
        settings.PlatinumBattles--;
        Log.Info("-----------------MINUS PLATINUM BATTLE");
        BackEndManager.Instance?.Wallet.SavePremiumBattles(settings.PlatinumBattles.ToString(CultureInfo.InvariantCulture));
    }

    public static void CreditPlayer(GameStats stats)
    {
        stats.IsMyPlayerStatsValid = true;
        if (stats.GameResult is not (GameResultEnum.NA or GameResultEnum.NetError)) new BattleMedals(stats).Award();
        UserManager.Instance.AddGameResults(stats.GetMyPlayerStats());
        BattleTotals.AddToProfile(stats);
        new UsedBoosters(UserSettings.Instance).Refill();
        QualityChoice.MakeAfterFirstBattle();
    }

    /// <summary>Counts this battle, once, towards the next advertisement, which is shown after a set number of battles.</summary>
    public void CountForAds()
    {
        if (_isCountedForAds) return;
        _isCountedForAds = true;
        var settings = UserSettings.Instance;
        var battlesPerAd = Preferences.GetInteger(AdIntervalSetting);
        if (battlesPerAd < 1 || settings.CanShowComm != 0) return;
        if (++settings.ApplicationAfterBattle % battlesPerAd != 0 && settings.ApplicationAfterBattle <= battlesPerAd) return;
        settings.CanShowComm = 1;
        settings.ApplicationAfterBattle = 0;
    }
}
