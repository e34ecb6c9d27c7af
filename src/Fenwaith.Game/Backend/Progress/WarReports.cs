using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>
/// Reports which clan has won a clan war. The result is stored until the server has confirmed it. The server counts each war only once.
/// </summary>
/// <param name="battle">The last battle.</param>
internal sealed class WarReports(ServerRequests requests, GameStats battle)
{
    private const string PendingResultKey = "unheardWarResult";

    /// <summary>Stores and sends the result if the last battle belonged to a clan war.</summary>
    public void ReportResult()
    {
        if (TeamPlay.War is not { } war) return;
        var result = GetResult(isChallenger: war.Team == 1);
        requests.Log("BRIGADE RESULT: " + result);
        war.Result = UiText.WarResultsPending;
        Preferences.Set(PendingResultKey, Records.Join(Separator.Field,
            war.ClanTag, war.RoomName, result,
            FormatNumber(battle.TotalMyTeamKills), FormatNumber(battle.TotalMyTeamDamage), FormatNumber(war.Team)));
        SendPendingResult();
    }

    /// <summary>
    /// Players who lost the connection don't know the result and send an empty one, so that the other clan's report counts.
    /// </summary>
    private string GetResult(bool isChallenger)
    {
        var isEnemyAbsent = battle.GetEnemyTeamPlayers().Count == 0;
        return battle.GameResult switch
        {
            GameResultEnum.Victory when isEnemyAbsent => isChallenger ? "ForfeitInvited" : "ForfeitChallenger",
            GameResultEnum.Victory => isChallenger ? "VictoryChallenger" : "VictoryInvited",
            GameResultEnum.Defeat => isChallenger ? "VictoryInvited" : "VictoryChallenger",
            GameResultEnum.Draw => "Draw",
            _ => "",
        };
    }

    /// <summary>Sends the result that the server hasn't confirmed yet, if there is one.</summary>
    public void SendPendingResult()
    {
        var report = Records.Split(Preferences.GetText(PendingResultKey), Separator.Field);
        if (report is not [var clanTag, var roomName, var result, var kills, var damage, var teamId]) return;
        PostParams form = new()
        {
            { "clanTag", clanTag }, { "room", roomName }, { "result", result },
            { "kill", kills }, { "damage", damage }, { "teamid", teamId },
        };
        requests.Start(Endpoints.UploadClanWarResult, form, static reply =>
        {
            if (reply == "") Preferences.Delete(PendingResultKey);
        }, retryType: RetryableRequest.WarResult);
    }

    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
}
