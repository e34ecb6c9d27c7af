namespace Fenwaith.Game;

/// <summary>What a battle uses up and earns on the player's account.</summary>
internal static class BattleRewards
{
    /// <summary>Name of the server's setting for the number of battles between two advertisements.</summary>
    private const string AdIntervalSetting = "reklamaCountBattle";

    /// <summary>Uses up a premium battle, and the boosters of the player's vehicle.</summary>
    public static void ConsumeItems(VehicleController? ownVehicle)
    {
        var profile = UserSettings.Instance;
        if (profile.PlatinumBattles > 0)
        {
            profile.PlatinumBattles--;
            Log.Info("-----------------MINUS PLATINUM BATTLE");
            BackEndManager.Instance?.Wallet.SavePremiumBattles(profile.PlatinumBattles.ToString(CultureInfo.InvariantCulture));
        }
        if (ownVehicle != null) new UsedBoosters(profile, UserManager.Instance.Wallet, BackEndManager.Instance).Consume(ownVehicle.TankId);
    }

    /// <summary>Credits the player as soon as the battle ends, so that those who skip the results lose nothing.</summary>
    public static void CreditPlayer(GameStats stats)
    {
        stats.CountsForAccount = true;
        if (HasRegularEnd(stats)) new BattleMedals(stats).Award();
        UserManager.Instance.AddGameResults(stats.GetMyPlayerStats());
        AddToProfile(stats);
        new UsedBoosters(UserSettings.Instance, UserManager.Instance.Wallet, BackEndManager.Instance).Refill();
        QualityChoice.MakeAfterFirstBattle();
    }

    private static bool HasRegularEnd(GameStats stats) => stats.GameResult is not (GameResultEnum.NA or GameResultEnum.NetError);

    /// <summary>Adds the battle to the player's totals, for the vehicle and for all of them.</summary>
    public static void AddToProfile(GameStats stats)
    {
        var ownStats = stats.GetMyPlayerStats();
        var isWon = stats.GameResult == GameResultEnum.Victory;
        if (ownStats.TankId > 0)
        {
            var vehicleTotals = new TankStats(ownStats.TankId, UserSettings.Instance);
            vehicleTotals.AddBattle(isWon, ownStats.Kills, ownStats.Damage);
            vehicleTotals.SaveTankStats();
        }
        var totals = UserStats.Instance;
        totals.AddBattle(isWon, ownStats.Kills, ownStats.Damage);
        if (AIManager.Instance is { Census.HadOpposingPlayers: false }) totals.Add(BattleTotal.BattlesAgainstBots, 1);
        totals.Add(BattleTotal.CapturedPoints, ownStats.CapturedPercent);
        totals.Add(BattleTotal.DefenceHits, ownStats.DefenceHits);
        totals.SaveUserStats();
        if (HasRegularEnd(stats)) new BattleMedals(stats).AddToProfile(UserSettings.Instance);
        UserRanking.AddPoints(ownStats.Reward.Experience);
    }

    /// <summary>Counts a battle towards the next advertisement, which is shown after a set number of battles.</summary>
    public static void CountForAds(UserSettings profile)
    {
        var battlesPerAd = Preferences.GetInteger(AdIntervalSetting);
        if (battlesPerAd < 1 || profile.IsAdDue) return;
        var battleCount = ++profile.BattlesSinceAd;
        var isAdDue = battleCount % battlesPerAd == 0 || battleCount > battlesPerAd; // the server may have reduced the number
        if (!isAdDue) return;
        profile.IsAdDue = true;
        profile.BattlesSinceAd = 0;
    }
}
