using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Reports the results of battles and the statistics of the player's vehicles to the server.</summary>
public sealed partial class BackEndManager
{
    /// <summary>Preference key for the result of a clan war that the server hasn't confirmed yet.</summary>
    private const string PendingWarResultKey = "unheardWarResult";

    /// <summary>
    /// Reports the last battle and the statistics of the player's vehicle, but only once. If the player isn't signed in yet, the next page
    /// tries again.
    /// </summary>
    public void UploadLastBattle()
    {
        var battle = GameStats.Instance;
        if (!battle.HasToUploadToBackend || !IsReady) return;
        battle.HasToUploadToBackend = false;
        UploadGameResults();
        if (battle.GetMyPlayerStats().TankId is > 0 and var vehicle) UploadTankStatistic(vehicle);
        UploadClanWarResult();
    }

    /// <summary>
    /// Reports which clan has won a clan war. Players who lost the connection don't know the result and send an empty one, so that the
    /// other clan's report counts.
    /// </summary>
    public void UploadClanWarResult()
    {
        if (!TeamPlay.IsBrigadeWar) return;
        var (battle, isChallenger) = (GameStats.Instance, TeamPlay.TeamPlayId == 1);
        var hasNobodyCome = battle.GetEnemyTeamPlayers().Count == 0;
        var result = battle.GameResult switch
        {
            GameResultEnum.Victory when hasNobodyCome => isChallenger ? "ForfeitInvited" : "ForfeitChallenger",
            GameResultEnum.Victory => isChallenger ? "VictoryChallenger" : "VictoryInvited",
            GameResultEnum.Defeat => isChallenger ? "VictoryInvited" : "VictoryChallenger",
            GameResultEnum.Draw => "Draw",
            _ => "",
        };
        Log("BRIGADE RESULT: " + result);
        TeamPlay.WarResult = Words.WarResultsPending;
        var report = Records.Join(Separator.Field,
            TeamPlay.ClanTag, TeamPlay.BrigadeRoomName, result,
            FormatNumber(battle.TotalMyTeamKills), FormatNumber(battle.TotalMyTeamDamage), FormatNumber(TeamPlay.TeamPlayId));
        Preferences.Set(PendingWarResultKey, report);
        SendWarResult();
    }

    /// <summary>Sends the stored result of a clan war until the server has confirmed it. The server counts each war only once.</summary>
    private void SendWarResult()
    {
        var report = Records.Split(Preferences.GetText(PendingWarResultKey), Separator.Field);
        if (report is not [var clan, var room, var result, var kills, var damage, var side]) return;
        PostParams form = new()
        {
            { "clanTag", clan }, { "room", room }, { "result", result },
            { "kill", kills }, { "damage", damage }, { "teamid", side },
        };
        StartRequest(Scripts.UploadClanWarResult, form, static reply =>
        {
            if (reply == "") Preferences.Delete(PendingWarResultKey);
        }, repeat: Transmission.WarResult);
    }

    public void UploadGameResults()
    {
        if (!IsReady) return;
        var (battle, own, purse) = (GameStats.Instance, GameStats.Instance.GetMyPlayerStats(), UserSettings.Instance);
        StartRequest(Scripts.UploadGameResults, new()
        {
            { "isBW", ConvertUtils.BoolToInt(TeamPlay.IsBrigadeWar) }, { "tp", ConvertUtils.BoolToInt(battle.IsMyPlayerInTeamPlay) },
            { "rona", battle.RoomName }, { "mp", GameConfig.GameSceneNameId },
            { "gr", $"{battle.GameResult}" }, { "gd", battle.GameDuration },
            { "ld", ToTwoDecimals(battle.GameLoadingDuration) }, { "fps", ToTwoDecimals(battle.GameAvgFps) }, { "php", battle.NetworkPing },
            { "ti", own.TankId }, { "ta", ToTwoDecimals(own.TimeAlive) },
            { "st", own.Shots }, { "hi", own.Hits }, { "da", own.Damage }, { "ki", own.Kills },
            { "br", own.BR }, { "xp", own.XP }, { "co", own.TotalCoins }, { "cb", own.CtfBonus },
            { "tc", purse.Coins }, { "gold", purse.Golds },
        }, static reply =>
        {
            Log("upload Game Result" + reply);
            if (reply == Answers.Cheater) HandleBan();
        });
    }

    public void UploadTankStatistic(int tankId)
    {
        var settings = UserSettings.Instance;
        StartRequest(Scripts.TankStatistic, new()
        {
            { "coin", settings.Coins }, { "xp", settings.XP }, { "vasks", settings.Vasks },
            { "tid", tankId }, { "ts", new TankStats(tankId).GetDaoString() },
        }, repeat: Transmission.Statistic);
    }

    private static string ToTwoDecimals(float number) => number.ToString("F2", CultureInfo.InvariantCulture);
}
