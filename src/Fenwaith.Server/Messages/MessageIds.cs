namespace Fenwaith.Server;

/// <summary>
/// Skips message ids that may have been used before. After a backup is restored, the server would otherwise use some ids again, but clients
/// only ask for messages with higher ids than they know. New ids are therefore at least the number of seconds since 2026.
/// </summary>
internal static class MessageIds
{
    /// <summary>The start of the year 2026, in seconds since 1970.</summary>
    private const long Epoch = 1_767_225_600;

    /// <summary>Maximum number of skipped ids, which leaves half of the 32-bit ids even if the clock is far ahead.</summary>
    private const int MaxSkippedIds = int.MaxValue / 2;

    public static Task SkipUsedIds(Database database) => database.Write(async transaction =>
    {
        // Give smaller ids to messages whose ids don't fit into 32 bits, because clients can't read them. An older server that was started
        // with a wrong clock may have used such ids.
        await transaction.Execute("""
            UPDATE message SET id = id - @MaxValue + (SELECT COALESCE(MAX(id), 0) FROM message WHERE id <= @MaxValue) WHERE id > @MaxValue
            """, new { int.MaxValue });
        await transaction.Execute(
            database.RaiseMessageIdsSql, new { least = Math.Min(Timestamps.Now - Epoch, MaxSkippedIds), int.MaxValue });
    });
}
