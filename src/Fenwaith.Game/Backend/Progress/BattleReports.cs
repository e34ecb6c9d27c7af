using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>Reports the results of battles and the statistics of the player's vehicles to the server.</summary>
/// <param name="battle">The last battle.</param>
internal sealed class BattleReports(ServerRequests requests, ServerSession session, UserSettings profile, GameStats battle)
{
    /// <summary>Preference key for the result of a clan war that the server hasn't confirmed yet.</summary>
    private const string PendingWarResultKey = "unheardWarResult";

    public event Action? BanConfirmed;

    /// <summary>
    /// Reports the last battle and the statistics of the player's vehicle, but only once. If the player isn't signed in yet, the next page
    /// tries again.
    /// </summary>
    public void UploadLastBattle()
    {
        if (!battle.HasToUploadToBackend || !session.IsSignedIn) return;
        battle.HasToUploadToBackend = false;
        UploadResults();
        if (battle.GetMyPlayerStats().TankId is > 0 and var vehicleId) UploadVehicleStatistics(vehicleId);
        ReportWarResult();
    }

    /// <summary>
    /// Reports which clan has won a clan war. Players who lost the connection don't know the result and send an empty one, so that the
    /// other clan's report counts.
    /// </summary>
    public void ReportWarResult()
    {
        if (TeamPlay.War is not { } war) return;
        var isChallenger = war.Team == 1;
        var isEnemyAbsent = battle.GetEnemyTeamPlayers().Count == 0;
        var result = battle.GameResult switch
        {
            GameResultEnum.Victory when isEnemyAbsent => isChallenger ? "ForfeitInvited" : "ForfeitChallenger",
            GameResultEnum.Victory => isChallenger ? "VictoryChallenger" : "VictoryInvited",
            GameResultEnum.Defeat => isChallenger ? "VictoryInvited" : "VictoryChallenger",
            GameResultEnum.Draw => "Draw",
            _ => "",
        };
        requests.Log("BRIGADE RESULT: " + result);
        war.Result = UiText.WarResultsPending;
        var report = Records.Join(Separator.Field,
            war.ClanTag, war.RoomName, result,
            FormatNumber(battle.TotalMyTeamKills), FormatNumber(battle.TotalMyTeamDamage), FormatNumber(war.Team));
        Preferences.Set(PendingWarResultKey, report);
        SendWarResult();
    }

    /// <summary>Sends the stored result of a clan war until the server has confirmed it. The server counts each war only once.</summary>
    public void SendWarResult()
    {
        var report = Records.Split(Preferences.GetText(PendingWarResultKey), Separator.Field);
        if (report is not [var clanTag, var roomName, var result, var kills, var damage, var teamId]) return;
        PostParams form = new()
        {
            { "clanTag", clanTag }, { "room", roomName }, { "result", result },
            { "kill", kills }, { "damage", damage }, { "teamid", teamId },
        };
        requests.Start(Endpoints.UploadClanWarResult, form, static reply =>
        {
            if (reply == "") Preferences.Delete(PendingWarResultKey);
        }, retryType: RetryableRequest.WarResult);
    }

    public void UploadResults()
    {
        if (!session.IsSignedIn) return;
        var ownStats = battle.GetMyPlayerStats();
        requests.Start(Endpoints.UploadGameResults, new()
        {
            { "isBW", ConvertUtils.BoolToInt(TeamPlay.IsBrigadeWar) }, { "tp", ConvertUtils.BoolToInt(battle.IsMyPlayerInTeamPlay) },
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
        requests.Start(Endpoints.TankStatistic, new()
        {
            { "coin", profile.Coins }, { "xp", profile.XP }, { "vasks", profile.Vasks },
            { "tid", tankId }, { "ts", new TankStats(tankId).GetDaoString() },
        }, retryType: RetryableRequest.Statistic);
    }

    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
    private static string ToTwoDecimals(float number) => number.ToString("F2", CultureInfo.InvariantCulture);
}
