using System.Text.Json;

namespace Fenwaith.Server;

/// <summary>The event log for the developers, with battles, purchases and error reports.</summary>
/// <remarks>Old events are deleted, so never store anything here that players still need.</remarks>
internal static class EventLog
{
    private const int MaxEventLength = 600; // characters: a million events then fit into a few gigabytes

    // Fields that aren't logged: the sender has a separate column, and anything that gives access to an account must never be stored here.
    private static readonly HashSet<string> _excludedFields =
    [
        "nick", "ni", "nickcr", "nickcrypt", "nicr", "crc", "ver", "id", "did", "mac",
        "sid", "goid", "goog", "mail", "email", "nmail", "psw", "npsw", "cs",
    ];

    public static Task AddEvent(Transaction transaction, EndpointRequest request) => transaction.Execute(
        "INSERT INTO event (time, account_id, script, body) VALUES (@now, @SenderId, @File, @body)",
        new { now = Timestamps.Now, request.SenderId, File = request.Endpoint.FileName, body = CreateBody(request) });

    /// <summary>Handles requests that only have to be written to the event log.</summary>
    public static void LogRequests(this EndpointRouter endpoints, params ReadOnlySpan<Endpoint> loggedEndpoints)
    {
        foreach (var endpoint in loggedEndpoints)
        {
            endpoints.Handle(endpoint, async request =>
            {
                await endpoints.Database.Write(transaction => AddEvent(transaction, request));
                return "";
            });
        }
    }

    private static string CreateBody(EndpointRequest request)
    {
        var body = new Dictionary<string, string>();
        var remainingLength = MaxEventLength;
        foreach (var name in request.Endpoint.Fields.Select(static field => field.Name))
        {
            if (_excludedFields.Contains(name) || request.FindValue(name) == null) continue;
            var text = request.GetSanitizedValue(name);
            if (text.Length > remainingLength) continue;
            body.Add(name, text);
            remainingLength -= text.Length;
        }
        return JsonSerializer.Serialize(body);
    }
}
