namespace Fenwaith.Engine;

/// <summary>
/// Keys or buttons. Their presses and releases lie in two boxes: frames see each one during exactly one frame, physics steps
/// in exactly one step, the first that runs after it, be it in this frame or a later one.
/// </summary>
internal sealed class Switches(int count)
{
    private readonly Change[] _incoming = new Change[count], _frame = new Change[count], _step = new Change[count];
    private readonly bool[] _isDown = new bool[count];
    private Change[] Box => Clock.IsInStep ? _step : _frame;

    [Flags]
    private enum Change : byte { None = 0, Down = 1, Up = 2, EndsDown = 4 }

    public bool WentDown(int key) => Is(key) && (Box[key] & Change.Down) != 0;
    public bool WentUp(int key) => Is(key) && (Box[key] & Change.Up) != 0;
    public bool IsDown(int key) => Is(key) && _isDown[key];

    private bool Is(int key) => (uint)key < (uint)count;

    public void Incoming(int key, bool down)
    {
        if (!Is(key)) return;
        var wasDown = _incoming[key] == Change.None ? _isDown[key] : (_incoming[key] & Change.EndsDown) != 0;
        if (wasDown == down) return;
        _incoming[key] = down ? _incoming[key] | Change.Down | Change.EndsDown : (_incoming[key] | Change.Up) & ~Change.EndsDown;
    }

    /// <returns>Whether anything changed.</returns>
    public bool BeginFrame()
    {
        var hasChanged = false;
        for (var key = 0; key < count; key++)
        {
            var change = _frame[key] = _incoming[key];
            if (change == Change.None) continue;
            hasChanged = true;
            _incoming[key] = Change.None;
            _isDown[key] = (change & Change.EndsDown) != 0;
            if (Clock.Scale > 0) _step[key] |= change; // while time stands still, no step shall hear of it later
        }
        return hasChanged;
    }

    public void EndStep() => Array.Clear(_step);

    public void Clear()
    {
        Array.Clear(_incoming);
        Array.Clear(_frame);
        Array.Clear(_step);
        Array.Clear(_isDown);
    }
}
