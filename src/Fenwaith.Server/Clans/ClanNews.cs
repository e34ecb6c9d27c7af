using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Letters about what has happened in a clan. Nobody can keep them out of his inbox, not even by blocking whoever has done it.
/// So they are written here, as it happens: each is true and comes once, whatever a game posts or whether its line has dropped.
/// </summary>
internal static class ClanNews
{
    public const string ToAll = "clan_role > 0";
    public static readonly string ToAllButGeneral = $"clan_role <> {ClanRoles.General}";
    public static readonly string ToOfficers = $"clan_role IN ({ClanRoles.General}, {ClanRoles.Recruiter})";
    public static readonly string ToCommanders = $"clan_role IN ({ClanRoles.General}, {ClanRoles.Commander})";

    /// <param name="sender">Who has done it.</param>
    /// <param name="readers">Who of the clan gets it.</param>
    /// <param name="name">Whom it is about.</param>
    /// <param name="time">When a war begins.</param>
    public static Task Tell(
        Transaction transaction, Account sender, long clan, string readers, NoteForm news, string name = "", string time = "")
    {
        var letter = new { clan, now = Times.Now, news.Code, sender.Id, text = news.With(name), time };
        return transaction.Do($"""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            SELECT @now, 'Note', @Code, @Id, id, @text, @time FROM account WHERE clan_id = @clan AND {readers}
            """, letter);
    }
}
