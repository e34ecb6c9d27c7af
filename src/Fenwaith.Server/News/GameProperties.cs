namespace Fenwaith.Server;

/// <summary>
/// Returns the properties that turn functions of a game on or off, such as the chat. Each game requests them when it
/// starts.
/// </summary>
internal sealed class GameProperties(Accounts accounts, Database database, HostSettings settings)
{
    /// <summary>
    /// The properties that the operator has changed, in the scope "property" of the table "setting". The scope "room
    /// server" can name a room server for a region: a row named "eu" with the value "HOST:PORT". That server has to use
    /// the same database, because the accounts are there.
    /// </summary>
    private readonly Func<Task<IReadOnlyList<(string Name, string Value)>>> _loadOperatorProperties =
        Settings.CreateCachedLoader(database, "property", "room server");

    public async Task<EndpointReply> Get(EndpointRequest request)
    {
        var operatorProperties = await _loadOperatorProperties();
        // The operator's properties replace the defaults with the same names.
        var defaults = GamePropertyKeys.Defaults.Where(
            defaultProperty => operatorProperties.All(property => property.Name != defaultProperty.Name));
        List<(string Name, string Value)> properties =
        [
            .. defaults, .. operatorProperties,
            (GamePropertyKeys.HasGamesAccount, FormatAvailability(SignInSettings.GamesAccount)),
            (GamePropertyKeys.HasSocialNetwork, FormatAvailability(SignInSettings.SocialNetwork)),
        ];
        if (request.FindValue("nick") is { Length: > 0 } nick)
            await AddPlayerProperties(properties, nick, request.GetRawValue("own"));
        var entries = properties.Select(static property => property.Name + Separator.SettingValue + property.Value);
        return string.Join(Separator.Setting, entries);
    }

    private string FormatAvailability(int serviceKind) => settings.SignInServices.ContainsKey(serviceKind) ? "1" : "0";

    /// <param name="encryptedNick">Proves that the request really comes from this player.</param>
    private async Task AddPlayerProperties(
        List<(string Name, string Value)> properties, string nick, string? encryptedNick)
    {
        var account = await accounts.FindByNick(nick);
        // "istester" shows the moderators' tools. Whenever one is used, the server checks the player's rights again.
        properties.Add(("istester", account is { IsModerator: true } ? "1" : "0"));
        if (account is { ChatBanned: true }) properties.Add((ProfileKeys.CanUseChatKey, "0"));

        // Each player gets the season's greeting only once, so nobody else may request it.
        var sender = await accounts.Authenticate(nick, encryptedNick);
        if (sender == null) return;
        var greeting = await SeasonGreetings.Claim(database, sender.Value.Account, settings.Clock.GetUtcNow());
        if (greeting != null) properties.Add((greeting, "1"));
    }
}

/// <summary>Greets players at Christmas and New Year.</summary>
internal static class SeasonGreetings
{
    /// <summary>Returns the season's greeting, once for each player, but not before their first battle.</summary>
    public static async Task<string?> Claim(Database database, Account account, DateTimeOffset now)
    {
        var greeting = now switch
        {
            { Month: 12, Day: >= 24 and <= 26 } => "Christmas",
            { Month: 12, Day: 31 } or { Month: 1, Day: 1 } => "NEWYEAR",
            _ => null,
        };
        if (greeting == null) return null;

        // This row of the table "setting" records that the player has been greeted.
        var season = now.AddDays(5).Year; // the same for New Year's Eve and New Year's Day
        var greetingRow = new
        {
            scope = $"{greeting} {season}", // for example "NEWYEAR 2027"
            name = account.Id.ToString(CultureInfo.InvariantCulture),
            account.Id,
        };
        var isGreetingDue = await database.Read(transaction => transaction.QueryFirst<long>("""
            SELECT COUNT(*) FROM profile WHERE account_id = @Id AND experience > 0
            AND NOT EXISTS (SELECT 1 FROM setting WHERE scope = @scope AND name = @name)
            """, greetingRow)) == 1;
        if (!isGreetingDue) return null;

        var isFirstRequest = await database.Write(transaction => transaction.Execute(
            "INSERT INTO setting (scope, name, value) VALUES (@scope, @name, '1') ON CONFLICT DO NOTHING",
            greetingRow)) == 1;
        return isFirstRequest ? greeting : null;
    }
}
