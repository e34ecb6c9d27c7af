namespace Fenwaith.Server;

/// <summary>
/// Loads and stores the players' profiles. Each row contains the profile that the game has uploaded (column "body")
/// and, separately, the values that the game doesn't upload with it ("kept"). The player's progress has its own
/// columns, so that two profiles can be compared without reading them. Among them, "things" are owned vehicles and
/// weapons, and "upgrades" the sum of all upgrade levels.
/// </summary>
public static class Profiles
{
    /// <summary>Inserts a profile or replaces the stored one. The statements below add to its last clause.</summary>
    private const string UpsertSql = """
        INSERT INTO profile (account_id, body, kept, experience, rank_points, things, upgrades, gold, changed_at)
        VALUES (@Id, @body, @kept, @Experience, @RankPoints, @OwnedItems, @UpgradeLevels, @Gold, @now)
        ON CONFLICT (account_id) DO UPDATE SET body = excluded.body,
            experience = excluded.experience, rank_points = excluded.rank_points, things = excluded.things,
            upgrades = excluded.upgrades, gold = excluded.gold, changed_at = excluded.changed_at
        """;

    /// <summary>Also replaces the kept values.</summary>
    private const string SaveSql = $"{UpsertSql}, kept = excluded.kept";

    /// <summary>Stores an uploaded profile, unless it has less of what never decreases, or hasn't changed.</summary>
    private const string StoreUploadSql = $"""
        {UpsertSql}
        WHERE (excluded.experience, excluded.things, excluded.upgrades)
            >= (profile.experience, profile.things, profile.upgrades)
        AND excluded.body <> profile.body
        """;

    public static async Task<Profile?> LoadProfile(Transaction transaction, Account account)
    {
        var (body, keptBody) = await transaction.QueryFirst<(string, string)>(
            "SELECT body, kept FROM profile WHERE account_id = @Id" + transaction.ForUpdateClause, account);
        if (Profile.FromJson(body) is not { } profile) return null;
        if (Profile.FromJson(keptBody) is { } keptValues)
            foreach (var key in keptValues.Keys) profile[key] = keptValues[key];
        profile[ProfileKeys.PlayerName] = account.Nick; // the stored profile may contain the player's former name
        return profile;
    }

    /// <summary>Loads only the progress of the stored profile.</summary>
    public static async Task<PlayerProgress> LoadProgress(Transaction transaction, Account account)
    {
        var (experience, rankPoints, ownedItems, upgradeLevels, gold) =
            await transaction.QueryFirst<(int, int, int, int, int)>(
                "SELECT experience, rank_points, things, upgrades, gold FROM profile WHERE account_id = @Id", account);
        return new(experience, rankPoints, ownedItems, upgradeLevels, gold);
    }

    /// <summary>Stores a profile that the server has changed.</summary>
    public static Task SaveProfile(Transaction transaction, Account account, Profile profile)
    {
        var body = profile.ToJson(static key => !KeptValues.Contains(key));
        var progress = PlayerProgress.Parse(body) ?? default; // no progress, if the profile was already damaged
        var row = CreateRow(account, body, progress, keptBody: profile.ToJson(KeptValues.Contains));
        return WriteProfile(transaction, account, body, SaveSql, row);
    }

    /// <summary>Stores a profile that the game has uploaded, unless it has less progress than the stored one.</summary>
    public static Task StoreUpload(
        Transaction transaction, Account account, string uploadedProfile, PlayerProgress progress)
    {
        var row = CreateRow(account, uploadedProfile, progress);
        return WriteProfile(transaction, account, uploadedProfile, StoreUploadSql, row);
    }

    /// <summary>
    /// Writes a profile, and updates <see cref="Account.ChangedBy"/> if another device made the changes.
    /// </summary>
    private static async Task WriteProfile(
        Transaction transaction, Account account, string body, string upsertSql, object row)
    {
        var isFromAnotherDevice =
            account.ChangedBy != account.Device && await HasPlayerChanges(transaction, account, body);
        var isWritten = await transaction.Execute(upsertSql, row) > 0;
        if (isWritten && isFromAnotherDevice)
            await transaction.Execute("UPDATE account SET changed_by = @Device WHERE id = @Id", account);
    }

    /// <summary>Whether the player has changed anything. A game that is only opened uploads its profile too.</summary>
    private static async Task<bool> HasPlayerChanges(Transaction transaction, Account account, string body)
    {
        var storedBody = await transaction.QueryFirst<string>(
            "SELECT body FROM profile WHERE account_id = @Id", account);
        var (storedProfile, newProfile) = (Profile.FromJson(storedBody), Profile.FromJson(body));
        return storedProfile == null || newProfile == null || !newProfile.HasSamePlayerChanges(storedProfile);
    }

    /// <summary>Converts all profiles from an older database to the current format.</summary>
    internal static async Task ConvertAllProfiles(Transaction transaction)
    {
        foreach (var account in await transaction.Query<Account>("SELECT * FROM account"))
            if (await LoadProfile(transaction, account) is { } profile) await SaveProfile(transaction, account, profile);
    }

    /// <exception cref="InvalidDataException">Thrown if somebody has filled the profile with too many values that the
    /// game doesn't use.</exception>
    private static object CreateRow(Account account, string body, PlayerProgress progress, string keptBody = "{}")
    {
        var isTooLong = body.Length + keptBody.Length > Endpoints.MaxProfileLength;
        if (isTooLong) throw new InvalidDataException($"The profile of account {account.Id} is too long.");
        return new
        {
            account.Id,
            body,
            kept = keptBody,
            progress.Experience,
            progress.RankPoints,
            progress.OwnedItems,
            progress.UpgradeLevels,
            progress.Gold,
            now = Timestamps.Now,
        };
    }
}
