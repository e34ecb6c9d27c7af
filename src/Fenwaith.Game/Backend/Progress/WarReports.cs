namespace Fenwaith.Game;

/// <summary>Reports who has won a clan war, until the server has confirmed it. The server counts each war only once.</summary>
internal sealed class WarReports(ServerRequests requests, GameStats lastBattle)
{
    private const string PendingResultKey = "unheardWarResult";

    public void ReportResult()
    {
        if (TeamPlay.War is not { } war) return;
        var result = GetResult(isChallenger: war.IsChallenger);
        requests.WriteLog("BRIGADE RESULT: " + result);
        war.Result = UiText.WarResultsPending;
        Preferences.Set(PendingResultKey, Records.Join(Separator.Field,
            war.ClanTag, war.RoomName, result,
            FormatNumber(lastBattle.TotalMyTeamKills), FormatNumber(lastBattle.TotalMyTeamDamage), FormatNumber(war.Team)));
        SendPendingResult();
    }

    private string GetResult(bool isChallenger)
    {
        var isEnemyAbsent = lastBattle.GetEnemyTeamPlayers().Count == 0;
        return lastBattle.GameResult switch
        {
            // An absent clan has forfeited the war.
            GameResultEnum.Victory when isEnemyAbsent => isChallenger ? "ForfeitInvited" : "ForfeitChallenger",
            GameResultEnum.Victory => isChallenger ? "VictoryChallenger" : "VictoryInvited",
            GameResultEnum.Defeat => isChallenger ? "VictoryInvited" : "VictoryChallenger",
            GameResultEnum.Draw => "Draw",
            _ => "", // the player has lost the connection and doesn't know the result, so only the other clan's report counts
        };
    }

    public void SendPendingResult()
    {
        var report = Records.Split(Preferences.GetText(PendingResultKey), Separator.Field);
        if (report is not [var clanTag, var roomName, var result, var kills, var damage, var teamId]) return;
        RequestForm form = new()
        {
            { "clanTag", clanTag }, { "room", roomName }, { "result", result },
            { "kill", kills }, { "damage", damage }, { "teamid", teamId },
        };
        requests.Send(Endpoints.UploadClanWarResult, form, static reply =>
        {
            var isStored = reply == "";
            if (isStored) Preferences.Delete(PendingResultKey);
        }, retryType: RetryableRequest.WarResult);
    }

    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
}
