using System.IO;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Loads and stores the players' profiles. Each row contains the profile that the game has uploaded and, separately, the values that the
/// game doesn't upload with it.
/// </summary>
public static class Profiles
{
    private const string Upsert = """
        INSERT INTO profile (account_id, body, kept, experience, rank_points, things, upgrades, gold, changed_at)
        VALUES (@Id, @body, @kept, @Experience, @RankPoints, @Things, @Upgrades, @Gold, @now)
        ON CONFLICT (account_id) DO UPDATE SET body = excluded.body, experience = excluded.experience, rank_points = excluded.rank_points,
            things = excluded.things, upgrades = excluded.upgrades, gold = excluded.gold, changed_at = excluded.changed_at
        """;

    /// <summary>
    /// SQL condition that keeps an old profile from replacing a newer one. Experience, owned items and upgrade levels never decrease, so a
    /// profile with less of them comes from an outdated device. Unchanged profiles, which the game also uploads, aren't written either,
    /// because comparing them takes less time.
    /// </summary>
    private const string IfNewer = """
         WHERE (excluded.experience, excluded.things, excluded.upgrades) >= (profile.experience, profile.things, profile.upgrades)
        AND excluded.body <> profile.body
        """;

    public static async Task<Profile?> Load(Transaction transaction, Account account)
    {
        var (body, kept) = await transaction.QueryFirst<(string, string)>(
            "SELECT body, kept FROM profile WHERE account_id = @Id" + transaction.ForUpdate, account);
        if (Profile.Read(body) is not { } profile) return null;
        if (Profile.Read(kept) is { } ours)
        {
            foreach (var key in ours.Keys) profile[key] = ours[key];
        }
        profile[ProfileKeys.PlayerName] = account.Nick; // the stored profile may contain the player's former name
        return profile;
    }

    /// <summary>Loads only the progress of the stored profile.</summary>
    public static async Task<PlayerProgress> LoadProgress(Transaction transaction, Account account)
    {
        var (experience, rankPoints, things, upgrades, gold) = await transaction.QueryFirst<(int, int, int, int, int)>(
            "SELECT experience, rank_points, things, upgrades, gold FROM profile WHERE account_id = @Id", account);
        return new(experience, rankPoints, things, upgrades, gold);
    }

    public static Task Save(Transaction transaction, Account account, Profile profile)
    {
        var body = profile.ToJson(static key => !IsServerOnly(key));
        var row = CreateRow(account, body, PlayerProgress.Parse(body) ?? default, kept: profile.ToJson(IsServerOnly));
        return Write(transaction, account, body, Upsert + ", kept = excluded.kept", row);
    }

    /// <summary>Stores a profile that the game has uploaded, unless it has less progress than the stored one.</summary>
    public static Task Replace(Transaction transaction, Account account, string backup, PlayerProgress standing) =>
        Write(transaction, account, backup, Upsert + IfNewer, CreateRow(account, backup, standing));

    /// <summary>Writes a profile, and updates <see cref="Account.ChangedBy"/> if another device made the previous changes.</summary>
    private static async Task Write(Transaction transaction, Account account, string body, string put, object row)
    {
        var isByAnother = account.ChangedBy != account.Device && await HasPlayerChanges(transaction, account, body);
        var isWritten = await transaction.Execute(put, row) > 0;
        if (isWritten && isByAnother) await transaction.Execute("UPDATE account SET changed_by = @Device WHERE id = @Id", account);
    }

    /// <summary>
    /// Whether the player has changed anything in the profile. A game that is only opened and closed uploads its profile too, with values
    /// that the game changes by itself.
    /// </summary>
    private static async Task<bool> HasPlayerChanges(Transaction transaction, Account account, string body)
    {
        var stored = await transaction.QueryFirst<string>("SELECT body FROM profile WHERE account_id = @Id", account);
        return Profile.Read(stored) is not { } before || Profile.Read(body)?.IsSimilarTo(before) != true;
    }

    /// <summary>Converts all profiles from an older database to the current format.</summary>
    internal static async Task ConvertAll(Transaction transaction)
    {
        foreach (var account in await transaction.Query<Account>("SELECT * FROM account"))
            if (await Load(transaction, account) is { } profile) await Save(transaction, account, profile);
    }

    /// <exception cref="InvalidDataException">The profile is too long, because somebody has filled it with values that the game doesn't
    /// use.</exception>
    private static object CreateRow(Account account, string body, PlayerProgress standing, string kept = "{}")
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
    /// Whether uploaded profiles don't contain this value, so that storing one must not delete it. This applies to the buttons of the
    /// motion controller, the position of the shield button, and two of each vehicle's upgrade levels.
    /// </summary>
    private static bool IsServerOnly(string key) => key is ProfileKeys.ShieldX or ProfileKeys.ShieldY
        || key.StartsWith("blaster", StringComparison.Ordinal)
        || key is [>= '0' and <= '9', .., >= '0' and <= '9', 'u', '0' or '4'];

    /// <summary>
    /// Changes some values of the sender's profile. If the sender's device hasn't compared its profile with the server's since it signed
    /// in, its profile may be outdated, so the change is only written to the event log.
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

    /// <summary>Copies fields of a request into the sender's profile, under the given keys.</summary>
    public static Task<ScriptReply> SaveFields(Database database, ScriptCall call, params (string Field, string Key)[] values) =>
        Change(database, call, profile => profile.SetFields(call, values));
}
