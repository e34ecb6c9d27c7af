namespace Fenwaith.Net;

/// <summary>
/// What clients cause is written once a minute for each kind, with how often it came: nobody fills the disk by being refused.
/// </summary>
public sealed class ServerLog(Action<string> write)
{
    private const double SecondsBetween = 60;

    private readonly Dictionary<string, (double Next, int Count)> _kinds = [];

    /// <summary>What a client has written, without the signs that a host's terminal obeys or that begin a line.</summary>
    public static string Plain(string text) => string.Concat(text.Where(static letter => letter is >= ' ' and <= '~'));

    /// <param name="client">None while it has no connection yet; that is told from other threads.</param>
    /// <param name="what">The kind: one of few texts, and nothing that a client has written.</param>
    /// <param name="detail">Need not be the same each time.</param>
    public void Tell(double now, int? client, string what, string detail = "")
    {
        lock (_kinds)
        {
            var (next, count) = _kinds.GetValueOrDefault(what);
            if (now < next)
            {
                _kinds[what] = (next, count + 1);
                return;
            }
            var who = client is { } number ? $"Client {number}" : "Somebody";
            var more = count > 0 ? $" ({count} more times since the last such line)" : "";
            write($"{who} {what}{detail}{more}");
            _kinds[what] = (now + SecondsBetween, 0);
        }
    }
}
