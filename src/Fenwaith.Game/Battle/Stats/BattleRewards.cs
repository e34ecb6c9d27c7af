namespace Fenwaith.Game;

/// <summary>What a battle uses up on the player's account when it starts, and earns when it ends.</summary>
internal sealed class BattleRewards(UserSettings profile, UserManager account, GameStats stats, BotHostSettings botHost)
{
    private BackEndManager? _server;
    private TeamCensus? _census;

    public event Action? Credited;

    public AdCounter Ads { get; } = new(profile);

    /// <summary>Whether the battle was decided, and not interrupted for the player. Only then are there medals.</summary>
    private bool WasDecided => stats.GameResult is not (GameResultEnum.NA or GameResultEnum.NetError);

    /// <summary>Called when the battle's scene has been created, with those parts that it contains.</summary>
    public void SetSceneParts(BackEndManager? server, TeamCensus? census)
    {
        _server = server;
        _census = census;
    }

    /// <summary>Uses up a premium battle, if the player has any, and the boosters of their vehicle.</summary>
    public void ConsumeItems(VehicleController? ownVehicle)
    {
        if (profile.Premium.Battles > 0)
        {
            profile.Premium.Battles--;
            Log.Info("-----------------MINUS PLATINUM BATTLE");
            _server?.WalletReports.SavePremiumBattles(profile.Premium.Battles.ToString(CultureInfo.InvariantCulture));
        }
        if (ownVehicle != null) GetUsedBoosters().Consume(ownVehicle.TankId);
    }

    /// <summary>Called when the battle is decided or cancelled, even if this player doesn't see its end.</summary>
    public void OnDecided(GameResultEnum result)
    {
        profile.LastBattleResult = result == GameResultEnum.Victory ? 1 : 0;
        Ads.CountBattle();
    }

    /// <summary>Credits the player as soon as the battle ends, so that those who skip the results lose nothing.</summary>
    public void Settle(GameResultEnum result, float battleSeconds)
    {
        stats.Complete(result, battleSeconds, FpsMeter.AvgFps);
        if (botHost.IsActive) return; // it has no account
        stats.CountsForAccount = true; // before the reward is calculated, which is done only once
        if (WasDecided) new BattleMedals(stats).Award();
        account.AddGameResults(stats.GetMyPlayerStats());
        AddToProfile();
        GetUsedBoosters().Refill();
        Credited?.Invoke();
    }

    /// <summary>Adds the battle to the player's lifetime statistics, medals and rank points.</summary>
    public void AddToProfile()
    {
        var ownStats = stats.GetMyPlayerStats();
        var isWon = stats.GameResult == GameResultEnum.Victory;
        if (ownStats.TankId > 0) // otherwise, the player has no statistics
        {
            var vehicleTotals = new TankStats(ownStats.TankId, profile);
            vehicleTotals.AddBattle(isWon, ownStats.Kills, ownStats.Damage);
            vehicleTotals.SaveTankStats();
        }
        var totals = new UserStats(profile);
        totals.AddBattle(isWon, ownStats.Kills, ownStats.Damage);
        totals.Add(BattleTotal.CapturedPoints, ownStats.CapturedPercent);
        totals.Add(BattleTotal.DefenceHits, ownStats.DefenceHits);
        if (_census is { HadOpposingPlayers: false }) totals.Add(BattleTotal.BattlesAgainstBots, 1);
        totals.SaveUserStats();
        if (WasDecided) new BattleMedals(stats).AddToProfile(profile);
        account.AddRankPoints(ownStats.Reward.Experience);
    }

    private UsedBoosters GetUsedBoosters() => new(profile, account.Wallet, _server);
}
