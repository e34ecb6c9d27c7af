using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Answers the game's requests for versions, settings and messages from the developers, and lets moderators ban players. The operator can
/// change what the game gets in the table "setting". Defaults apply where a row is missing.
/// </summary>
internal static class NewsEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints, Accounts accounts, Database database, HostSettings settings)
    {
        endpoints.Handle(Endpoints.GetLastVersion, GetVersions);
        endpoints.Handle(Endpoints.LastVersion, GetVersions);
        // The scope "room server" can name a room server for a region: a row named "eu" with the value "HOST:PORT". That server has to use
        // the same database, because the accounts are there.
        var loadStoredProperties = Settings.CreateCachedLoader(database, "property", "room server");
        endpoints.Handle(Endpoints.GetGameProperties, GetGameProperties);
        endpoints.Handle(Endpoints.BackendMessage, async request =>
        {
            var newestMessage = DeveloperMessage.FindNewest(
                await Settings.LoadByPrefix(database, "message"), request.GetSanitizedValue("lng"));
            return newestMessage != null && newestMessage.Id > request.GetInteger("lbm") ? newestMessage.ToJson() : "";
        });
        endpoints.Handle(Endpoints.BadWords, async _ =>
            string.Join('\n', (await Settings.Load(database, "bad word")).Select(static row => $"{row.Name}/{row.Value}")));
        endpoints.Handle(Endpoints.PostNews, request => Profiles.SaveFields(database, request, ("news", ProfileKeys.LastNewsDateHour)));
        endpoints.Handle(
            Endpoints.IsUserBanned, static request => Task.FromResult<EndpointReply>(request.Sender.Banned ? Replies.Yes : Replies.No));
        endpoints.Handle(Endpoints.UserBanned, request => Ban(database, request));
        endpoints.Handle(Endpoints.UserBannedFromNick, request => Ban(database, request));
        endpoints.Handle(Endpoints.BackEndLog, request => EventLog.RecordRequest(database, request));
        endpoints.Handle(Endpoints.LogDebugNet, request => EventLog.RecordRequest(database, request));
        endpoints.Handle(Endpoints.Analytics, request => EventLog.RecordRequest(database, request));

        async Task<EndpointReply> GetVersions(EndpointRequest request)
        {
            var storedRows = await Settings.Load(database, "version");
            var gameVersion = GetValue("game", Accounts.OldestGameVersion.ToString(CultureInfo.InvariantCulture));
            return Records.Join(Separator.Field, gameVersion, GetValue("net", Protocol.NetVersion), GetValue("update", ""));

            string GetValue(string name, string defaultValue) => storedRows.FirstOrDefault(row => row.Name == name).Value ?? defaultValue;
        }

        async Task<EndpointReply> GetGameProperties(EndpointRequest request)
        {
            var storedRows = await loadStoredProperties();
            var properties = GamePropertyKeys.Defaults.Where(defaultValue => storedRows.All(row => row.Name != defaultValue.Name))
                .Concat(storedRows).ToList();
            properties.Add((Endpoints.HasGamesAccount, FormatAvailability(SignInSettings.GamesAccount)));
            properties.Add((Endpoints.HasSocialNetwork, FormatAvailability(SignInSettings.SocialNetwork)));
            if (request.FindValue("nick") is { Length: > 0 } nick)
            {
                var account = await accounts.FindByNick(nick);
                // This shows the moderators' tools in the game. The server checks the player's rights again whenever a tool is used.
                properties.Add(("istester", account is { IsModerator: true } ? "1" : "0"));
                if (account is { ChatBanned: true }) properties.Add((ProfileKeys.CanUseChatKey, "0"));
                // Each player gets the season's greeting only once, so make sure that the request really comes from this player.
                if (await accounts.Authenticate(nick, request.GetRawValue("own")) is var (verifiedAccount, _)
                    && await ClaimSeasonGreeting(database, verifiedAccount, settings.Clock.GetUtcNow()) is { } greeting)
                {
                    properties.Add((greeting, "1"));
                }
            }
            return string.Join(Separator.Setting, properties.Select(static row => row.Name + Separator.SettingValue + row.Value));
        }

        string FormatAvailability(int serviceKind) => settings.SignInServices.ContainsKey(serviceKind) ? "1" : "0";
    }

    /// <summary>
    /// Returns the greeting for Christmas or New Year, but only once for each player. New players get none, because nothing should delay
    /// their first battle.
    /// </summary>
    private static async Task<string?> ClaimSeasonGreeting(Database database, Account account, DateTimeOffset today)
    {
        var greeting = today switch
        {
            { Month: 12, Day: >= 24 and <= 26 } => "Christmas",
            { Month: 12, Day: 31 } or { Month: 1, Day: 1 } => "NEWYEAR",
            _ => null,
        };
        if (greeting == null) return null;
        var greetingRow = new
        {
            scope = $"{greeting} {today.AddDays(5).Year}",
            name = account.Id.ToString(CultureInfo.InvariantCulture),
            account.Id,
        };
        var isGreetingDue = await database.Read(transaction => transaction.QueryFirst<long>("""
            SELECT COUNT(*) FROM profile WHERE account_id = @Id AND experience > 0
            AND NOT EXISTS (SELECT 1 FROM setting WHERE scope = @scope AND name = @name)
            """, greetingRow)) == 1;
        if (!isGreetingDue) return null;
        var isFirstRequest = await database.Write(transaction => transaction.Execute(
            "INSERT INTO setting (scope, name, value) VALUES (@scope, @name, '1') ON CONFLICT DO NOTHING", greetingRow)) == 1;
        return isFirstRequest ? greeting : null;
    }

    private static Task<EndpointReply> Ban(
        Database database, EndpointRequest request) => request.WriteLocked(database, async (transaction, sender) =>
    {
        var nick = request["chnick"];
        if (!sender.IsModerator || await Accounts.FindByNick(transaction, nick) is not { } player)
            return EndpointRequest.CreateRefusal(request.Endpoint);
        var bannedCount = await transaction.Execute(
            "UPDATE account SET banned = 1, ban_reason = @reason WHERE id = @Id AND is_moderator = 0",
            new { reason = request.GetSanitizedValue("reason"), player.Id });
        return bannedCount == 1 ? Replies.BannedNick + nick : EndpointRequest.CreateRefusal(request.Endpoint);
    });
}
