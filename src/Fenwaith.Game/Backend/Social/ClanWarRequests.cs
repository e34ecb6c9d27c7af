using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>Requests about clan wars and the ranking of clans.</summary>
internal sealed class ClanWarRequests(ServerRequests requests, PlayerClan clan)
{
    public void FetchServerTime(Action<string> onReply) => requests.Start(Endpoints.GetServerTime, new(), onReply);
    public void FetchWar(Action<string> onReply) => requests.Start(Endpoints.GetClanWar, CreateOwnClanForm(), onReply);

    private PostParams CreateOwnClanForm() => new() { { "clanTag", clan.Tag } };

    public void Challenge(string enemyTag, Action<string> onReply)
    {
        var era = UserSettings.Instance.Era == EnumEra.modernEra ? "Modern" : "WW2";
        PostParams form = new()
        {
            { "challengerClanTag", clan.Tag }, { "invitedClanTag", enemyTag }, { "era", era },
            { "time", Clock.Local.ToString(Records.TimeFormat, CultureInfo.InvariantCulture) },
        };
        requests.Start(Endpoints.AddClanWar, form, onReply);
    }

    public void CheckRoom(string roomName, Action<string> onReply) =>
        requests.Start(Endpoints.ControlClanBattleWar, new() { { "roomName", roomName } }, onReply);

    /// <summary>Stores a change to the clan's team for a clan war.</summary>
    /// <param name="change">The players who were added or removed, and the whole team.</param>
    public void SaveTeamChange(string type, string change, Action<string> onStored) =>
        requests.Start(Endpoints.SaveRpc, new() { { "msgid", type }, { "msg", change } }, onStored);

    /// <summary>Fetches the newest change to the clan's team for a clan war.</summary>
    public void FetchTeamChange(Action<string> onReply) => requests.Start(Endpoints.GetRpc, new() { { "random", 0 } }, onReply);

    public void FetchStatistics(Action<string> onReply) => requests.Start(Endpoints.GetClanStatistic, CreateOwnClanForm(), onReply);
    public void FetchLeaderBoard(Action<string> onReply) => requests.Start(Endpoints.GetClanLadderBoard, CreateOwnClanForm(), onReply);
}
