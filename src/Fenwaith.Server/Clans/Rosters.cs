using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Who fights for a clan in its next war: each change is a whole list, and the newest one of the last hours counts.</summary>
internal static class Rosters
{
    private const int Longest = 4096, Fighters = 6, SecondsOfList = 2 * 3600;

    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Answer(Scripts.SaveRpc, async call => call.Sender.IsCommander && call["msg"].Length <= Longest && NicksIn(call["msg"]).Count <= Fighters
            ? (await database.Write(transaction => Messages.Add(transaction, MessageKind.Roster, call.Sender, call.Sender.ClanId, call["msg"], call.Kept("msgid")))).ToString(CultureInfo.InvariantCulture)
            : "");
        // Without a number it is the newest, for a member who has missed the calls.
        scripts.Answer(Scripts.GetRpc, call => database.Read<ScriptReply>(async transaction => await Newest(transaction, call.Sender.ClanId, call.Whole("random")) ?? Answers.NoMessage));
    }

    public static async Task<string?> Newest(Transaction transaction, long clan, long number = 0) => clan == 0 ? null : await transaction.Row<string>(
        "SELECT text FROM message WHERE kind = 'Roster' AND to_id = @clan AND (@number = 0 OR id = @number) AND time > @since ORDER BY id DESC LIMIT 1",
        new { clan, number, since = DateTimeOffset.UtcNow.ToUnixTimeSeconds() - SecondsOfList });

    /// <summary>A list begins with whom it is about, if somebody was added.</summary>
    public static IReadOnlyList<string> NicksIn(string? change) =>
        [.. Records.Items(Records.Split(change, Separator.Clan).LastOrDefault()).Select(static entry => Records.Split(entry, Separator.Field)[0].Trim())];
}
