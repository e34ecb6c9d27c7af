using System.IO;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>The players' profiles in the database: the text that the game sends, and beside it what no backup carries.</summary>
public static class Profiles
{
    private const string Put = """
        INSERT INTO profile (account_id, body, kept, experience, rank_points, things, upgrades, gold, changed_at)
        VALUES (@Id, @body, @kept, @Experience, @RankPoints, @Things, @Upgrades, @Gold, @now)
        ON CONFLICT (account_id) DO UPDATE SET body = excluded.body, experience = excluded.experience, rank_points = excluded.rank_points,
            things = excluded.things, upgrades = excluded.upgrades, gold = excluded.gold, changed_at = excluded.changed_at
        """;

    /// <summary>
    /// Experience, things and levels never shrink while a player goes on: a profile with less comes from a device that was away. Games also
    /// send one again that has not changed, and to see that costs less than to write it.
    /// </summary>
    private const string IfNewer = """
         WHERE (excluded.experience, excluded.things, excluded.upgrades) >= (profile.experience, profile.things, profile.upgrades)
        AND excluded.body <> profile.body
        """;

    public static async Task<Profile?> Load(Transaction transaction, Account account)
    {
        var (body, kept) = await transaction.Row<(string, string)>(
            "SELECT body, kept FROM profile WHERE account_id = @Id" + transaction.ForChange, account);
        if (Profile.Read(body) is not { } profile) return null;
        if (Profile.Read(kept) is { } ours)
        {
            foreach (var key in ours.Keys) profile[key] = ours[key];
        }
        profile[ProfileKeys.PlayerName] = account.Nick; // whatever an older copy says
        return profile;
    }

    /// <summary>How far the stored profile has come.</summary>
    public static async Task<Standing> StandingOf(Transaction transaction, Account account)
    {
        var (experience, rankPoints, things, upgrades, gold) = await transaction.Row<(int, int, int, int, int)>(
            "SELECT experience, rank_points, things, upgrades, gold FROM profile WHERE account_id = @Id", account);
        return new(experience, rankPoints, things, upgrades, gold);
    }

    public static Task Save(Transaction transaction, Account account, Profile profile)
    {
        var body = profile.Json(static key => !IsOurs(key));
        var row = Row(account, body, Standing.Of(body) ?? default, kept: profile.Json(IsOurs));
        return Write(transaction, account, body, Put + ", kept = excluded.kept", row);
    }

    /// <summary>Takes a whole backup, unless it comes from a device that was away.</summary>
    public static Task Replace(Transaction transaction, Account account, string backup, Standing standing) =>
        Write(transaction, account, backup, Put + IfNewer, Row(account, backup, standing));

    /// <summary>Also keeps <see cref="Account.ChangedBy"/>. Mostly one device goes on for long, and then that costs nothing.</summary>
    private static async Task Write(Transaction transaction, Account account, string body, string put, object row)
    {
        var isByAnother = account.ChangedBy != account.Device && await IsNews(transaction, account, body);
        var isWritten = await transaction.Do(put, row) > 0;
        if (isWritten && isByAnother) await transaction.Do("UPDATE account SET changed_by = @Device WHERE id = @Id", account);
    }

    /// <summary>Whether the player has done anything. A game that he only opens and leaves sends its own notes.</summary>
    private static async Task<bool> IsNews(Transaction transaction, Account account, string body)
    {
        var stored = await transaction.Row<string>("SELECT body FROM profile WHERE account_id = @Id", account);
        return Profile.Read(stored) is not { } before || Profile.Read(body)?.IsLike(before) != true;
    }

    /// <summary>Brings all to the form in which this server keeps them.</summary>
    internal static async Task Renew(Transaction transaction)
    {
        foreach (var account in await transaction.Rows<Account>("SELECT * FROM account"))
            if (await Load(transaction, account) is { } profile) await Save(transaction, account, profile);
    }

    /// <exception cref="InvalidDataException">Somebody fills it with values that no game has.</exception>
    private static object Row(Account account, string body, Standing standing, string kept = "{}")
    {
        var isTooLong = body.Length + kept.Length > ProfileKeys.LongestProfile;
        if (isTooLong) throw new InvalidDataException($"The profile of account {account.Id} is too long.");
        return new
        {
            account.Id,
            body,
            kept,
            standing.Experience,
            standing.RankPoints,
            standing.Things,
            standing.Upgrades,
            standing.Gold,
            now = Times.Now,
        };
    }

    /// <summary>
    /// What no backup carries, and so none may take away: keys of the motion controller,
    /// the shield's button, two levels of a vehicle.
    /// </summary>
    private static bool IsOurs(string key) => key is ProfileKeys.ShieldX or ProfileKeys.ShieldY
        || key.StartsWith("blaster", StringComparison.Ordinal)
        || key is [>= '0' and <= '9', .., >= '0' and <= '9', 'u', '0' or '4'];

    /// <summary>
    /// Takes over single values. A device that has not compared its profile with ours since it signed in may hold an old one, so what it
    /// sends is only recorded.
    /// </summary>
    public static Task<ScriptReply> Change(Database database, ScriptCall call, Action<Profile> change) =>
        call.Write(database, async (transaction, sender) =>
        {
            if (!sender.Synced || sender.Device != call.Device)
            {
                await Events.Add(transaction, call);
                return Answers.CompareFirst;
            }
            if (await Load(transaction, sender) is { } profile)
            {
                change(profile);
                await Save(transaction, sender, profile);
            }
            return "";
        });

    /// <summary>The same for fields that are kept as they come.</summary>
    public static Task<ScriptReply> Take(Database database, ScriptCall call, params (string Field, string Key)[] values) =>
        Change(database, call, profile => profile.Take(call, values));
}
