namespace Fenwaith.Engine;

/// <summary>
/// Keyboard and pointer input. Its state doesn't change during a frame. While a modal window is open, components below it get no keys, and
/// keys that they have seen go down are reported as released. While a text entry has the focus, it gets all keys. A key that is still held
/// when the last window closes counts as down again for the game, but its press and release aren't reported twice.
/// </summary>
public static class Controls
{
    // Value of the mouse axes per pixel of movement. At the default camera speed, a pixel turns the camera by 0.15 degrees.
    private const float AxisPerPixel = 0.01f;

    private static readonly ButtonStates _keys = new(Enum.GetValues<Key>().Length);
    private static readonly ButtonStates _buttons = new(5);
    private static Vector2 _incomingPointerDelta, _pointerDelta;
    private static bool _areAxesReset;

    // The text entry or layer that gets all keys, and the layer that gets the pointer. Null if all components do.
    private static Component? _keyOwner, _pointerOwner;

    /// <summary>
    /// The component whose callback is running, which determines the input that it can see. Null while the engine's own widgets read input.
    /// </summary>
    internal static Component? RunningComponent { get; set; }

    public static bool WentDown(Key key) => _keys.WentDown((int)key) && CanSeeInput(_keys.OwnerOf((int)key), _keyOwner);
    public static bool IsDown(Key key) => IsDown(_keys, (int)key, _keyOwner);
    public static bool WentUp(Key key) => _keys.WentUp((int)key) && CanSeeInput(_keys.OwnerOf((int)key), _keyOwner);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public static bool PointerWentDown(int button = 0) =>
        _buttons.WentDown(button) && CanSeeInput(_buttons.OwnerOf(button), _pointerOwner);
    public static bool PointerIsDown(int button = 0) => IsDown(_buttons, button, _pointerOwner);
    public static bool PointerWentUp(int button = 0) => _buttons.WentUp(button) && CanSeeInput(_buttons.OwnerOf(button), _pointerOwner);

    private static bool IsDown(ButtonStates switches, int number, Component? now)
    {
        var holder = switches.OwnerOf(number);
        // Letters that were typed into a text entry don't control the vehicle.
        var isForGame = now == null && RunningComponent != null && holder is not TextEntry;
        return isForGame
            ? switches.IsStillHeld(number) && CanSeeInput(now, now)
            : switches.IsDown(number) && CanSeeInput(holder, now);
    }

    /// <summary>Whether the running component can see an input.</summary>
    /// <param name="holder">The layer or text entry that had the input focus when the key was pressed.</param>
    /// <param name="now">The layer or text entry that has the focus now. If it's a different one, the press is over, and
    /// its release is only visible to components that have seen the press.</param>
    private static bool CanSeeInput(Component? holder, Component? now)
    {
        if (RunningComponent is not { } asker) return holder == now;
        if (holder == now) return CanSeeInputOf(asker, now) && !Fade.IsFadingOutWith(asker.Node);
        return CanSeeInputOf(asker, holder) && (!CanSeeInputOf(asker, now) || Fade.IsFadingOutWith(asker.Node));
    }

    private static bool CanSeeInputOf(Component asker, Component? holder) => holder switch
    {
        null => true,
        ScreenLayer layer =>
            asker.Node.GetAbove<ScreenLayer>() is { } own && (own == layer || Widgets.IsAbove(own, layer)),
        _ => false, // a text entry doesn't share its input
    };

    /// <summary>Position of the pointer in logical pixels, from the lower left corner.</summary>
    public static Vector2 Pointer { get; private set; }

    /// <summary>
    /// The fingers on the screen, in the order in which they touched it. Without a touch screen, the pointer counts as a finger while its
    /// left button is down, unless it is captured.
    /// </summary>
    public static ReadOnlySpan<Touch> Touches => Fingers.Touches;

    /// <summary>Whether the pointer is captured: it is hidden, only moves the mouse axes, and can't click widgets.</summary>
    public static bool IsPointerCaptured
    {
        get;
        set
        {
            if (field != value) (_pointerDelta, _incomingPointerDelta) = (default, default); // earlier movements must not turn the camera
            field = value;
        }
    }

