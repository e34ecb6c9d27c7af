namespace Fenwaith.Game;

/// <summary>Reports battles to the server, which bans players who cheat.</summary>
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

    /// <summary>Asks whether the player is banned. If they have signed in elsewhere, <see cref="ServerRequests"/> finds that out too.</summary>
    public void CheckBan() => requests.Send(Endpoints.IsUserBanned, new(), reply =>
    {
        if (reply == Replies.Yes) BanConfirmed?.Invoke();
    });

    public void SendBattleEvent(BattleEvent battleEvent) => requests.Send(Endpoints.LogBattleEvent, new()
    {
        { "rona", battleEvent.RoomName }, { "mnick", battleEvent.Nick }, { "onick", battleEvent.OtherNick },
        { "type", battleEvent.Type }, { "text", battleEvent.Details }, { "score", battleEvent.Score },
        { "isteama", battleEvent.IsTeamA }, { "isai", battleEvent.IsBot },
    });

    private static string ToTwoDecimals(float number) => number.ToString("F2", CultureInfo.InvariantCulture);
}

/// <summary>An event of a battle, for the server's log. See <see cref="BattleLog"/>.</summary>
/// <param name="Nick">The player or bot that reports the event, to which the last two values belong.</param>
public sealed record BattleEvent(
    string RoomName, string Nick, string OtherNick, int Type, string Details, string Score, bool IsTeamA, bool IsBot);
