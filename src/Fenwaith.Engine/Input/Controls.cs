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
    private static Vector2 _incomingPointerDelta, _pointerDelta;
    private static bool _areAxesReset;

    // The text entry or layer that gets all keys, and the layer that gets the pointer. Null if all components do.
    private static Component? _keyOwner, _pointerOwner;

    /// <summary>
    /// The component whose callback is running. It determines which input is visible. Null while the engine itself reads input for its
    /// widgets.
    /// </summary>
    internal static Component? RunningComponent { get; set; }

    public static bool WentDown(Key key) => WentDown(_keys, (int)key, _keyOwner);
    public static bool IsDown(Key key) => IsDown(_keys, (int)key, _keyOwner);
    public static bool WentUp(Key key) => WentUp(_keys, (int)key, _keyOwner);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public static bool PointerWentDown(int button = 0) => WentDown(_buttons, button, _pointerOwner);
    public static bool PointerIsDown(int button = 0) => IsDown(_buttons, button, _pointerOwner);
    public static bool PointerWentUp(int button = 0) => WentUp(_buttons, button, _pointerOwner);

    private static bool WentDown(ButtonStates buttons, int button, Component? currentOwner) =>
        buttons.GetChanges(button, Clock.IsInPhysicsStep).WentDown && CanSeeInput(buttons.GetOwner(button), currentOwner);

    private static bool WentUp(ButtonStates buttons, int button, Component? currentOwner) =>
        buttons.GetChanges(button, Clock.IsInPhysicsStep).WentUp && CanSeeInput(buttons.GetOwner(button), currentOwner);

    private static bool IsDown(ButtonStates buttons, int button, Component? currentOwner)
    {
        var pressOwner = buttons.GetOwner(button);
        // Keys that were pressed in a text entry must not control the vehicle once the entry has lost the focus.
        var isForGame = currentOwner == null && RunningComponent != null && pressOwner is not TextEntry;
        return isForGame
            ? buttons.IsStillHeld(button) && CanSeeInput(currentOwner, currentOwner)
            : buttons.IsDown(button) && CanSeeInput(pressOwner, currentOwner);
    }

    /// <summary>Whether the running component can see an input.</summary>
    /// <param name="pressOwner">The layer or text entry that had the input focus when the key was pressed.</param>
    /// <param name="currentOwner">The layer or text entry that has the input focus now. If the focus has moved since the press, only
    /// components that saw the press also see the release.</param>
    private static bool CanSeeInput(Component? pressOwner, Component? currentOwner)
    {
        if (RunningComponent is not { } component) return pressOwner == currentOwner;
        if (pressOwner == currentOwner) return CanSeeInputOf(component, currentOwner) && !Fade.IsNodeFadingOut(component.Node);
        return CanSeeInputOf(component, pressOwner) && (!CanSeeInputOf(component, currentOwner) || Fade.IsNodeFadingOut(component.Node));
    }

    private static bool CanSeeInputOf(Component component, Component? owner) => owner switch
    {
        null => true,
        ScreenLayer layer =>
            component.Node.GetAbove<ScreenLayer>() is { } ownLayer && (ownLayer == layer || Widgets.Current.Search.IsLayerAbove(ownLayer, layer)),
        _ => false, // only the text entry itself sees its input
    };

    /// <summary>Position of the pointer in logical pixels, from the lower left corner.</summary>
    public static Vector2 Pointer { get; private set; }

    /// <summary>
    /// The fingers on the screen, in the order in which they touched it. Without a touch screen, the pointer counts as a finger while its
    /// left button is down, unless it is captured.
    /// </summary>
    public static ReadOnlySpan<Touch> Touches => TouchInput.Touches;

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
        "Mouse X" when CanSeeInput(_pointerOwner, _pointerOwner) => _pointerDelta.X * AxisValuePerPixel,
        "Mouse Y" when CanSeeInput(_pointerOwner, _pointerOwner) => _pointerDelta.Y * AxisValuePerPixel,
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
    public static float WheelNotches => _wheelNotches != 0 && CanSeeInput(_pointerOwner, _pointerOwner) ? _wheelNotches : 0;

    /// <summary>Text that was typed in this frame.</summary>
    internal static string TypedText { get; private set; } = "";

    /// <summary>Whether a key or a button has changed in this frame.</summary>
    internal static bool HasButtonChanges { get; private set; }

    private static float _incomingWheelNotches, _wheelNotches;
    private static string _incomingText = "";

    internal static void Press(Key key) => _keys.QueueChange((int)key, isDown: true);
    internal static void Release(Key key) => _keys.QueueChange((int)key, isDown: false);

    internal static void PressPointer(int button)
    {
        _buttons.QueueChange(button, isDown: true);
        if (button == 0 && !IsPointerCaptured) TouchInput.BeginTouch(0, _incomingPointer);
    }

    internal static void ReleasePointer(int button)
    {
        _buttons.QueueChange(button, isDown: false);
        if (button == 0) TouchInput.EndTouch(0);
    }

    internal static void Scroll(float notches) => _incomingWheelNotches += notches;
    internal static void Type(string text) => _incomingText += text;
    internal static void MoveCapturedPointer(Vector2 delta) => _incomingPointerDelta += delta;

    internal static void MovePointer(Vector2 position)
    {
        _incomingPointerDelta += position - _incomingPointer;
        _incomingPointer = position;
        TouchInput.Move(0, position);
    }

    private static Vector2 _incomingPointer;

    internal static void BeginFrame()
    {
        var layer = Widgets.Current.Search.FindModalLayer();
        var keyOwner = (Component?)Widgets.Current.Keys.FindFocusedEntry() ?? layer;
        var isPaused = Clock.Scale <= 0;
        var hasKeyChanges = _keys.BeginFrame(keyOwner, hasFocusMoved: keyOwner != _keyOwner, isPaused);
        var hasPointerChanges = _buttons.BeginFrame(layer, hasFocusMoved: layer != _pointerOwner, isPaused);
        HasButtonChanges = hasKeyChanges || hasPointerChanges;
        (_keyOwner, _pointerOwner) = (keyOwner, layer);
        if (HasButtonChanges || _incomingPointerDelta != default) _areAxesReset = false;
        (Pointer, _pointerDelta, _incomingPointerDelta) = (_incomingPointer, _incomingPointerDelta, default);
        (_wheelNotches, _incomingWheelNotches) = (_incomingWheelNotches, 0);
        (TypedText, _incomingText) = (_incomingText, "");
        TouchInput.BeginFrame();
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
        (_keyOwner, _pointerOwner) = (null, null);
        TouchInput.Reset();
        Clipboard.Reset();
    }
}
