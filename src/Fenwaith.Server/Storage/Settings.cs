using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>What whoever runs the server may change while it runs: rows of the table "setting", sorted into scopes.</summary>
internal static class Settings
{
    private const int MillisecondsToKeep = 1000;

    public static Task<IReadOnlyList<(string Name, string Value)>> Of(Database database, string scope, string more = "") =>
        database.Read(transaction => transaction.Rows<(string Name, string Value)>(
            "SELECT name, value FROM setting WHERE scope IN (@scope, @more) ORDER BY scope, name", new { scope, more }));

    /// <summary>
    /// Those of all scopes that begin with that word. Players have rows in the table too,
    /// so it is told between which words to look.
    /// </summary>
    public static Task<IReadOnlyList<(string Scope, string Name, string Value)>> Under(Database database, string word)
    {
        var next = word[..^1] + (char)(word[^1] + 1);
        return database.Read(transaction => transaction.Rows<(string Scope, string Name, string Value)>(
            "SELECT scope, name, value FROM setting WHERE scope > @word AND scope < @next AND scope LIKE @scopes",
            new { word, next, scopes = word + " %" }));
    }

    /// <summary>The same for what every game asks for at its start: a change is seen a second later.</summary>
    public static Func<Task<IReadOnlyList<(string Name, string Value)>>> Follow(Database database, string scope, string more)
    {
        Tuple<IReadOnlyList<(string, string)>, long>? kept = null;
        return async () =>
        {
            if (kept is var (rows, until) && Environment.TickCount64 < until) return rows;
            rows = await Of(database, scope, more);
            kept = new(rows, Environment.TickCount64 + MillisecondsToKeep);
            return rows;
        };
    }
}
