namespace Fenwaith.Server;

/// <summary>Settings that the operator can change while the server is running: the rows of the table "setting", grouped by scope.</summary>
internal static class Settings
{
    private const int CacheMilliseconds = 1000;

    public static Task<IReadOnlyList<(string Name, string Value)>> Load(Database database, string scope, string secondScope = "") =>
        database.Read(transaction => transaction.Query<(string Name, string Value)>(
            "SELECT name, value FROM setting WHERE scope IN (@scope, @secondScope) ORDER BY scope, name", new { scope, secondScope }));

    /// <summary>Returns the settings of all scopes that begin with this word, as a range that the database finds quickly.</summary>
    public static Task<IReadOnlyList<(string Scope, string Name, string Value)>> LoadByPrefix(Database database, string word)
    {
        var nextWord = word[..^1] + (char)(word[^1] + 1);
        return database.Read(transaction => transaction.Query<(string Scope, string Name, string Value)>(
            "SELECT scope, name, value FROM setting WHERE scope > @word AND scope < @nextWord AND scope LIKE @pattern",
            new { word, nextWord, pattern = word + " %" }));
    }

    /// <summary>Returns a function that loads two scopes and caches them for a second, because every game requests them.</summary>
    public static Func<Task<IReadOnlyList<(string Name, string Value)>>> CreateCachedLoader(
        Database database, string scope, string secondScope)
    {
        CachedRows? cache = null;
        return async () =>
        {
            var cachedRows = cache; // other requests may replace it
            if (cachedRows != null && Environment.TickCount64 < cachedRows.ExpiryTime) return cachedRows.Rows;
            var rows = await Load(database, scope, secondScope);
            cache = new(rows, Environment.TickCount64 + CacheMilliseconds);
            return rows;
        };
    }

    /// <param name="ExpiryTime">In milliseconds since the system started.</param>
    private sealed record CachedRows(IReadOnlyList<(string Name, string Value)> Rows, long ExpiryTime);
}
