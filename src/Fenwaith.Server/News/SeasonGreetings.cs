namespace Fenwaith.Server;

/// <summary>Greets players at Christmas and New Year.</summary>
internal static class SeasonGreetings
{
    /// <summary>Returns the season's greeting, once for each player, but not before their first battle.</summary>
    public static async Task<string?> Claim(Database database, Account account, DateTimeOffset today)
    {
        var greeting = today switch
        {
            { Month: 12, Day: >= 24 and <= 26 } => "Christmas",
            { Month: 12, Day: 31 } or { Month: 1, Day: 1 } => "NEWYEAR",
            _ => null,
        };
        if (greeting == null) return null;
        var season = today.AddDays(5).Year; // the same for New Year's Eve and New Year's Day
        var greetingRow = new
        {
            scope = $"{greeting} {season}",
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
}
