namespace Fenwaith.Server;

/// <summary>Deletes old records when the server starts, and then every hour.</summary>
internal static class Cleanup
{
    private const int EventRetentionDays = 90;
    private const int MaxEvents = 1_000_000;
    private const int EventBatchSize = 5_000;
    private const int MessageRetentionDays = 60;

    public static async Task RunHourly(Database database, Action<string> log, CancellationToken stopToken)
    {
        using var hourlyTimer = new PeriodicTimer(TimeSpan.FromHours(1));
        do
        {
            try
            {
                await database.Write(DeleteEmptyClans);
                // There may be millions of old events. Delete them in batches, so that players' changes don't have to wait for all of them.
                while (!stopToken.IsCancellationRequested && await database.Write(DeleteOldEvents) > 0) { }
                await database.Write(DeleteOldMessages);
            }
            catch (Exception error) { log($"Old records can't be deleted: {error.Message}"); }
        } while (await WaitForNextHour());

        // Returns false instead of throwing an exception when the server stops.
        Task<bool> WaitForNextHour() => hourlyTimer.WaitForNextTickAsync(stopToken).AsTask()
            .ContinueWith(static tick => tick.IsCompletedSuccessfully && tick.Result, TaskScheduler.Default);
    }

    private static async Task DeleteEmptyClans(Transaction transaction)
    {
        await transaction.LockGlobally();
        await Clan.DeleteEmptyClans(transaction);
    }

    private static Task<int> DeleteOldEvents(Transaction transaction) => transaction.Execute("""
        DELETE FROM event WHERE id IN (SELECT id FROM event ORDER BY id LIMIT @EventBatchSize)
        AND (time < @time OR id <= (SELECT MAX(id) FROM event) - @MaxEvents)
        """, new { EventBatchSize, time = GetTimeDaysAgo(EventRetentionDays), MaxEvents });

    private static async Task DeleteOldMessages(Transaction transaction)
    {
        // Only delete messages that are also much older than the newest one. Otherwise, a server whose clock is wrong
        // could delete them all.
        await transaction.Execute("DELETE FROM message WHERE time < @time AND time < (SELECT MAX(time) FROM message) - @retentionSeconds",
            new { time = GetTimeDaysAgo(MessageRetentionDays), retentionSeconds = MessageRetentionDays * 24 * 3600 });
        await transaction.Execute("DELETE FROM service_visit WHERE time < @time", new { time = GetTimeDaysAgo(days: 1) });
    }

    private static long GetTimeDaysAgo(int days) => DateTimeOffset.UtcNow.AddDays(-days).ToUnixTimeSeconds();
}
