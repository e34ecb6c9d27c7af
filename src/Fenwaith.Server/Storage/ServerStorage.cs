using System.Data.Common;

namespace Fenwaith.Server;

/// <summary>Opens the server's database, and the accounts in it.</summary>
internal sealed class ServerStorage(HostSettings settings)
{
    private const string KeyVariableName = "FENWAITH_MASTER_KEY";
    private const string DatabaseFileName = "accounts.db";
    private const string DamagedSuffix = ".damaged";

    private static readonly TimeSpan _retryDelay = TimeSpan.FromSeconds(2);

    private bool HasOwnDatabase => settings.ConnectionString == "";

    public async Task<(Database Database, Accounts Accounts)> Open(CancellationToken stopToken)
    {
        Directory.CreateDirectory(settings.DataFolder);
        var pathOrConnectionString = HasOwnDatabase ? PrepareDatabaseFile() : settings.ConnectionString;
        var database = await OpenDatabase(pathOrConnectionString, stopToken);
        await MessageIds.SkipUsedIds(database);

        var masterKey = new MasterKey(settings.DataFolder, Environment.GetEnvironmentVariable(KeyVariableName) ?? "");
        var vault = await masterKey.CreateVault(database, isDatabaseShared: !HasOwnDatabase);
        return (database, new(database, vault, oldPasswordVault: masterKey.CreateOldPasswordVault()));
    }

    /// <summary>Opens the database, which may be on another machine and start later than this server.</summary>
    private async Task<Database> OpenDatabase(string pathOrConnectionString, CancellationToken stopToken)
    {
        var hasLoggedError = false;
        while (true)
        {
            try { return await Database.Open(pathOrConnectionString); }
            catch (DbException error) when (error.IsTransient)
            {
                if (!hasLoggedError) settings.Log($"Waiting for the database: {error.Message}");
                hasLoggedError = true;
                await Task.Delay(_retryDelay, stopToken);
            }
        }
    }

    /// <summary>
    /// Returns the path of the server's own database file. If the file is damaged, the server inside a game creates a
    /// new one, because its player couldn't sign in otherwise, and the game uploads the player's profile again. On any
    /// other server, the operator has to decide what happens to the players' accounts.
    /// </summary>
    private string PrepareDatabaseFile()
    {
        var path = Path.Combine(settings.DataFolder, DatabaseFileName);
        var isInsideGame = settings.AllowsAnyName;
        if (!isInsideGame || !SqliteDatabase.IsDamaged(path)) return path;
        // If the game was killed, SQLite's log of unsaved changes may still be beside the file. It is ignored, because
        // the new file is empty.
        File.Move(path, path + DamagedSuffix, overwrite: true);
        settings.Log(
            $"{path} is damaged, so the server creates a new one. "
            + $"The old file is kept as {DatabaseFileName}{DamagedSuffix}.");
        return path;
    }
}

/// <summary>
/// Skips message ids that may have been used before. After a backup is restored, the server would otherwise use some
/// ids again, but clients only ask for messages with higher ids than they know. New ids are therefore at least the
/// number of seconds since 2026.
/// </summary>
internal static class MessageIds
{
    private const long Epoch = 1_767_225_600; // the start of the year 2026, in seconds since 1970
    private const int MaxSkippedIds = int.MaxValue / 2; // leaves half of the 32-bit ids, even if the clock is far ahead

    public static Task SkipUsedIds(Database database) => database.Write(async transaction =>
    {
        // Give smaller ids to messages whose ids don't fit into 32 bits, because clients can't read them. An older
        // server that was started with a wrong clock may have used such ids.
        await transaction.Execute("""
            UPDATE message
            SET id = id - @MaxValue + (SELECT COALESCE(MAX(id), 0) FROM message WHERE id <= @MaxValue)
            WHERE id > @MaxValue
            """, new { int.MaxValue });
        var leastNewId = Math.Min(Timestamps.Now - Epoch, MaxSkippedIds);
        await transaction.Execute(database.RaiseMessageIdsSql, new { least = leastNewId, int.MaxValue });
    });
}
