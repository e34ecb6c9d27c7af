namespace Fenwaith.Engine;

/// <summary>
/// Keys or buttons. Their presses and releases lie in two boxes: frames see each one during exactly one frame, physics steps
/// in exactly one step, the first that runs after it, be it in this frame or a later one.
/// Each press belongs to who held all keys when it began (see <see cref="Controls"/>). When the holder changes, its release is told.
/// </summary>
internal sealed class Switches(int count)
{
    private readonly Change[] _incoming = new Change[count], _frame = new Change[count], _step = new Change[count];
    private readonly Press[] _presses = new Press[count];
    private Change[] Box => Clock.IsInStep ? _step : _frame;

    [Flags]
    private enum Change : byte { None = 0, Down = 1, Up = 2, EndsDown = 4 }

    /// <param name="IsHeld">As the player's hand has it; a press can be over while the key is still held.</param>
    /// <param name="IsTaken">Somebody has used it up.</param>
    private readonly record struct Press(bool IsHeld, bool IsOver, bool IsTaken, Component? Holder);

    public bool WentDown(int key) => Is(key) && (Box[key] & Change.Down) != 0;
    public bool WentUp(int key) => Is(key) && (Box[key] & Change.Up) != 0;
    public bool IsDown(int key) => Is(key) && _presses[key] is { IsHeld: true, IsOver: false };

    /// <summary>As the player's hand has it, also when somebody has used the press up.</summary>
    public bool IsHeld(int key) => _presses[key].IsHeld;

    /// <summary>The same, whoever held all keys meanwhile, unless somebody has used the press up.</summary>
    public bool IsStillHeld(int key) => Is(key) && _presses[key] is { IsHeld: true, IsTaken: false };

    /// <summary>Who held all keys when the last press of this one began.</summary>
    public Component? HolderOf(int key) => _presses[key].Holder;

    private bool Is(int key) => (uint)key < (uint)count;

    public void Incoming(int key, bool down)
    {
        if (!Is(key)) return;
        var wasDown = _incoming[key] == Change.None ? _presses[key].IsHeld : (_incoming[key] & Change.EndsDown) != 0;
        if (wasDown == down) return;
        _incoming[key] = down ? _incoming[key] | Change.Down | Change.EndsDown : (_incoming[key] | Change.Up) & ~Change.EndsDown;
    }

    /// <param name="isOther">Whether it is another holder than in the last frame.</param>
    /// <returns>Whether anything changed.</returns>
    public bool BeginFrame(Component? holder, bool isOther)
    {
        var hasChanged = false;
        for (var key = 0; key < count; key++)
        {
            _frame[key] = Change.None;
            ref var press = ref _presses[key];
            if (isOther && press is { IsHeld: true, IsOver: false })
            {
                End(key);
                continue; // what else came in belongs to the new holder, from the next frame on
            }
            var change = _incoming[key];
            if (change == Change.None) continue;
            hasChanged = true;
            _incoming[key] = Change.None;
            if (press.IsOver && (change & (Change.Down | Change.EndsDown)) != Change.Down) change &= ~Change.Up; // that release was told already
            var owner = (change & Change.Down) != 0 ? holder : press.Holder;
            press = new((change & Change.EndsDown) != 0, IsOver: false, IsTaken: false, owner);
            _frame[key] = change;
            if (Clock.Scale > 0) _step[key] |= change; // while time stands still, no step shall hear of it later
        }
        return hasChanged;
    }

    /// <summary>Tells those who have heard the press that it is over; the real release is told to nobody.</summary>
    private void End(int key)
    {
        _presses[key] = _presses[key] with { IsOver = true };
        _frame[key] = Change.Up;
        _step[key] |= Change.Up;
    }

    /// <summary>Somebody has used up what happened to the key in this frame: nobody else hears of it.</summary>
    public void Take(int key)
    {
        _frame[key] = _step[key] = Change.None;
        _presses[key] = _presses[key] with { IsOver = true, IsTaken = true };
    }

    public void EndStep() => Array.Clear(_step);

    public void Clear()
    {
        Array.Clear(_incoming);
        Array.Clear(_frame);
        Array.Clear(_step);
        Array.Clear(_presses);
    }
}
