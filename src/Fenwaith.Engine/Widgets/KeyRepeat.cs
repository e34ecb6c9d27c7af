namespace Fenwaith.Engine;

/// <summary>Repeats a key while it is held, if it edits the text or moves the caret.</summary>
internal struct KeyRepeat
{
    private const double DelaySeconds = 0.4, IntervalSeconds = 0.033;

    private Key _key; // the key that was last pressed
    private double _nextTime;

    public void Begin(Key key)
    {
        _key = key;
        _nextTime = Clock.RealTime + DelaySeconds;
    }

    public bool TryRepeat(out Key key)
    {
        key = _key;
        var canRepeat = _key is not (Key.Tab or Key.Enter or Key.PadEnter or Key.Escape);
        if (!canRepeat || !Controls.IsDown(_key) || Clock.RealTime < _nextTime) return false;
        _nextTime = Clock.RealTime + IntervalSeconds;
        return true;
    }
}
