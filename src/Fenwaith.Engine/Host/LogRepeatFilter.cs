namespace Fenwaith.Engine;

/// <summary>Suppresses repeated log lines, so that an error in every frame doesn't fill the disk.</summary>
internal sealed class LogRepeatFilter
{
    private const double PeriodSeconds = 10;
    private const int MaxRepeats = 10; // how many times the same line may be written per period
    private const int MaxLines = 2000; // how many different lines may be written per period
    private readonly Dictionary<string, int> _countsByLine = [];
    private readonly System.Threading.Lock _lock = new(); // the room server logs from its own thread
    private double _periodStart;
    private int _suppressedCount;

    /// <param name="summary">A summary of the suppressed lines if one is due, or null.</param>
    public bool ShouldWrite(string line, double now, out string? summary)
    {
        lock (_lock)
        {
            summary = null;
            if (now >= _periodStart + PeriodSeconds || now < _periodStart)
            {
                if (_suppressedCount > 0)
                {
                    var mostFrequentLine = _countsByLine.MaxBy(static pair => pair.Value).Key;
                    summary = $"{_suppressedCount} lines were not written, most of them like this: {mostFrequentLine}";
                }
                _countsByLine.Clear();
                (_periodStart, _suppressedCount) = (now, 0);
            }
            var isKnown = _countsByLine.TryGetValue(line, out var count);
            if (isKnown || _countsByLine.Count < MaxLines) _countsByLine[line] = ++count;
            else count = MaxRepeats + 1;
            if (count <= MaxRepeats) return true;
            _suppressedCount++;
            return false;
        }
    }
}
