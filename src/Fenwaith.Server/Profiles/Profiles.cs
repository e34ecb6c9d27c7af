using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>The players' profiles in the database.</summary>
public static class Profiles
{
    public static async Task<Profile?> Load(Transaction transaction, Account account) =>
        Profile.Read(await transaction.Row<string>("SELECT body FROM profile WHERE account_id = @Id" + transaction.ForChange, account));

    public static Task Save(Transaction transaction, Account account, Profile profile) => transaction.Do(
        """
        INSERT INTO profile (account_id, body, rank_points, changed_at) VALUES (@Id, @Json, @points, @now)
        ON CONFLICT (account_id) DO UPDATE SET body = excluded.body, rank_points = excluded.rank_points, changed_at = excluded.changed_at
        """, new { account.Id, profile.Json, points = profile.Whole(ProfileKeys.Vasks), now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });

    /// <summary>
    /// Takes over single values. A device that has not compared its profile with ours since it signed in may hold an old one, so what it
    /// sends changes nothing.
    /// </summary>
    public static Task Change(Database database, Account account, Action<Profile> change) => !account.Synced ? Task.CompletedTask : database.Write(async transaction =>
    {
        if (await Load(transaction, account) is not { } profile) return;
        change(profile);
        await Save(transaction, account, profile);
    });
}
