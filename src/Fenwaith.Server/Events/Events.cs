using System.Text.Json;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>Event log for the developers: battles, changes of balances, and error reports.</summary>
/// <remarks>Old events are deleted, so never store anything here that players still need.</remarks>
public static class Events
{
    /// <summary>
    /// Maximum length of an event in characters, which is more than the game sends. It limits a million events to a few gigabytes.
    /// </summary>
    private const int MaxLength = 600;

    // The sender has a separate column. Anything that gives access to an account must never be stored here.
    private static readonly HashSet<string> _unrecorded =
    [
        "nick", "ni", "nickcr", "nickcrypt", "nicr", "crc", "ver", "id", "did", "mac",
        "sid", "goid", "goog", "mail", "email", "nmail", "psw", "npsw", "cs",
    ];

    public static Task Add(Transaction transaction, ScriptCall call) => transaction.Execute(
        "INSERT INTO event (time, account_id, script, body) VALUES (@now, @SenderId, @File, @body)",
        new { now = Times.Now, call.SenderId, call.Script.File, body = CreateBody(call) });

    /// <summary>Handles a request that only has to be recorded.</summary>
    public static async Task<ScriptReply> Record(Database database, ScriptCall call)
    {
        await database.Write(transaction => Add(transaction, call));
        return "";
    }

    private static string CreateBody(ScriptCall call)
    {
        var body = new Dictionary<string, string>();
        var left = MaxLength;
        foreach (var name in call.Script.Fields.Select(static field => field.Name))
        {
            if (_unrecorded.Contains(name) || call.Find(name) == null) continue;
            var text = call.GetSanitized(name);
            if (text.Length > left) continue;
            body.Add(name, text);
            left -= text.Length;
        }
        return JsonSerializer.Serialize(body);
    }
}
