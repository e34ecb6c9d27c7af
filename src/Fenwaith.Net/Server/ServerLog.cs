namespace Fenwaith.Net;

/// <summary>Logs events that clients cause, each kind at most once a minute, so that nobody can fill the disk.</summary>
/// <param name="getTime">Returns a time in seconds, which decides when the same kind of event is written again.</param>
public sealed class ServerLog(Action<string> writeLine, Func<double> getTime)
{
    /// <summary>The kind of event for an account that the server needs but can't load. Its details follow.</summary>
    internal const string AccountLoadError = "has an account that couldn't be loaded: ";

    private const double RepeatIntervalSeconds = 60;

    private readonly Dictionary<string, (double NextTime, int RepeatCount)> _eventKinds = [];

    /// <summary>Reduces a client's text to printable ASCII. Other characters could control the host's terminal.</summary>
    public static string ToPrintable(string text) => string.Concat(text.Where(static character => character is >= ' ' and <= '~'));

    /// <param name="clientNumber">The client's number on the room server; null if the event can't be assigned to a client.</param>
    /// <param name="eventText">The kind of event: one of a few fixed messages, never text that a client has sent.</param>
    public void Write(int? clientNumber, string eventText, string details = "")
    {
        var now = getTime();
        lock (_eventKinds)
        {
            var (nextTime, repeatCount) = _eventKinds.GetValueOrDefault(eventText);
            if (now < nextTime)
            {
                _eventKinds[eventText] = (nextTime, repeatCount + 1);
                return;
            }
            var clientText = clientNumber is { } number ? $"Client {number}" : "A client";
            var repeatText = repeatCount > 0 ? $" ({repeatCount} more times since the last message)" : "";
            writeLine($"{clientText} {eventText}{details}{repeatText}");
            _eventKinds[eventText] = (now + RepeatIntervalSeconds, 0);
        }
    }
}
