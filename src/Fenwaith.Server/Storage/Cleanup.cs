using System.Threading;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>Deletes old records at the server's start and then every hour.</summary>
internal static class Cleanup
{
    private const int DaysOfEvents = 90, MostEvents = 1_000_000, EventsAtOnce = 5_000, DaysOfMessages = 60;

    public static async Task Run(Database database, Action<string> log, CancellationToken end)
    {
        using var hours = new PeriodicTimer(TimeSpan.FromHours(1));
        do
        {
            try
            {
                await database.Write(DeleteEmptyClans);
                // There may be millions, so delete them in batches, and let players' changes through in between.
                while (!end.IsCancellationRequested && await database.Write(DeleteOldEvents) > 0) { }
                await database.Write(DeleteOldMessages);
            }
            catch (Exception error) { log($"Old records can't be deleted: {error.Message}"); }
        } while (await NextHour());

        // Returns false when the server stops, instead of throwing an exception.
        Task<bool> NextHour() => hours.WaitForNextTickAsync(end).AsTask()
            .ContinueWith(static tick => tick.IsCompletedSuccessfully && tick.Result, TaskScheduler.Default);
    }

    private static async Task DeleteEmptyClans(Transaction transaction)
    {
        await transaction.LockGlobally();
        await Clan.DeleteEmpty(transaction);
    }

    private static Task<int> DeleteOldEvents(Transaction transaction) => transaction.Execute("""
        DELETE FROM event WHERE id IN (SELECT id FROM event ORDER BY id LIMIT @EventsAtOnce)
        AND (time < @time OR id <= (SELECT MAX(id) FROM event) - @MostEvents)
        """, new { EventsAtOnce, time = DaysAgo(DaysOfEvents), MostEvents });

    private static async Task DeleteOldMessages(Transaction transaction)
    {
        // Only delete messages that are also much older than the newest one. Otherwise, a server that starts before its clock is set would
        // delete all.
        await transaction.Execute("DELETE FROM message WHERE time < @time AND time < (SELECT MAX(time) FROM message) - @kept",
            new { time = DaysAgo(DaysOfMessages), kept = DaysOfMessages * 24 * 3600 });
        await transaction.Execute("DELETE FROM service_visit WHERE time < @time", new { time = DaysAgo(days: 1) });
    }

    private static long DaysAgo(int days) => DateTimeOffset.UtcNow.AddDays(-days).ToUnixTimeSeconds();
}
