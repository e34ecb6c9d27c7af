using System.Security.Cryptography;

namespace Fenwaith.Server;

/// <summary>Declares clan wars: checks that both clans are ready, chooses the battle, and tells them when it starts.</summary>
internal static class WarDeclarations
{
    /// <summary>
    /// After this many forfeited wars against the same clan within a day, the challenger can't declare another one.
    /// Otherwise, a single player could declare wars day and night, take the other clan's points, and keep it from
    /// other wars.
    /// </summary>
    private const int MaxForfeitedWars = 2;
    private const int SecondsPerDay = 24 * 3600;

    // The eras of vehicles between which the challenger chooses, as the game calls them
    private const string ModernEra = "Modern", DefaultEra = "WW2";

    /// <summary>The numbers of the maps that clan wars use. The first map has the number 1.</summary>
    private static readonly int[] _mapNumbers =
        [.. Enumerable.Range(1, Maps.All.Length).Where(static number => Maps.All[number - 1].HasWars)];

    /// <summary>Declares war on behalf of a commander's clan.</summary>
    /// <returns>When the war starts, in seconds since 1970, or null if one of the clans isn't ready for it.</returns>
    public static async Task<long?> TryDeclare(Transaction transaction, Account commander, long enemyClanId, string era)
    {
        // Each clan can only have one open war. Finish those that are over, but that nobody has loaded since.
        if (!await Wars.TryFinishAll(transaction, commander.ClanId)) return null;
        if (!await Wars.TryFinishAll(transaction, enemyClanId)) return null;
        if (await CountForfeits(transaction, commander.ClanId, enemyClanId) >= MaxForfeitedWars) return null;

        var startTime = Timestamps.Now + await WarSettings.LoadSecondsToWar(transaction);
        var war = new
        {
            challenger = commander.ClanId,
            invited = enemyClanId,
            startsAt = startTime,
            room = Protocol.WarRoomPrefix + Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(12)),
            era = era == ModernEra ? ModernEra : DefaultEra,
            map = RandomNumberGenerator.GetItems(_mapNumbers, 1)[0],
            status = WarStates.NotStarted,
        };
        await transaction.Execute("""
            INSERT INTO clan_war (challenger_id, invited_id, starts_at, room, era, map, status)
            VALUES (@challenger, @invited, @startsAt, @room, @era, @map, @status)
            """, war);
        await NotifyBothClans(transaction, commander, enemyClanId, Timestamps.Format(startTime));
        return startTime;
    }

    private static async Task NotifyBothClans(Transaction transaction, Account commander, long enemyClanId, string startTime)
    {
        if (await Clan.FindById(transaction, commander.ClanId) is not { } ownClan) return;
        if (await Clan.FindById(transaction, enemyClanId) is not { } enemyClan) return;
        await ClanNotifications.SendNotification(
            transaction, commander, ownClan.Id, ClanNotifications.AllMembersCondition,
            NoteTemplate.OwnWarDeclaration, enemyClan.Name, startTime);
        await ClanNotifications.SendNotification(
            transaction, commander, enemyClan.Id, ClanNotifications.CommandersCondition,
            NoteTemplate.EnemyWarDeclaration, ownClan.Name, startTime);
    }

    private static Task<long> CountForfeits(Transaction transaction, long challengerId, long invitedId) =>
        transaction.QueryFirst<long>("""
            SELECT COUNT(*) FROM clan_war
            WHERE challenger_id = @challenger AND invited_id = @invited AND status LIKE 'Forfeit%' AND starts_at > @since
            """, new { challenger = challengerId, invited = invitedId, since = Timestamps.Now - SecondsPerDay });
}
