using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Answers the game's requests for versions, settings and messages from the developers, and lets moderators ban players. The operator can
/// change what the game gets in the table "setting". Defaults apply where a row is missing.
/// </summary>
internal static class NewsScripts
{
    public static void RegisterHandlers(ScriptRouter scripts, Accounts accounts, Database database, HostSettings settings)
    {
        scripts.Handle(Scripts.GetLastVersion, GetVersions);
        scripts.Handle(Scripts.LastVersion, GetVersions);
        // The scope "room server" can name a room server for a region: a row named "eu" with the value "HOST:PORT". That server has to use
        // the same database, because the accounts are there.
        var loadStoredProperties = Settings.CreateCachedLoader(database, "property", "room server");
        scripts.Handle(Scripts.GetGameProperties, GetGameProperties);
        scripts.Handle(Scripts.BackendMessage, async call =>
        {
            var newestMessage = DeveloperMessage.FindNewest(
                await Settings.LoadByPrefix(database, "message"), call.GetSanitizedValue("lng"));
            return newestMessage != null && newestMessage.Id > call.GetInteger("lbm") ? newestMessage.ToJson() : "";
        });
        scripts.Handle(Scripts.BadWords, async _ =>
            string.Join('\n', (await Settings.Load(database, "bad word")).Select(static row => $"{row.Name}/{row.Value}")));
        scripts.Handle(Scripts.PostNews, call => Profiles.SaveFields(database, call, ("news", ProfileKeys.LastNewsDateHour)));
        scripts.Handle(Scripts.IsUserBanned, static call => Task.FromResult<ScriptReply>(call.Sender.Banned ? Replies.Yes : Replies.No));
        scripts.Handle(Scripts.UserBanned, call => Ban(database, call));
        scripts.Handle(Scripts.UserBannedFromNick, call => Ban(database, call));
        scripts.Handle(Scripts.BackEndLog, call => EventLog.RecordRequest(database, call));
        scripts.Handle(Scripts.LogDebugNet, call => EventLog.RecordRequest(database, call));
        scripts.Handle(Scripts.Analytics, call => EventLog.RecordRequest(database, call));

        async Task<ScriptReply> GetVersions(ScriptCall call)
        {
            var storedRows = await Settings.Load(database, "version");
            var gameVersion = GetValue("game", Accounts.OldestGameVersion.ToString(CultureInfo.InvariantCulture));
            return Records.Join(Separator.Field, gameVersion, GetValue("net", Protocol.NetVersion), GetValue("update", ""));

            string GetValue(string name, string defaultValue) => storedRows.FirstOrDefault(row => row.Name == name).Value ?? defaultValue;
        }

        async Task<ScriptReply> GetGameProperties(ScriptCall call)
        {
            var storedRows = await loadStoredProperties();
            var properties = GamePropertyKeys.Defaults.Where(defaultValue => storedRows.All(row => row.Name != defaultValue.Name))
                .Concat(storedRows).ToList();
            properties.Add((Scripts.HasGamesAccount, FormatAvailability(SignInSettings.GamesAccount)));
            properties.Add((Scripts.HasSocialNetwork, FormatAvailability(SignInSettings.SocialNetwork)));
            if (call.FindValue("nick") is { Length: > 0 } nick)
            {
                var account = await accounts.FindByNick(nick);
                // This shows the moderators' tools in the game. The server checks the player's rights again whenever a tool is used.
                properties.Add(("istester", account is { IsModerator: true } ? "1" : "0"));
                if (account is { ChatBanned: true }) properties.Add((ProfileKeys.CanUseChat, "0"));
                // Each player gets the season's greeting only once, so make sure that it isn't somebody else who asks for it.
                if (await accounts.Authenticate(nick, call.GetRawValue("own")) is var (verifiedAccount, _)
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

    private static Task<ScriptReply> Ban(Database database, ScriptCall call) => call.WriteLocked(database, async (transaction, sender) =>
    {
        var nick = call["chnick"];
        if (!sender.IsModerator || await Accounts.FindByNick(transaction, nick) is not { } player) return ScriptCall.CreateRefusal(call.Script);
        var bannedCount = await transaction.Execute(
            "UPDATE account SET banned = 1, ban_reason = @reason WHERE id = @Id AND is_moderator = 0",
            new { reason = call.GetSanitizedValue("reason"), player.Id });
        return bannedCount == 1 ? Replies.BannedNick + nick : ScriptCall.CreateRefusal(call.Script);
    });
}
