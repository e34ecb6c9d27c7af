namespace Fenwaith.Engine;

/// <summary>Keyboard and pointer. What is read here is fixed for the frame.</summary>
public static class Controls
{
    // At the default camera speed a pixel turns the camera by 0.15 degrees.
    private const float AxisPerPixel = 0.01f;

    private static readonly Switches _keys = new(Enum.GetValues<Key>().Length);
    private static readonly Switches _buttons = new(5);
    private static Vector2 _incomingTurn, _turn;
    private static bool _areAxesEmpty;

    private static ScreenLayer? _keeper;

    /// <summary>Whose step runs.</summary>
    internal static Component? Asker { get; set; }

    /// <summary>While a window keeps the keys, only what belongs to it hears them.</summary>
    private static bool IsHeard => _keeper == null || Asker == null || Asker.Node.GetAbove<ScreenLayer>() == _keeper;

    public static bool WentDown(Key key) => _keys.WentDown((int)key) && IsHeard;
    public static bool IsDown(Key key) => _keys.IsDown((int)key) && IsHeard;
    public static bool WentUp(Key key) => _keys.WentUp((int)key) && IsHeard;

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public static bool PointerWentDown(int button = 0) => _buttons.WentDown(button);
    public static bool PointerIsDown(int button = 0) => _buttons.IsDown(button);
    public static bool PointerWentUp(int button = 0) => _buttons.WentUp(button);

    /// <summary>The pixel under the pointer, from the lower left corner.</summary>
    public static Vector2 Pointer { get; private set; }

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
        "Mouse X" => _turn.X * AxisPerPixel,
        "Mouse Y" => _turn.Y * AxisPerPixel,
        _ => 0,
    };

    private static float Pair(Key low, Key low2, Key high, Key high2) =>
        (IsDown(high) || IsDown(high2) ? 1 : 0) - (IsDown(low) || IsDown(low2) ? 1 : 0);

    /// <summary>Empties the axes until the player moves something again.</summary>
    public static void ResetAxes() => _areAxesEmpty = true;

    /// <summary>Turns of the wheel in this frame, forwards is positive.</summary>
    public static float Wheel { get; private set; }

    /// <summary>What was typed in this frame.</summary>
    internal static string Typed { get; private set; } = "";

    private static float _incomingWheel;
    private static string _incomingText = "";

    internal static void Press(Key key) => _keys.Incoming(key: (int)key, down: true);
    internal static void Release(Key key) => _keys.Incoming(key: (int)key, down: false);
    internal static void PressPointer(int button) => _buttons.Incoming(button, down: true);
    internal static void ReleasePointer(int button) => _buttons.Incoming(button, down: false);
    internal static void Scroll(float turns) => _incomingWheel += turns;
    internal static void Type(string text) => _incomingText += text;
    internal static void TurnPointer(Vector2 by) => _incomingTurn += by;

    internal static void MovePointer(Vector2 to)
    {
        _incomingTurn += to - _incomingPointer;
        _incomingPointer = to;
    }

    private static Vector2 _incomingPointer;

    internal static void BeginFrame()
    {
        _keeper = Widgets.Layers.Where(static layer => layer.KeepsKeys).MaxBy(static layer => layer.Order);
        if (_keys.BeginFrame() | _buttons.BeginFrame() || _incomingTurn != default) _areAxesEmpty = false;
        (Pointer, _turn, _incomingTurn) = (_incomingPointer, _incomingTurn, default);
        (Wheel, _incomingWheel) = (_incomingWheel, 0);
        (Typed, _incomingText) = (_incomingText, "");
    }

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
        (_incomingWheel, Wheel, _incomingText, Typed) = (0, 0, "", "");
        (_areAxesEmpty, IsPointerCaptured) = (false, false);
    }
}
