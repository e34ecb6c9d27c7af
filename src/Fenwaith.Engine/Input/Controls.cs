namespace Fenwaith.Engine;

/// <summary>Keyboard and pointer input, as seen by the component that is running.</summary>
/// <remarks>
/// The same call can return different results in different components. A text entry with the focus gets all keys. While
/// a modal window is open, components below it get no keys, and keys that were already down are reported to them as
/// released. If a key is still held when the window closes, it counts as down again, but isn't reported as a new press.
/// To know which component is asking, the engine sets <see cref="RunningComponent"/> before each callback.
/// </remarks>
public static class Controls
{
    /// <summary>Value of the mouse axes per pixel, by which the camera turns 0.15 degrees by default.</summary>
    private const float AxisValuePerPixel = 0.01f;

    /// <summary>The input as the platform reports it. Components in some windows see less of it.</summary>
    internal static PlayerInput Input { get; private set; } = CreateInput();

    /// <summary>The component whose callback is running, or null for the engine itself.</summary>
    internal static Component? RunningComponent { get; set; }

    public static bool WentDown(Key key) => Input.Keys.WentDown((int)key, RunningComponent);
    public static bool IsDown(Key key) => Input.Keys.IsDown((int)key, RunningComponent);
    public static bool WentUp(Key key) => Input.Keys.WentUp((int)key, RunningComponent);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public static bool PointerWentDown(int button = 0) => Input.PointerButtons.WentDown(button, RunningComponent);
    public static bool PointerIsDown(int button = 0) => Input.PointerButtons.IsDown(button, RunningComponent);
    public static bool PointerWentUp(int button = 0) => Input.PointerButtons.WentUp(button, RunningComponent);

    /// <summary>Position of the pointer in logical pixels, from the lower left corner.</summary>
    public static Vector2 Pointer => Input.Pointer;

    /// <summary>The fingers on the screen, in order. A pressed mouse pointer counts as one.</summary>
    public static ReadOnlySpan<Touch> Touches => Input.TouchScreen.Touches;

    /// <summary>Whether the pointer is hidden, and only moves the mouse axes.</summary>
    public static bool IsPointerCaptured { get => Input.IsPointerCaptured; set => Input.IsPointerCaptured = value; }

    /// <summary>Returns the value of an input axis.</summary>
    /// <param name="name">"Horizontal" or "Vertical" for A, D, W, S and the arrow keys, or else "Mouse X" or "Mouse Y".</param>
    public static float GetAxis(string name) => Input.AreAxesReset ? 0 : name switch
    {
        "Horizontal" => GetKeyAxis(Key.A, Key.Left, Key.D, Key.Right),
        "Vertical" => GetKeyAxis(Key.S, Key.Down, Key.W, Key.Up),
        "Mouse X" when CanSeePointer => Input.PointerDelta.X * AxisValuePerPixel,
        "Mouse Y" when CanSeePointer => Input.PointerDelta.Y * AxisValuePerPixel,
        _ => 0,
    };

    private static float GetKeyAxis(Key negativeKey, Key otherNegativeKey, Key positiveKey, Key otherPositiveKey)
    {
        var isNegative = IsDown(negativeKey) || IsDown(otherNegativeKey);
        var isPositive = IsDown(positiveKey) || IsDown(otherPositiveKey);
        return (isPositive ? 1 : 0) - (isNegative ? 1 : 0);
    }

    /// <summary>Sets all axes to 0 until the player presses or releases something, or moves the pointer.</summary>
    public static void ResetAxes() => Input.ResetAxes();

    /// <summary>Notches by which the wheel was turned away from the player, unless a list has scrolled.</summary>
    public static float WheelNotches => CanSeePointer ? Input.WheelNotches : 0;

    /// <summary>Whether the running component sees the wheel and the mouse axes. Modal windows hide them.</summary>
    private static bool CanSeePointer
    {
        get
        {
            var focusOwner = Input.PointerButtons.FocusOwner;
            return InputVisibility.CanSee(RunningComponent, pressOwner: focusOwner, focusOwner);
        }
    }

    internal static void Reset()
    {
        Input = CreateInput();
        Clipboard.Reset();
    }

    private static PlayerInput CreateInput() => new(static position => Widgets.Current.Search.FindWidgetAt(position));
}
