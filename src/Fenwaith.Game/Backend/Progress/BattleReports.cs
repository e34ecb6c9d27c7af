namespace Fenwaith.Game;

internal sealed class BattleReports(
    ServerRequests requests, ServerSession session, UserSettings profile, GameStats lastBattle, WarReports warReports)
{
    public event Action? BanConfirmed;

    /// <summary>Reports the last battle once. If the player isn't signed in yet, the next page tries again.</summary>
    public void UploadLastBattle()
    {
        if (!lastBattle.HasToUploadToBackend || !session.IsSignedIn) return;
        lastBattle.HasToUploadToBackend = false;
        UploadResults();
        var vehicleId = lastBattle.GetMyPlayerStats().TankId;
        if (vehicleId > 0) UploadVehicleStatistics(vehicleId);
        warReports.ReportResult();
    }

    public void UploadResults()
    {
        if (!session.IsSignedIn) return;
        var ownStats = lastBattle.GetMyPlayerStats();
        requests.Send(Endpoints.UploadGameResults, new()
        {
            { "isBW", ConvertUtils.BoolToInt(TeamPlay.IsBrigadeWar) }, { "tp", ConvertUtils.BoolToInt(lastBattle.IsInPlatoon) },
            { "rona", lastBattle.RoomName }, { "mp", GameConfig.GameSceneNameId },
            { "gr", $"{lastBattle.GameResult}" }, { "gd", lastBattle.BattleSeconds }, { "ld", ToTwoDecimals(lastBattle.LoadingSeconds) },
            { "fps", ToTwoDecimals(lastBattle.AverageFps) }, { "php", lastBattle.PingMilliseconds },
            { "ti", ownStats.TankId }, { "ta", ToTwoDecimals(ownStats.TimeAlive) },
            { "st", ownStats.Shots }, { "hi", ownStats.Hits }, { "da", ownStats.Damage }, { "ki", ownStats.Kills },
            { "br", ownStats.Reward.BattleRating }, { "xp", ownStats.Reward.Experience },
            { "co", ownStats.Reward.TotalCoins }, { "cb", ownStats.Reward.ObjectiveBonus },
            { "tc", profile.Coins }, { "gold", profile.Gold },
        }, reply =>
        {
            requests.WriteLog("upload Game Result" + reply);
            if (reply == Replies.Cheater) BanConfirmed?.Invoke();
        });
    }

    public void UploadVehicleStatistics(int tankId) => requests.Send(Endpoints.SaveVehicleRecord, new()
    {
        { "coin", profile.Coins }, { "xp", profile.Experience }, { "vasks", profile.RankPoints },
        { "tid", tankId }, { "ts", new TankStats(tankId, profile).ToStoredText() },
    }, retryType: RetryableRequest.Statistic);

    private static string ToTwoDecimals(float number) => number.ToString("F2", CultureInfo.InvariantCulture);
}
