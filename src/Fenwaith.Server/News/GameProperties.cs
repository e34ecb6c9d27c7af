using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// The settings that each game requests when it starts. Some are the same for all players, and others depend on the player. The operator
/// can change them in the table "setting".
/// </summary>
internal sealed class GameProperties(Accounts accounts, Database database, HostSettings settings)
{
    /// <summary>
    /// The scope "room server" can name a room server for a region: a row named "eu" with the value "HOST:PORT". That server has to use the
    /// same database, because the accounts are there.
    /// </summary>
    private readonly Func<Task<IReadOnlyList<(string Name, string Value)>>> _loadStoredProperties =
        Settings.CreateCachedLoader(database, "property", "room server");

    public async Task<EndpointReply> Get(EndpointRequest request)
    {
        var storedRows = await _loadStoredProperties();
        var defaults = GamePropertyKeys.Defaults.Where(defaultValue => storedRows.All(row => row.Name != defaultValue.Name));
        List<(string Name, string Value)> properties =
        [
            .. defaults, .. storedRows,
            (Endpoints.HasGamesAccount, FormatAvailability(SignInSettings.GamesAccount)),
            (Endpoints.HasSocialNetwork, FormatAvailability(SignInSettings.SocialNetwork)),
        ];
        if (request.FindValue("nick") is { Length: > 0 } nick) await AddPlayerProperties(properties, nick, request.GetRawValue("own"));
        return string.Join(Separator.Setting, properties.Select(static row => row.Name + Separator.SettingValue + row.Value));
    }

    private string FormatAvailability(int serviceKind) => settings.SignInServices.ContainsKey(serviceKind) ? "1" : "0";

    /// <param name="encryptedNick">Proves that the request really comes from this player.</param>
    private async Task AddPlayerProperties(List<(string Name, string Value)> properties, string nick, string? encryptedNick)
    {
        var account = await accounts.FindByNick(nick);
        // This shows the moderators' tools in the game. The server checks the player's rights again whenever a tool is used.
        properties.Add(("istester", account is { IsModerator: true } ? "1" : "0"));
        if (account is { ChatBanned: true }) properties.Add((ProfileKeys.CanUseChatKey, "0"));
        // Each player gets the season's greeting only once, so nobody else may request it.
        if (await accounts.Authenticate(nick, encryptedNick) is not var (sender, _)) return;
        if (await SeasonGreetings.Claim(database, sender, settings.Clock.GetUtcNow()) is { } greeting) properties.Add((greeting, "1"));
    }
}
