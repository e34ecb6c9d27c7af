using System.IO;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>The players' profiles in the database.</summary>
public static class Profiles
{
    /// <summary>Ten times that of a player who owns everything.</summary>
    private const int Longest = 512 * 1024;

    public static async Task<Profile?> Load(Transaction transaction, Account account) =>
        Profile.Read(await transaction.Row<string>("SELECT body FROM profile WHERE account_id = @Id" + transaction.ForChange, account));

    /// <exception cref="InvalidDataException">Somebody fills it with values that no game has.</exception>
    public static Task Save(Transaction transaction, Account account, Profile profile)
    {
        var json = profile.Json;
        if (json.Length > Longest) throw new InvalidDataException($"The profile of account {account.Id} is too long.");
        return transaction.Do(
            """
            INSERT INTO profile (account_id, body, rank_points, changed_at) VALUES (@Id, @json, @points, @now)
            ON CONFLICT (account_id) DO UPDATE SET body = excluded.body, rank_points = excluded.rank_points, changed_at = excluded.changed_at
            """, new { account.Id, json, points = profile.Whole(ProfileKeys.Vasks), now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });
    }

    /// <summary>
    /// Takes over single values. A device that has not compared its profile with ours since it signed in may hold an old one, so what it
    /// sends is only recorded.
    /// </summary>
    public static async Task<ScriptReply> Change(Database database, ScriptCall call, Action<Profile> change)
    {
        await database.Write(async transaction =>
        {
            if (!call.Sender.Synced) await Events.Add(transaction, call);
            else if (await Load(transaction, call.Sender) is { } profile)
            {
                change(profile);
                await Save(transaction, call.Sender, profile);
            }
        });
        return "";
    }

    /// <summary>The same for fields that are kept as they come.</summary>
    public static Task<ScriptReply> Take(Database database, ScriptCall call, params (string Field, string Key)[] values) =>
        Change(database, call, profile => profile.Take(call, values));
}
