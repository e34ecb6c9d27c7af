using System.Text.Json;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>What is only recorded, for whoever looks after the game: battles, what changed a balance, reports of faults.</summary>
/// <remarks>Old ones are deleted, so nothing that a player needs may stand here alone.</remarks>
public static class Events
{
    /// <summary>In one record, which is more than games send: a million of them take some gigabytes at most, whoever writes them.</summary>
    private const int MostLetters = 600;

    // Who sent it stands in a column of its own, and what opens an account never stands here.
    private static readonly HashSet<string> _unrecorded =
    [
        "nick", "ni", "nickcr", "nickcrypt", "nicr", "crc", "ver", "id", "did", "mac",
        "sid", "goid", "goog", "mail", "email", "nmail", "psw", "npsw", "cs",
    ];

    public static Task Add(Transaction transaction, ScriptCall call) => transaction.Do(
        "INSERT INTO event (time, account_id, script, body) VALUES (@now, @SenderId, @File, @body)",
        new { now = Times.Now, call.SenderId, call.Script.File, body = Body(call) });

    /// <summary>For a script that does nothing else.</summary>
    public static async Task<ScriptReply> Record(Database database, ScriptCall call)
    {
        await database.Write(transaction => Add(transaction, call));
        return "";
    }

    private static string Body(ScriptCall call)
    {
        var body = new Dictionary<string, string>();
        var left = MostLetters;
        foreach (var name in call.Script.Fields.Select(static field => field.Name))
        {
            if (_unrecorded.Contains(name) || call.Find(name) == null) continue;
            var text = call.Kept(name);
            if (text.Length > left) continue;
            body.Add(name, text);
            left -= text.Length;
        }
        return JsonSerializer.Serialize(body);
    }
}
