namespace Fenwaith.Engine;

/// <summary>The state of keyboard, pointer and touch screen. It only changes when a frame begins.</summary>
/// <remarks>The platform reports changes at any time. They are kept in the "incoming" fields until then.</remarks>
/// <param name="findWidgetAt">Returns the widget on which a touch begins.</param>
internal sealed class PlayerInput(Func<Vector2, Widget?> findWidgetAt)
{
    private const int PointerButtonCount = 5, LeftButton = 0;

    private Vector2 _incomingPointer, _incomingPointerDelta;
    private float _incomingWheelNotches;
    private string _incomingText = "";

    public ButtonStates Keys { get; } = new(Enum.GetValues<Key>().Length);
    public ButtonStates PointerButtons { get; } = new(PointerButtonCount);
    public TouchInput TouchScreen { get; } = new(findWidgetAt);
    public Vector2 Pointer { get; private set; }

    /// <summary>Movement of the pointer since the last frame in logical pixels, even if captured.</summary>
    public Vector2 PointerDelta { get; private set; }
    public float WheelNotches { get; private set; }
    public string TypedText { get; private set; } = "";

    public bool HasButtonChanges { get; private set; }

    /// <summary>Whether <see cref="Controls.GetAxis"/> returns 0 until there is new input.</summary>
    public bool AreAxesReset { get; private set; }

    public bool IsPointerCaptured
    {
        get;
        set
        {
            if (field != value) PointerDelta = _incomingPointerDelta = default; // or old movement would turn the camera
            field = value;
        }
    }

    public void Press(Key key) => Keys.QueueChange((int)key, isDown: true);
    public void Release(Key key) => Keys.QueueChange((int)key, isDown: false);
    public void Type(string text) => _incomingText += text;
    public void Scroll(float notches) => _incomingWheelNotches += notches;

    public void PressPointer(int button)
    {
        PointerButtons.QueueChange(button, isDown: true);
        if (button == LeftButton && !IsPointerCaptured)
            TouchScreen.BeginTouch(TouchInput.PointerFinger, _incomingPointer);
    }

    public void ReleasePointer(int button)
    {
        PointerButtons.QueueChange(button, isDown: false);
        if (button == LeftButton) TouchScreen.EndTouch(TouchInput.PointerFinger);
    }

    public void MovePointer(Vector2 position)
    {
        _incomingPointerDelta += position - _incomingPointer;
        _incomingPointer = position;
        TouchScreen.MoveTouch(TouchInput.PointerFinger, position);
    }

    /// <summary>Reports a movement of the captured pointer, whose position stays the same.</summary>
    public void MoveCapturedPointer(Vector2 delta) => _incomingPointerDelta += delta;
    public void ResetAxes() => AreAxesReset = true;

    /// <summary>Makes everything visible that has arrived since the last frame.</summary>
    /// <param name="modalLayer">The topmost modal window, which gets all input, or null.</param>
    /// <param name="focusedEntry">The text entry that gets all keys, or null.</param>
    public void BeginFrame(ScreenLayer? modalLayer, TextEntry? focusedEntry)
    {
        var keyFocusOwner = focusedEntry ?? (Component?)modalLayer;
        var hasKeyChanges = Keys.BeginFrame(keyFocusOwner);
        var hasPointerChanges = PointerButtons.BeginFrame(focusOwner: modalLayer);
        HasButtonChanges = hasKeyChanges || hasPointerChanges;
        if (HasButtonChanges || _incomingPointerDelta != default) AreAxesReset = false;

        Pointer = _incomingPointer;
        (PointerDelta, _incomingPointerDelta) = (_incomingPointerDelta, default);
        (WheelNotches, _incomingWheelNotches) = (_incomingWheelNotches, 0);
        (TypedText, _incomingText) = (_incomingText, "");
        TouchScreen.BeginFrame();
    }

    public void EndStep()
    {
        Keys.EndStep();
        PointerButtons.EndStep();
    }

    /// <summary>Whether a key is physically down, even if a widget has used the press.</summary>
    public bool IsHeld(Key key) => Keys.IsHeld((int)key);
    public void Consume(Key key) => Keys.Consume((int)key);
    public void ConsumeWheel() => WheelNotches = 0;
}
