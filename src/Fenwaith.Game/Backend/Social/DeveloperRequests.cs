namespace Fenwaith.Game;

/// <summary>Fetches what the developers or the server's operator have set for all players, and sends reports to them.</summary>
internal sealed class DeveloperRequests(ServerRequests requests, ServerSession session, UserSettings profile, Market market)
{
    /// <summary>A random number in the address of a request, so that no proxy replies from its cache.</summary>
    private static int CreateCacheBreaker() => Dice.NextInteger(1, int.MaxValue);

    public void FetchNewestVersion()
    {
        if (!market.IsSupportedUpdateCheck()) return;
        RequestForm form = new()
        {
            { "system", "Android" }, // not read by the server that comes with the game
            { "netww2", Protocol.ClientVersion }, { "netmodern", Protocol.ClientVersion }, // both eras have the same protocol
        };
        requests.Send(Endpoints.GetLastVersion, form, reply =>
        {
            var fields = new FieldReader(reply);
            session.NewestVersion.Read(fields);
            if (fields.RemainingFields > 0 && fields.ReadText() is { Length: > 0 } downloadAddress)
                market.UpdateAppUrl = downloadAddress;
        });
    }

    /// <summary>Asks for the latest version, only for the server's statistics. The reply is ignored.</summary>
    public void ReportVersionCheck() => requests.Send(Endpoints.ReportVersionCheck, new() { { "b", CreateCacheBreaker() } });

    public void FetchGameProperties(Action<string> onReply) =>
        requests.Send(Endpoints.GetGameProperties, new() { { "own", session.AccountName } }, onReply);

    /// <summary>Fetches a message to all players, as JSON. The reply is empty if there is none that the player hasn't read.</summary>
    public Routine FetchMessage(Action<string> onReply) => requests.Send(Endpoints.GetDeveloperMessage, new()
    {
        { "lbm", profile.LastBackendMessageId }, { "lng", Locale.Instance.UserLanguage }, { "b", CreateCacheBreaker() },
    }, onReply);

    public void ReportReadNews() => requests.Send(Endpoints.PostNews, new() { { "news", profile.LastNewsDateHour } });

    public void FetchBadWords() =>
        requests.Send(Endpoints.BadWords, new(), static reply => BadWords.AddNewPairs(reply.Split('\n')));

    public void SendAnalytics(string text) => requests.Send(Endpoints.Analytics, new() { { "text", text } });
}
