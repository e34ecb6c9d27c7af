namespace Fenwaith.Net;

/// <summary>
/// Log for events that clients cause. Each kind of event is written at most once a minute, with the number of repeats, so that nobody can
/// fill the disk by causing the same event again and again.
/// </summary>
public sealed class ServerLog(Action<string> write)
{
    private const double SecondsBetweenRepeats = 60;

    private readonly Dictionary<string, (double Next, int Count)> _kinds = [];

    /// <summary>
    /// Reduces a client's text to printable ASCII. Other characters could begin a new line or control the host's terminal.
    /// </summary>
    public static string ToPrintable(string text) => string.Concat(text.Where(static letter => letter is >= ' ' and <= '~'));

    /// <param name="client">The client's number on the room server; null if the event can't be assigned to a client.</param>
    /// <param name="what">The kind of event: one of a few fixed texts, never a text from a client.</param>
    /// <param name="detail">Details of this event, such as an error message.</param>
    public void Write(double now, int? client, string what, string detail = "")
    {
        lock (_kinds)
        {
            var (next, count) = _kinds.GetValueOrDefault(what);
            if (now < next)
            {
                _kinds[what] = (next, count + 1);
                return;
            }
            var who = client is { } number ? $"Client {number}" : "A client";
            var more = count > 0 ? $" ({count} more times since the last message)" : "";
            write($"{who} {what}{detail}{more}");
            _kinds[what] = (now + SecondsBetweenRepeats, 0);
        }
    }
}
