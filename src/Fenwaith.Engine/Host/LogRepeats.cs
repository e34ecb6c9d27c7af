namespace Fenwaith.Engine;

/// <summary>
/// Counts lines that come again and again: a fault in every frame, or a player who causes one on purpose, must cost neither time nor
/// disk.
/// </summary>
internal sealed class LogRepeats
{
    private const double Seconds = 10;

    /// <summary>In that time: of one line, and of different ones.</summary>
    private const int MostOfOne = 10, MostLines = 2000;

    private readonly Dictionary<string, int> _counts = [];
    private readonly System.Threading.Lock _gate = new(); // the room server writes from a thread of its own
    private double _since;
    private int _leftOut;

    /// <summary>Whether the line is still news.</summary>
    /// <param name="summary">What was left out before, when it is time to tell that.</param>
    public bool Takes(string line, double now, out string? summary)
    {
        lock (_gate)
        {
            summary = null;
            if (now >= _since + Seconds || now < _since)
            {
                if (_leftOut > 0)
                {
                    var most = _counts.MaxBy(static pair => pair.Value).Key;
                    summary = $"{_leftOut} lines were not written, most of them like this one: {most}";
                }
                _counts.Clear();
                (_since, _leftOut) = (now, 0);
            }
            var isKnown = _counts.TryGetValue(line, out var times);
            if (isKnown || _counts.Count < MostLines) _counts[line] = ++times;
            else times = MostOfOne + 1;
            if (times <= MostOfOne) return true;
            _leftOut++;
            return false;
        }
    }
}
