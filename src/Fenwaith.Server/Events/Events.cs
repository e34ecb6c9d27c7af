using System.Text.Json;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>Records for the developers only: battles, changes of balances, and error reports.</summary>
/// <remarks>Old ones are deleted, so nothing that players need may be stored only here.</remarks>
public static class Events
{
    /// <summary>
    /// The most characters in a record, which is more than games send. A million records then take some gigabytes at most.
    /// </summary>
    private const int MaxLength = 600;

    // The sender is stored in a column of its own. Anything that opens an account must never be stored here.
    private static readonly HashSet<string> _unrecorded =
    [
        "nick", "ni", "nickcr", "nickcrypt", "nicr", "crc", "ver", "id", "did", "mac",
        "sid", "goid", "goog", "mail", "email", "nmail", "psw", "npsw", "cs",
    ];

    public static Task Add(Transaction transaction, ScriptCall call) => transaction.Do(
        "INSERT INTO event (time, account_id, script, body) VALUES (@now, @SenderId, @File, @body)",
        new { now = Times.Now, call.SenderId, call.Script.File, body = Body(call) });

    /// <summary>Answers a script that is only recorded.</summary>
    public static async Task<ScriptReply> Record(Database database, ScriptCall call)
    {
        await database.Write(transaction => Add(transaction, call));
        return "";
    }

    private static string Body(ScriptCall call)
    {
        var body = new Dictionary<string, string>();
        var left = MaxLength;
        foreach (var name in call.Script.Fields.Select(static field => field.Name))
        {
            if (_unrecorded.Contains(name) || call.Find(name) == null) continue;
            var text = call.Sanitized(name);
            if (text.Length > left) continue;
            body.Add(name, text);
            left -= text.Length;
        }
        return JsonSerializer.Serialize(body);
    }
}
