using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Reports the results of battles and the statistics of the player's vehicles to the server.</summary>
/// <param name="battle">The last battle.</param>
internal sealed class BattleReports(
    ServerRequests requests, ServerSession session, UserSettings profile, GameStats battle, WarReports warReports)
{
    public event Action? BanConfirmed;

    /// <summary>Reports the last battle once. If the player isn't signed in yet, the next page tries again.</summary>
    public void UploadLastBattle()
    {
        if (!battle.HasToUploadToBackend || !session.IsSignedIn) return;
        battle.HasToUploadToBackend = false;
        UploadResults();
        if (battle.GetMyPlayerStats().TankId is > 0 and var vehicleId) UploadVehicleStatistics(vehicleId);
        warReports.ReportResult();
    }

    public void UploadResults()
    {
        if (!session.IsSignedIn) return;
        var ownStats = battle.GetMyPlayerStats();
        requests.Send(Endpoints.UploadGameResults, new()
        {
            { "isBW", ConvertUtils.BoolToInt(TeamPlay.IsBrigadeWar) }, { "tp", ConvertUtils.BoolToInt(battle.IsInPlatoon) },
            { "rona", battle.RoomName }, { "mp", GameConfig.GameSceneNameId },
            { "gr", $"{battle.GameResult}" }, { "gd", battle.GameDuration },
            { "ld", ToTwoDecimals(battle.GameLoadingDuration) }, { "fps", ToTwoDecimals(battle.GameAvgFps) }, { "php", battle.NetworkPing },
            { "ti", ownStats.TankId }, { "ta", ToTwoDecimals(ownStats.TimeAlive) },
            { "st", ownStats.Shots }, { "hi", ownStats.Hits }, { "da", ownStats.Damage }, { "ki", ownStats.Kills },
            { "br", ownStats.Reward.BattleRating }, { "xp", ownStats.Reward.Experience },
            { "co", ownStats.Reward.TotalCoins }, { "cb", ownStats.Reward.ObjectiveBonus },
            { "tc", profile.Coins }, { "gold", profile.Golds },
        }, reply =>
        {
            requests.Log("upload Game Result" + reply);
            if (reply == Replies.Cheater) BanConfirmed?.Invoke();
        });
    }

    public void UploadVehicleStatistics(int tankId)
    {
        requests.Send(Endpoints.TankStatistic, new()
        {
            { "coin", profile.Coins }, { "xp", profile.XP }, { "vasks", profile.Vasks },
            { "tid", tankId }, { "ts", new TankStats(tankId).GetDaoString() },
        }, retryType: RetryableRequest.Statistic);
    }

    private static string ToTwoDecimals(float number) => number.ToString("F2", CultureInfo.InvariantCulture);
}
