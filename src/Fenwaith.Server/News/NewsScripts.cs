using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Answers the game's requests for versions, settings and messages from the developers, and lets moderators ban players. The operator can
/// change what the game gets in the table "setting". Defaults apply where a row is missing.
/// </summary>
internal static class NewsScripts
{
    public static void Map(ScriptMap scripts, Accounts accounts, Database database, HostSettings settings)
    {
        scripts.Handle(Scripts.GetLastVersion, Versions);
        scripts.Handle(Scripts.LastVersion, Versions);
        // The scope "room server" can name a room server for a region: a row named "eu" with the value "HOST:PORT". That server has to use
        // the same database, because the accounts are there.
        var ownProperties = Settings.CreateCachedLoader(database, "property", "room server");
        scripts.Handle(Scripts.GetGameProperties, GameProperties);
        scripts.Handle(Scripts.BackendMessage, async call =>
        {
            var newest = DeveloperMessage.FindNewest(
                await Settings.LoadByPrefix(database, "message"), call.GetSanitized("lng"));
            return newest != null && newest.Id > call.GetInteger("lbm") ? newest.Format() : "";
        });
        scripts.Handle(Scripts.BadWords, async _ =>
            string.Join('\n', (await Settings.Load(database, "bad word")).Select(static row => $"{row.Name}/{row.Value}")));
        scripts.Handle(Scripts.PostNews, call => Profiles.SaveFields(database, call, ("news", ProfileKeys.LastNewsDateHour)));
        scripts.Handle(Scripts.IsUserBanned, static call => Task.FromResult<ScriptReply>(call.Sender.Banned ? Answers.Yes : Answers.No));
        scripts.Handle(Scripts.UserBanned, call => Ban(database, call));
        scripts.Handle(Scripts.UserBannedFromNick, call => Ban(database, call));
        scripts.Handle(Scripts.BackEndLog, call => Events.Record(database, call));
        scripts.Handle(Scripts.LogDebugNet, call => Events.Record(database, call));
        scripts.Handle(Scripts.Analytics, call => Events.Record(database, call));

        async Task<ScriptReply> Versions(ScriptCall call)
        {
            var own = await Settings.Load(database, "version");
            var game = Value("game", Accounts.OldestVersion.ToString(CultureInfo.InvariantCulture));
            return Records.Join(Separator.Field, game, Value("net", Wire.NetVersion), Value("update", ""));

            string Value(string name, string usual) => own.FirstOrDefault(row => row.Name == name).Value ?? usual;
        }

        async Task<ScriptReply> GameProperties(ScriptCall call)
        {
            var own = await ownProperties();
            var all = PropertyKeys.Defaults.Where(usual => own.All(row => row.Name != usual.Name))
                .Concat(own).ToList();
            all.Add((Scripts.HasGamesAccount, Has(SignInSettings.GamesAccount)));
            all.Add((Scripts.HasSocialNetwork, Has(SignInSettings.SocialNetwork)));
            if (call.Find("nick") is { Length: > 0 } nick)
            {
                var account = await accounts.Find(nick);
                // This shows the moderators' tools in the game. The server checks the player's rights again whenever a tool is used.
                all.Add(("istester", account is { IsModerator: true } ? "1" : "0"));
                if (account is { ChatBanned: true }) all.Add((ProfileKeys.CanUseChat, "0"));
                // Each player gets the season's greeting only once, so make sure that it isn't somebody else who asks for it.
                if (await accounts.Authenticate(nick, call.GetRaw("own")) is var (owner, _)
                    && await ClaimSeasonGreeting(database, owner, settings.Clock.GetUtcNow()) is { } greeting)
                {
                    all.Add((greeting, "1"));
                }
            }
            return string.Join(Separator.Setting, all.Select(static row => row.Name + Separator.SettingValue + row.Value));
        }

        string Has(int kind) => settings.Services.ContainsKey(kind) ? "1" : "0";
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
        var season = new
        {
            scope = $"{greeting} {today.AddDays(5).Year}",
            name = account.Id.ToString(CultureInfo.InvariantCulture),
            account.Id,
        };
        var isDue = await database.Read(transaction => transaction.QueryFirst<long>("""
            SELECT COUNT(*) FROM profile WHERE account_id = @Id AND experience > 0
            AND NOT EXISTS (SELECT 1 FROM setting WHERE scope = @scope AND name = @name)
            """, season)) == 1;
        if (!isDue) return null;
        var isFirst = await database.Write(transaction => transaction.Execute(
            "INSERT INTO setting (scope, name, value) VALUES (@scope, @name, '1') ON CONFLICT DO NOTHING", season)) == 1;
        return isFirst ? greeting : null;
    }

    private static Task<ScriptReply> Ban(Database database, ScriptCall call) => call.WriteLocked(database, async (transaction, sender) =>
    {
        var nick = call["chnick"];
        if (!sender.IsModerator || await Accounts.Find(transaction, nick) is not { } player) return ScriptCall.Refuse(call.Script);
        var banned = await transaction.Execute(
            "UPDATE account SET banned = 1, ban_reason = @reason WHERE id = @Id AND is_moderator = 0",
            new { reason = call.GetSanitized("reason"), player.Id });
        return banned == 1 ? Answers.BannedNick + nick : ScriptCall.Refuse(call.Script);
    });
}