    /// <summary>
    /// Returns an axis: "Horizontal" and "Vertical" from A, D, W, S and the arrow keys, "Mouse X" and "Mouse Y" from the pointer.
    /// </summary>
    public static float Axis(string name) => _areAxesReset ? 0 : name switch
    {
        "Horizontal" => KeyAxis(Key.A, Key.Left, Key.D, Key.Right),
        "Vertical" => KeyAxis(Key.S, Key.Down, Key.W, Key.Up),
        "Mouse X" when CanSeeInput(_pointerOwner, _pointerOwner) => _pointerDelta.X * AxisPerPixel,
        "Mouse Y" when CanSeeInput(_pointerOwner, _pointerOwner) => _pointerDelta.Y * AxisPerPixel,
        _ => 0,
    };

    private static float KeyAxis(Key low, Key low2, Key high, Key high2) =>
        (IsDown(high) || IsDown(high2) ? 1 : 0) - (IsDown(low) || IsDown(low2) ? 1 : 0);

    /// <summary>Sets all axes to 0 until there is new input.</summary>
    public static void ResetAxes() => _areAxesReset = true;

    /// <summary>
    /// Number of notches by which the mouse wheel was turned in this frame, positive if away from the player. 0 if a list under the pointer
    /// has scrolled instead.
    /// </summary>
    public static float Wheel => _wheel != 0 && CanSeeInput(_pointerOwner, _pointerOwner) ? _wheel : 0;

    /// <summary>Text that was typed in this frame.</summary>
    internal static string TypedText { get; private set; } = "";

    /// <summary>Whether a key or a button has changed in this frame.</summary>
    internal static bool HasButtonChanges { get; private set; }

    private static float _incomingWheel, _wheel;
    private static string _incomingText = "";

    internal static void Press(Key key) => _keys.QueueChange(key: (int)key, down: true);
    internal static void Release(Key key) => _keys.QueueChange(key: (int)key, down: false);

    internal static void PressPointer(int button)
    {
        _buttons.QueueChange(button, down: true);
        if (button == 0 && !IsPointerCaptured) Fingers.PutDown(0, _incomingPointer);
    }

    internal static void ReleasePointer(int button)
    {
        _buttons.QueueChange(button, down: false);
        if (button == 0) Fingers.Lift(0);
    }

    internal static void Scroll(float turns) => _incomingWheel += turns;
    internal static void Type(string text) => _incomingText += text;
    internal static void MoveCapturedPointer(Vector2 by) => _incomingPointerDelta += by;

    internal static void MovePointer(Vector2 to)
    {
        _incomingPointerDelta += to - _incomingPointer;
        _incomingPointer = to;
        Fingers.Move(0, to);
    }

    private static Vector2 _incomingPointer;

    internal static void BeginFrame()
    {
        var layer = Widgets.FindModalLayer();
        var holder = (Component?)Widgets.FindFocusedEntry() ?? layer;
        HasButtonChanges = _keys.BeginFrame(holder, holder != _keyOwner) | _buttons.BeginFrame(layer, layer != _pointerOwner);
        (_keyOwner, _pointerOwner) = (holder, layer);
        if (HasButtonChanges || _incomingPointerDelta != default) _areAxesReset = false;
        (Pointer, _pointerDelta, _incomingPointerDelta) = (_incomingPointer, _incomingPointerDelta, default);
        (_wheel, _incomingWheel) = (_incomingWheel, 0);
        (TypedText, _incomingText) = (_incomingText, "");
        Fingers.BeginFrame();
    }

    /// <summary>Marks a key press as used by a widget, so that nothing else sees it.</summary>
    internal static void Consume(Key key) => _keys.Consume((int)key);
    internal static bool IsHeld(Key key) => _keys.IsHeld((int)key);
    internal static void ConsumeWheel() => _wheel = 0;

    internal static void EndStep()
    {
        _keys.EndStep();
        _buttons.EndStep();
    }

    internal static void Reset()
    {
        _keys.Clear();
        _buttons.Clear();
        (_incomingPointerDelta, _pointerDelta, _incomingPointer, Pointer) = (default, default, default, default);
        (_incomingWheel, _wheel, _incomingText, TypedText) = (0, 0, "", "");
        (_areAxesReset, IsPointerCaptured, HasButtonChanges) = (false, false, false);
        (_keyOwner, _pointerOwner) = (null, null);
        Fingers.Reset();
        Clipboard.Reset();
    }
}
