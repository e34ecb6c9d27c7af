namespace Fenwaith.Engine;

/// <summary>
/// Keyboard and pointer. What is read here is fixed for the frame. While a window is open, all keys are its own: nobody below it
/// hears them, and who has heard a press when it opens hears the release at once. While somebody writes, the entry has all keys.
/// What is still held when the last window closes is down for the game again, but its press and release are not told anew.
/// </summary>
public static class Controls
{
    // At the default camera speed a pixel turns the camera by 0.15 degrees.
    private const float AxisPerPixel = 0.01f;

    private static readonly Switches _keys = new(Enum.GetValues<Key>().Length);
    private static readonly Switches _buttons = new(5);
    private static Vector2 _incomingTurn, _turn;
    private static bool _areAxesEmpty;

    // The entry or the layer that has all keys, and the layer that has the pointer; none: everybody.
    private static Component? _keyHolder, _pointerHolder;

    /// <summary>Whose step runs; none: the engine's own widgets ask.</summary>
    internal static Component? Asker { get; set; }

    public static bool WentDown(Key key) => _keys.WentDown((int)key) && Hears(_keys.HolderOf((int)key), _keyHolder);
    public static bool IsDown(Key key) => IsDown(_keys, (int)key, _keyHolder);
    public static bool WentUp(Key key) => _keys.WentUp((int)key) && Hears(_keys.HolderOf((int)key), _keyHolder);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public static bool PointerWentDown(int button = 0) => _buttons.WentDown(button) && Hears(_buttons.HolderOf(button), _pointerHolder);
    public static bool PointerIsDown(int button = 0) => IsDown(_buttons, button, _pointerHolder);
    public static bool PointerWentUp(int button = 0) => _buttons.WentUp(button) && Hears(_buttons.HolderOf(button), _pointerHolder);

    private static bool IsDown(Switches switches, int number, Component? now)
    {
        var holder = switches.HolderOf(number);
        var isForGame = now == null && Asker != null && holder is not TextEntry; // what was written is no order
        return isForGame ? switches.IsStillHeld(number) && Hears(now, now) : switches.IsDown(number) && Hears(holder, now);
    }

    /// <param name="holder">Who had all keys when the press began.</param>
    /// <param name="now">Who has them now; another one means that the press is over, and only those who have heard it hear its end.</param>
    private static bool Hears(Component? holder, Component? now)
    {
        if (Asker is not { } asker) return holder == now;
        if (holder == now) return IsHeldFor(asker, now) && !Fade.IsLeavingWith(asker.Node);
        return IsHeldFor(asker, holder) && (!IsHeldFor(asker, now) || Fade.IsLeavingWith(asker.Node));
    }

    private static bool IsHeldFor(Component asker, Component? holder) => holder switch
    {
        null => true,
        ScreenLayer layer => asker.Node.GetAbove<ScreenLayer>() is { } own && (own == layer || Widgets.IsAbove(own, layer)),
        _ => false, // an entry shares with nobody
    };

    /// <summary>The pixel under the pointer, from the lower left corner.</summary>
    public static Vector2 Pointer { get; private set; }

    /// <summary>
    /// The fingers on the screen, in the order in which they went down.
    /// Without a touch screen a free pointer is one while its left button is down.
    /// </summary>
    public static ReadOnlySpan<Touch> Touches => Fingers.Touches;

    /// <summary>A captured pointer is hidden and only moves the axes; no widget is reached.</summary>
    public static bool IsPointerCaptured
    {
        get;
        set
        {
            if (field != value) (_turn, _incomingTurn) = (default, default); // what a free pointer did turns nothing
            field = value;
        }
    }

    /// <summary>"Horizontal" and "Vertical" from A D W S and the arrows, "Mouse X" and "Mouse Y" from the pointer.</summary>
    public static float Axis(string name) => _areAxesEmpty ? 0 : name switch
    {
        "Horizontal" => Pair(Key.A, Key.Left, Key.D, Key.Right),
        "Vertical" => Pair(Key.S, Key.Down, Key.W, Key.Up),
        "Mouse X" when Hears(_pointerHolder, _pointerHolder) => _turn.X * AxisPerPixel,
        "Mouse Y" when Hears(_pointerHolder, _pointerHolder) => _turn.Y * AxisPerPixel,
        _ => 0,
    };

    private static float Pair(Key low, Key low2, Key high, Key high2) =>
        (IsDown(high) || IsDown(high2) ? 1 : 0) - (IsDown(low) || IsDown(low2) ? 1 : 0);

    /// <summary>Empties the axes until the player moves something again.</summary>
    public static void ResetAxes() => _areAxesEmpty = true;

    /// <summary>Turns of the wheel in this frame, forwards is positive. A list under the pointer keeps them for itself.</summary>
    public static float Wheel => _wheel != 0 && Hears(_pointerHolder, _pointerHolder) ? _wheel : 0;

    /// <summary>What was typed in this frame.</summary>
    internal static string Typed { get; private set; } = "";

    /// <summary>Whether a key or a button has changed in this frame.</summary>
    internal static bool HasNews { get; private set; }

    private static float _incomingWheel, _wheel;
    private static string _incomingText = "";

    internal static void Press(Key key) => _keys.Incoming(key: (int)key, down: true);
    internal static void Release(Key key) => _keys.Incoming(key: (int)key, down: false);

    internal static void PressPointer(int button)
    {
        _buttons.Incoming(button, down: true);
        if (button == 0 && !IsPointerCaptured) Fingers.Put(0, _incomingPointer);
    }

    internal static void ReleasePointer(int button)
    {
        _buttons.Incoming(button, down: false);
        if (button == 0) Fingers.Lift(0);
    }

    internal static void Scroll(float turns) => _incomingWheel += turns;
    internal static void Type(string text) => _incomingText += text;
    internal static void TurnPointer(Vector2 by) => _incomingTurn += by;

    internal static void MovePointer(Vector2 to)
    {
        _incomingTurn += to - _incomingPointer;
        _incomingPointer = to;
        Fingers.Move(0, to);
    }

    private static Vector2 _incomingPointer;

    internal static void BeginFrame()
    {
        var layer = Widgets.FindKeeper();
        var holder = (Component?)Widgets.FindWriter() ?? layer;
        HasNews = _keys.BeginFrame(holder, holder != _keyHolder) | _buttons.BeginFrame(layer, layer != _pointerHolder);
        (_keyHolder, _pointerHolder) = (holder, layer);
        if (HasNews || _incomingTurn != default) _areAxesEmpty = false;
        (Pointer, _turn, _incomingTurn) = (_incomingPointer, _incomingTurn, default);
        (_wheel, _incomingWheel) = (_incomingWheel, 0);
        (Typed, _incomingText) = (_incomingText, "");
        Fingers.BeginFrame();
    }

    /// <summary>A widget has used the key up: nobody else hears of this press.</summary>
    internal static void Take(Key key) => _keys.Take((int)key);
    internal static bool IsHeld(Key key) => _keys.IsHeld((int)key);
    internal static void TakeWheel() => _wheel = 0;

    internal static void EndStep()
    {
        _keys.EndStep();
        _buttons.EndStep();
    }

    internal static void Reset()
    {
        _keys.Clear();
        _buttons.Clear();
        (_incomingTurn, _turn, _incomingPointer, Pointer) = (default, default, default, default);
        (_incomingWheel, _wheel, _incomingText, Typed) = (0, 0, "", "");
        (_areAxesEmpty, IsPointerCaptured, HasNews) = (false, false, false);
        (_keyHolder, _pointerHolder) = (null, null);
        Fingers.Reset();
        Clipboard.Reset();
    }
}
