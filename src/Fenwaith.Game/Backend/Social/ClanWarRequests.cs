using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Requests about clan wars and the ranking of clans.</summary>
internal sealed class ClanWarRequests(ServerRequests requests, PlayerClan clan, UserSettings profile)
{
    public void FetchServerTime(Action<string> onReply) => requests.Send(Endpoints.GetServerTime, new(), onReply);
    public void FetchWar(Action<string> onReply) => requests.Send(Endpoints.GetClanWar, CreateOwnClanForm(), onReply);

    private RequestForm CreateOwnClanForm() => new() { { "clanTag", clan.Tag } };

    public void Challenge(string enemyTag, Action<string> onReply)
    {
        var era = profile.Selection.Era == EnumEra.modernEra ? "Modern" : "WW2";
        RequestForm form = new()
        {
            { "challengerClanTag", clan.Tag }, { "invitedClanTag", enemyTag }, { "era", era },
            { "time", Clock.Local.ToString(Records.TimeFormat, CultureInfo.InvariantCulture) },
        };
        requests.Send(Endpoints.AddClanWar, form, onReply);
    }

    public void CheckRoom(string roomName, Action<string> onReply) =>
        requests.Send(Endpoints.ControlClanBattleWar, new() { { "roomName", roomName } }, onReply);

    /// <summary>Stores a change to the clan's team for a clan war.</summary>
    /// <param name="change">The players who were added or removed, and the whole team.</param>
    public void SaveTeamChange(string type, string change, Action<string> onStored) =>
        requests.Send(Endpoints.ChangeWarTeam, new() { { "msgid", type }, { "msg", change } }, onStored);

    /// <summary>Fetches the newest change to the clan's team for a clan war.</summary>
    public void FetchTeamChange(Action<string> onReply) => requests.Send(Endpoints.GetWarTeam, new() { { "random", 0 } }, onReply);

    public void FetchStatistics(Action<string> onReply) => requests.Send(Endpoints.GetClanStatistic, CreateOwnClanForm(), onReply);
    public void FetchLeaderBoard(Action<string> onReply) => requests.Send(Endpoints.GetClanLadderBoard, CreateOwnClanForm(), onReply);
}
