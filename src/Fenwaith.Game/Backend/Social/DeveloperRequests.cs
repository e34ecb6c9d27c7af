using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Fetches messages from the developers, and sends reports to them.</summary>
internal sealed class DeveloperRequests(ServerRequests requests, ServerSession session, UserSettings profile, Market market)
{
    private bool _hasRequestedMessage;

    public event Action? BanConfirmed;

    /// <summary>Whether the request for the developers' message has finished.</summary>
    public bool HasMessageReply { get; private set; }

    /// <summary>The developers' message. Null if it hasn't arrived.</summary>
    public string? MessageJson { get; private set; }

    public void FetchNewestVersion()
    {
        if (!market.IsSupportedUpdateCheck()) return;
        RequestForm form = new()
        {
            { "system", "Android" }, { "netww2", AppConstant.VersionNetWW2 }, { "netmodern", AppConstant.VersionNetModerna },
        };
        requests.Send(Endpoints.GetLastVersion, form, reply =>
        {
            var fields = new FieldReader(reply);
            session.NewestVersion.Read(fields);
            if (fields.RemainingFields > 0 && fields.ReadText() is { Length: > 0 } downloadAddress) market.UpdateAppUrl = downloadAddress;
        });
    }

    public void FetchGameProperties(Action<string> onReply) =>
        requests.Send(Endpoints.GetGameProperties, new() { { "own", session.AccountName } }, onReply);

    /// <summary>Requests the developers' message. Each menu does so once, because a change of scene cancels requests.</summary>
    public void FetchMessage()
    {
        if (!session.IsSignedIn || _hasRequestedMessage) return;
        _hasRequestedMessage = true;
        RequestForm form = new()
        {
            { "lbm", profile.LastBackendMessageId }, { "lng", Locale.Instance.UserLanguage },
            { "b", Dice.NextInteger(1, int.MaxValue) },
        };
        requests.Send(Endpoints.BackendMessage, form, reply =>
        {
            MessageJson = reply;
            HasMessageReply = true;
        }, () => HasMessageReply = true);
    }

    public void ReportReadNews() => requests.Send(Endpoints.PostNews, new() { { "news", profile.LastNewsDateHour } });

    /// <summary>Asks for the latest version, only for the server's statistics. The reply is ignored.</summary>
    public void ReportVersionCheck() => requests.Send(Endpoints.LastVersion, new() { { "b", Dice.NextInteger(1, int.MaxValue) } });

    public void FetchBadWords() => requests.Send(Endpoints.BadWords, new(), static reply => BadWords.AddNewPairs(reply.Split('\n')));

    /// <summary>Asks whether the player is banned. The reply also shows whether they have signed in elsewhere.</summary>
    public void CheckBan() => requests.Send(Endpoints.IsUserBanned, new(), reply =>
    {
        if (reply == Replies.Yes) BanConfirmed?.Invoke();
    });

    /// <summary>Reports network events of a battle to the server, if <see cref="DebugOptions.ReportsBattleEvents"/> is on.</summary>
    /// <param name="type">0 for a hit, 1 for the battle's result.</param>
    public void SendNetworkEvent(
        string roomName, string myNick, string otherNick, int type, string text, string score, bool isTeamA, bool isAI) =>
        requests.Send(Endpoints.LogDebugNet, new()
        {
            { "rona", roomName }, { "mnick", myNick }, { "onick", otherNick },
            { "type", type }, { "text", text }, { "score", score }, { "isteama", isTeamA }, { "isai", isAI },
        });

    public void SendAnalytics(string text) => requests.Send(Endpoints.Analytics, new() { { "text", text } });
}
