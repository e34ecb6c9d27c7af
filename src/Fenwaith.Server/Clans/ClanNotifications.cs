namespace Fenwaith.Server;

/// <summary>
/// Notifies players of events in their clan. Players can't block these notifications, so the server writes them instead
/// of the game. This way, each one is true and arrives exactly once, even if the sender's connection drops.
/// </summary>
internal static class ClanNotifications
{
    // SQL conditions for the members who receive a notification
    public const string AllMembersCondition = "clan_role > 0";
    public static readonly string AllButGeneralCondition = $"clan_role <> {ClanRoles.General}";
    public static readonly string OfficersCondition = $"clan_role IN ({ClanRoles.General}, {ClanRoles.Recruiter})";
    public static readonly string CommandersCondition = $"clan_role IN ({ClanRoles.General}, {ClanRoles.Commander})";

    /// <param name="receiversCondition">One of the conditions above.</param>
    /// <param name="name">The name of a player or a clan, if the text contains one.</param>
    /// <param name="time">The start of the war, if the notification is about one.</param>
    public static Task SendNotification(
        Transaction transaction, Account sender, long clanId, string receiversCondition, NoteTemplate template, string name = "",
        string time = "")
    {
        var values = new { clan = clanId, now = Timestamps.Now, template.Code, sender.Id, text = template.Format(name), time };
        return transaction.Execute($"""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            SELECT @now, 'Note', @Code, @Id, id, @text, @time FROM account WHERE clan_id = @clan AND {receiversCondition}
            """, values);
    }
}
