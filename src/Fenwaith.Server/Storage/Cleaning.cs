using System.Threading;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>Once a day, and at the start, deletes what nobody will ask for any more.</summary>
internal static class Cleaning
{
    private const int DaysOfEvents = 90, DaysOfMessages = 60;

    public static async Task Run(Database database, Action<string> log, CancellationToken end)
    {
        using var days = new PeriodicTimer(TimeSpan.FromDays(1));
        do
        {
            try
            {
                await database.Write(FreeClans);
                await database.Write(DeleteOld);
            }
            catch (Exception error) { log($"Old records can't be deleted: {error.Message}"); }
        } while (await days.WaitForNextTickAsync(end).AsTask().ContinueWith(static tick => tick.IsCompletedSuccessfully && tick.Result, TaskScheduler.Default));
    }

    private static async Task FreeClans(Transaction transaction)
    {
        await transaction.TakeTurn();
        await Clan.FreeEmpty(transaction);
    }

    public static async Task DeleteOld(Transaction transaction)
    {
        await transaction.Do("DELETE FROM event WHERE time < @time", new { time = Before(DaysOfEvents) });
        await transaction.Do("DELETE FROM message WHERE time < @time", new { time = Before(DaysOfMessages) });
        await transaction.Do("DELETE FROM service_visit WHERE time < @time", new { time = Before(days: 1) });
    }

    private static long Before(int days) => DateTimeOffset.UtcNow.AddDays(-days).ToUnixTimeSeconds();
}
