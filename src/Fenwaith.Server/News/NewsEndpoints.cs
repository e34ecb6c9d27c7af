namespace Fenwaith.Server;

/// <summary>
/// Answers the game's requests for versions, settings and messages from the developers. The operator can change what
/// the game gets in the table "setting". Defaults apply where a row is missing.
/// </summary>
internal static class NewsEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints, Accounts accounts, HostSettings settings)
    {
        var database = endpoints.Database;
        endpoints.Handle(Endpoints.GetLastVersion, _ => GetVersions(database));
        endpoints.Handle(Endpoints.ReportVersionCheck, _ => GetVersions(database));
        endpoints.Handle(Endpoints.GetGameProperties, new GameProperties(accounts, database, settings).Get);
        endpoints.Handle(Endpoints.GetDeveloperMessage, async request =>
        {
            var newestMessage = DeveloperMessage.FindNewest(
                await Settings.LoadByPrefix(database, "message"), request.GetSanitizedValue("lng"));
            return newestMessage != null && newestMessage.Id > request.GetInteger("lbm") ? newestMessage.ToJson() : "";
        });
        endpoints.Handle(Endpoints.BadWords, async _ =>
            string.Join('\n', (await Settings.Load(database, "bad word")).Select(static row => $"{row.Name}/{row.Value}")));
        endpoints.SaveToProfile(Endpoints.PostNews, ("news", ProfileKeys.LastNewsDateHour));
        endpoints.Handle(
            Endpoints.IsUserBanned, static request => Task.FromResult<EndpointReply>(request.Sender.Banned ? Replies.Yes : Replies.No));
        endpoints.LogRequests(Endpoints.BackEndLog, Endpoints.LogBattleEvent, Endpoints.Analytics);
    }

    private static async Task<EndpointReply> GetVersions(Database database)
    {
        var storedRows = await Settings.Load(database, "version");
        var gameVersion = GetValue("game", Accounts.OldestGameVersion.ToString(CultureInfo.InvariantCulture));
        return Records.Join(Separator.Field, gameVersion, GetValue("net", Protocol.ClientVersion), GetValue("update", ""));

        string GetValue(string name, string defaultValue) => storedRows.FirstOrDefault(row => row.Name == name).Value ?? defaultValue;
    }
}
