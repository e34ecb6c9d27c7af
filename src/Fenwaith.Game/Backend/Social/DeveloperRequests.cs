using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>Fetches messages from the developers, and sends reports to them.</summary>
internal sealed class DeveloperRequests(ServerRequests requests, ServerSession session, UserSettings profile)
{
    private bool _hasRequestedMessage;

    public event Action? BanConfirmed;

    /// <summary>Whether the request for the developers' message has finished.</summary>
    public bool HasMessageReply { get; private set; }

    /// <summary>The developers' message. Null if it hasn't arrived.</summary>
    public string? MessageJson { get; private set; }

    public void FetchNewestVersion()
    {
        if (!Market.Instance.IsSupportedUpdateCheck()) return;
        PostParams form = new()
        {
            { "system", "Android" }, { "netww2", AppConstant.VersionNetWW2 }, { "netmodern", AppConstant.VersionNetModerna },
        };
        requests.Start(Endpoints.GetLastVersion, form, static reply =>
        {
            var fields = new FieldReader(reply);
            var gameVersion = fields.ReadInt();
            int? newestVersion = fields.HasFailed ? null : gameVersion;
            UserAccount.Instance.NewestVersion.Set(newestVersion, fields.ReadInt()); // the protocol is 0 if the server hasn't sent it
            if (fields.RemainingFields > 0 && fields.ReadText() is { Length: > 0 } downloadAddress)
                Market.Instance.UpdateAppUrl = downloadAddress;
        });
    }

    /// <summary>Fetches the game's settings from the server.</summary>
    public void FetchGameProperties(Action<string> onReply) =>
        requests.Start(Endpoints.GetGameProperties, new() { { "own", session.AccountName } }, onReply);

    /// <summary>
    /// Requests the developers' message. Each menu does this once, because a change of scene may have cancelled the last request.
    /// </summary>
    public void FetchMessage()
    {
        if (!session.IsSignedIn || _hasRequestedMessage) return;
        _hasRequestedMessage = true;
        PostParams form = new()
        {
            { "lbm", profile.LastBackendMessageId }, { "lng", Locale.Instance.UserLanguage },
            { "b", Dice.NextInteger(1, int.MaxValue) },
        };
        requests.Start(Endpoints.BackendMessage, form, reply =>
        {
            MessageJson = reply;
            HasMessageReply = true;
        }, () => HasMessageReply = true);
    }

    public void ReportReadNews() => requests.Start(Endpoints.PostNews, new() { { "news", profile.LastNewsDateHour } });

    /// <summary>
    /// Asks the server for the latest version. The reply is ignored, because the request only feeds the server's statistics.
    /// </summary>
    public void ReportVersionCheck() => requests.Start(Endpoints.LastVersion, new() { { "b", Dice.NextInteger(1, int.MaxValue) } });

    public void FetchBadWords() => requests.Start(Endpoints.BadWords, new(), static reply => BadWords.AddNewPairs(reply.Split('\n')));

    /// <summary>
    /// Asks the server whether the player is banned. The reply also shows whether they have signed in on another machine.
    /// </summary>
    public void CheckBan() => requests.Start(Endpoints.IsUserBanned, new(), reply =>
    {
        if (reply == Replies.Yes) BanConfirmed?.Invoke();
    });

    /// <summary>Reports network events of a battle to the server, if <see cref="DebugOptions.ReportsBattleEvents"/> is on.</summary>
    /// <param name="type">0 for a hit, 1 for the battle's result.</param>
    public void SendNetworkEvent(
        string roomName, string myNick, string otherNick, int type, string text, string score, bool isTeamA, bool isAI) =>
        requests.Start(Endpoints.LogDebugNet, new()
        {
            { "rona", roomName }, { "mnick", myNick }, { "onick", otherNick },
            { "type", type }, { "text", text }, { "score", score }, { "isteama", isTeamA }, { "isai", isAI },
        });

    public void SendAnalytics(string text) => requests.Start(Endpoints.Analytics, new() { { "text", text } });
}
