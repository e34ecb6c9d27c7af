namespace Fenwaith.Game;

internal sealed class ClanWarRequests(
    ServerRequests requests, ClanRequests clans, InboxRequests inbox, PlayerClan clan, UserSettings profile)
{
    /// <summary>Raised when the inbox of a clan's commander contains news about a clan war, so that their game can be told to load it.</summary>
    public event Action<string>? CommanderNotified;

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
        requests.Send(Endpoints.EnterWar, new() { { "roomName", roomName } }, onReply);

    /// <param name="change">The players who were added or removed, and the whole team.</param>
    public void SaveTeamChange(string type, string change, Action<string> onStored) =>
        requests.Send(Endpoints.ChangeWarTeam, new() { { "msgid", type }, { "msg", change } }, onStored);

    public void FetchTeamChange(Action<string> onReply) =>
        requests.Send(Endpoints.GetWarTeam, new() { { "random", 0 } }, onReply);
    public void FetchStatistics(Action<string> onReply) =>
        requests.Send(Endpoints.GetClanStatistic, CreateOwnClanForm(), onReply);
    public void FetchLeaderBoard(Action<string> onReply) => requests.Send(Endpoints.GetClanRanking, CreateOwnClanForm(), onReply);

    /// <summary>Notifies the general and the commanders of another clan, and makes their clients check for clan wars.</summary>
    public void NotifyCommanders(string clanName, string code, string text) => clans.LoadClan(clanName, loadedClan =>
    {
        var commanders = loadedClan?.Users.Where(static user => user.CanManageWars) ?? [];
        foreach (var user in commanders) NotifyAboutWar(user.UserNick, code, text);
    });

    public void NotifyAboutWar(string nick, string code, string text) =>
        inbox.SendNotification(nick, code, text, () => CommanderNotified?.Invoke(nick));
}
