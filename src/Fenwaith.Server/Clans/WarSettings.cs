namespace Fenwaith.Server;

/// <summary>The points and times of clan wars, which the operator can change in the table "setting", scope "clan war".</summary>
internal static class WarSettings
{
    private const string Scope = "clan war";

    /// <summary>Returns how many seconds after its declaration a war starts.</summary>
    public static async Task<int> LoadSecondsToWar(Transaction transaction) =>
        60 * await Load(transaction, "minutes", defaultValue: 30);

    /// <summary>Returns how many points a clan gets for a result. The number is negative if the clan loses points.</summary>
    public static Task<int> LoadPoints(Transaction transaction, WarOutcome outcome) => outcome switch
    {
        WarOutcome.Victory => Load(transaction, "victory", defaultValue: 30),
        WarOutcome.Draw => Load(transaction, "draw", defaultValue: 10),
        WarOutcome.Defeat => Load(transaction, "defeat", defaultValue: -10),
        _ => Load(transaction, "forfeit", defaultValue: -20),
    };

    private static async Task<int> Load(Transaction transaction, string name, int defaultValue)
    {
        var storedValue = await transaction.QueryFirst<string>(
            "SELECT value FROM setting WHERE scope = @Scope AND name = @name", new { Scope, name });
        return int.TryParse(storedValue, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : defaultValue;
    }
}
