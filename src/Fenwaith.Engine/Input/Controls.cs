namespace Fenwaith.Engine;

/// <summary>
/// Keyboard and pointer input, which doesn't change during a frame. A text entry with the focus gets all keys. While a modal window is
/// open, components below it get no keys, and keys that were already down are reported to them as released. If a key is still held when the
/// window closes, it counts as down again, but isn't reported as a new press.
/// </summary>
public static class Controls
{
    // Value of the mouse axes per pixel of movement. At the default camera speed, a pixel turns the camera by 0.15 degrees.
    private const float AxisValuePerPixel = 0.01f;

    private static readonly ButtonStates _keys = new(Enum.GetValues<Key>().Length);
    private static readonly ButtonStates _buttons = new(5);
    private static TouchInput _touches = new();
    private static bool _areAxesReset;
    private static Vector2 _pointerDelta;
    private static float _wheelNotches;

    // Input that arrives during a frame is stored here until the next one begins.
    private static Vector2 _incomingPointer, _incomingPointerDelta;
    private static float _incomingWheelNotches;
    private static string _incomingText = "";

    /// <summary>
    /// The component whose callback is running. It determines which input is visible. Null while the engine itself reads input for its
    /// widgets.
    /// </summary>
    internal static Component? RunningComponent { get; set; }

    public static bool WentDown(Key key) => _keys.WentDown((int)key, RunningComponent);
    public static bool IsDown(Key key) => _keys.IsDown((int)key, RunningComponent);
    public static bool WentUp(Key key) => _keys.WentUp((int)key, RunningComponent);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public static bool PointerWentDown(int button = 0) => _buttons.WentDown(button, RunningComponent);
    public static bool PointerIsDown(int button = 0) => _buttons.IsDown(button, RunningComponent);
    public static bool PointerWentUp(int button = 0) => _buttons.WentUp(button, RunningComponent);

    /// <summary>Position of the pointer in logical pixels, from the lower left corner.</summary>
    public static Vector2 Pointer { get; private set; }

    /// <summary>
    /// The fingers on the screen, in the order in which they touched it. Without a touch screen, the pointer counts as a finger while its
    /// left button is down, unless it is captured.
    /// </summary>
    public static ReadOnlySpan<Touch> Touches => _touches.Touches;

    /// <summary>Whether the pointer is captured: it is hidden, only moves the mouse axes, and can't click widgets.</summary>
    public static bool IsPointerCaptured
    {
        get;
        set
        {
            if (field != value) (_pointerDelta, _incomingPointerDelta) = (default, default); // or old movement would turn the camera
            field = value;
        }
    }

    /// <summary>
    /// Returns an axis: "Horizontal" and "Vertical" from A, D, W, S and the arrow keys, "Mouse X" and "Mouse Y" from the pointer.
    /// </summary>
    public static float GetAxis(string name) => _areAxesReset ? 0 : name switch
    {
        "Horizontal" => GetKeyAxis(Key.A, Key.Left, Key.D, Key.Right),
        "Vertical" => GetKeyAxis(Key.S, Key.Down, Key.W, Key.Up),
        "Mouse X" when CanSeePointer => _pointerDelta.X * AxisValuePerPixel,
        "Mouse Y" when CanSeePointer => _pointerDelta.Y * AxisValuePerPixel,
        _ => 0,
    };

    private static float GetKeyAxis(Key negativeKey, Key negativeKey2, Key positiveKey, Key positiveKey2) =>
        (IsDown(positiveKey) || IsDown(positiveKey2) ? 1 : 0) - (IsDown(negativeKey) || IsDown(negativeKey2) ? 1 : 0);

    /// <summary>Sets all axes to 0 until there is new input.</summary>
    public static void ResetAxes() => _areAxesReset = true;

    /// <summary>
    /// Number of notches by which the mouse wheel was turned in this frame, positive if away from the player. 0 if a list under the pointer
    /// has scrolled instead.
    /// </summary>
    public static float WheelNotches => _wheelNotches != 0 && CanSeePointer ? _wheelNotches : 0;

    /// <summary>Whether the running component sees movements of the pointer and its wheel.</summary>
    private static bool CanSeePointer => InputVisibility.CanSee(RunningComponent, _buttons.FocusOwner, _buttons.FocusOwner);

    /// <summary>Text that was typed in this frame.</summary>
    internal static string TypedText { get; private set; } = "";

    /// <summary>Whether a key or a button has changed in this frame.</summary>
    internal static bool HasButtonChanges { get; private set; }

    internal static void Press(Key key) => _keys.QueueChange((int)key, isDown: true);
    internal static void Release(Key key) => _keys.QueueChange((int)key, isDown: false);

    internal static void PressPointer(int button)
    {
        _buttons.QueueChange(button, isDown: true);
        if (button == 0 && !IsPointerCaptured) _touches.BeginTouch(0, _incomingPointer);
    }

    internal static void ReleasePointer(int button)
    {
        _buttons.QueueChange(button, isDown: false);
        if (button == 0) _touches.EndTouch(0);
    }

    internal static void BeginTouch(int finger, Vector2 position) => _touches.BeginTouch(finger, position);
    internal static void EndTouch(int finger) => _touches.EndTouch(finger);

    internal static void Scroll(float notches) => _incomingWheelNotches += notches;
    internal static void Type(string text) => _incomingText += text;
    internal static void MoveCapturedPointer(Vector2 delta) => _incomingPointerDelta += delta;

    internal static void MovePointer(Vector2 position)
    {
        _incomingPointerDelta += position - _incomingPointer;
        _incomingPointer = position;
        _touches.Move(0, position);
    }

    internal static void BeginFrame()
    {
        var layer = Widgets.Current.Search.FindModalLayer();
        var focusedEntry = Widgets.Current.Keys.FindFocusedEntry();
        var hasKeyChanges = _keys.BeginFrame((Component?)focusedEntry ?? layer);
        var hasPointerChanges = _buttons.BeginFrame(layer);
        HasButtonChanges = hasKeyChanges || hasPointerChanges;
        if (HasButtonChanges || _incomingPointerDelta != default) _areAxesReset = false;
        (Pointer, _pointerDelta, _incomingPointerDelta) = (_incomingPointer, _incomingPointerDelta, default);
        (_wheelNotches, _incomingWheelNotches) = (_incomingWheelNotches, 0);
        (TypedText, _incomingText) = (_incomingText, "");
        _touches.BeginFrame();
    }

    /// <summary>Marks a key press as used by a widget, so that nothing else sees it.</summary>
    internal static void Consume(Key key) => _keys.Consume((int)key);
    internal static bool IsHeld(Key key) => _keys.IsHeld((int)key);
    internal static void ConsumeWheel() => _wheelNotches = 0;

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
        (_incomingWheelNotches, _wheelNotches, _incomingText, TypedText) = (0, 0, "", "");
        (_areAxesReset, IsPointerCaptured, HasButtonChanges) = (false, false, false);
        _touches = new();
        Clipboard.Reset();
    }
}
