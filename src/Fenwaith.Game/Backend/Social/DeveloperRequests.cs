using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Fetches what the developers or the server's operator have set for all players, and sends reports to them.</summary>
internal sealed class DeveloperRequests(ServerRequests requests, ServerSession session, UserSettings profile, Market market)
{
    public event Action? BanConfirmed;

    /// <summary>A number that makes the address of a request unique, so that no proxy replies from its cache.</summary>
    private static int CreateUniqueNumber() => Dice.NextInteger(1, int.MaxValue);

    public void FetchNewestVersion()
    {
        if (!market.IsSupportedUpdateCheck()) return;
        RequestForm form = new()
        {
            { "system", "Android" }, { "netww2", Protocol.NetVersion }, { "netmodern", Protocol.NetVersion },
        };
        requests.Send(Endpoints.GetLastVersion, form, reply =>
        {
            var fields = new FieldReader(reply);
            session.NewestVersion.Read(fields);
            if (fields.RemainingFields > 0 && fields.ReadText() is { Length: > 0 } downloadAddress) market.UpdateAppUrl = downloadAddress;
        });
    }

    /// <summary>Asks for the latest version, only for the server's statistics. The reply is ignored.</summary>
    public void ReportVersionCheck() => requests.Send(Endpoints.LastVersion, new() { { "b", CreateUniqueNumber() } });

    public void FetchGameProperties(Action<string> onReply) =>
        requests.Send(Endpoints.GetGameProperties, new() { { "own", session.AccountName } }, onReply);

    /// <summary>Fetches a message to all players, as JSON. The reply is empty if there is none that the player hasn't read.</summary>
    public Routine FetchMessage(Action<string> onReply) => requests.Send(Endpoints.BackendMessage, new()
    {
        { "lbm", profile.LastBackendMessageId }, { "lng", Locale.Instance.UserLanguage }, { "b", CreateUniqueNumber() },
    }, onReply);

    public void ReportReadNews() => requests.Send(Endpoints.PostNews, new() { { "news", profile.LastNewsDateHour } });

    public void FetchBadWords() => requests.Send(Endpoints.BadWords, new(), static reply => BadWords.AddNewPairs(reply.Split('\n')));

    /// <summary>Asks whether the player is banned. If they have signed in elsewhere, <see cref="ServerRequests"/> finds that out too.</summary>
    public void CheckBan() => requests.Send(Endpoints.IsUserBanned, new(), reply =>
    {
        if (reply == Replies.Yes) BanConfirmed?.Invoke();
    });

    /// <summary>Reports an event of a battle to the server. See <see cref="BattleLog"/>.</summary>
    public void SendNetworkEvent(
        string roomName, string myNick, string otherNick, int type, string text, string score, bool isTeamA, bool isAI) =>
        requests.Send(Endpoints.LogDebugNet, new()
        {
            { "rona", roomName }, { "mnick", myNick }, { "onick", otherNick },
            { "type", type }, { "text", text }, { "score", score }, { "isteama", isTeamA }, { "isai", isAI },
        });

    public void SendAnalytics(string text) => requests.Send(Endpoints.Analytics, new() { { "text", text } });
}
