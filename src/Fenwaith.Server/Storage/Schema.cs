namespace Fenwaith.Server;

/// <summary>Creates and upgrades the database's tables: a server that starts applies the changes that are new.</summary>
internal static class Schema
{
    /// <exception cref="InvalidOperationException">Thrown if a newer server has already upgraded the database.</exception>
    public static Task Migrate(Database database) => database.Write(async transaction =>
    {
        await transaction.Execute(database.LockSchemaSql);
        await transaction.Execute("CREATE TABLE IF NOT EXISTS schema_change (number INTEGER PRIMARY KEY)");
        var lastChange = await transaction.QueryFirst<int?>("SELECT MAX(number) FROM schema_change") ?? 0;
        var changes = SchemaChanges.All;
        if (lastChange > changes.Length)
            throw new InvalidOperationException(
                $"The database belongs to a newer server: its schema version is {lastChange}, and this server knows {changes.Length}.");
        for (var number = lastChange + 1; number <= changes.Length; number++)
        {
            var statement = changes[number - 1]
                .Replace("{id}", database.AutoIncrementIdSql, StringComparison.Ordinal)
                .Replace("{random}", database.RandomNumberSql, StringComparison.Ordinal);
            await transaction.Execute(statement);
            await transaction.Execute("INSERT INTO schema_change (number) VALUES (@number)", new { number });
        }
        if (lastChange is > 0 and < SchemaChanges.LastProgressChange) await Profiles.ConvertAllProfiles(transaction);
        await AddUncountedIndexes(transaction);
    });

    /// <summary>
    /// Adds indexes with which servers of the previous version can still use the database. They refuse one with a
    /// higher number of changes than they know, so these indexes don't count: they are recorded as change 0.
    /// </summary>
    private static async Task AddUncountedIndexes(Transaction transaction)
    {
        var alreadyExist = await transaction.Execute("INSERT INTO schema_change (number) VALUES (0) ON CONFLICT DO NOTHING") == 0;
        if (alreadyExist) return;
        await transaction.Execute(
            "CREATE INDEX IF NOT EXISTS clan_invitation ON message (from_id) "
            + $"WHERE kind = 'Note' AND code = '{NoteCodes.ClanInvitation}'");
        await transaction.Execute($"CREATE INDEX IF NOT EXISTS clan_war_open ON clan_war (starts_at) WHERE {Wars.OpenCondition}");
    }
}
