using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

public sealed partial class RaylibPlatform
{
    private static readonly Dictionary<KeyboardKey, Key> _engineKeys = Keys.FromRaylib;
    private readonly List<KeyboardKey> _keysDown = [];

    /// <summary>Keys that raylib still reports as down, because it has missed their release.</summary>
    private readonly List<KeyboardKey> _missedReleases = [];

    /// <summary>
    /// Whether the desktop has just reported that no key is down. If raylib still reports a key as down after its next poll, it has missed
    /// the key's release.
    /// </summary>
    private bool _areAllKeysUp;
    private double _nextKeyCheckTime;
    private const double KeyCheckSeconds = 0.25;

    private readonly bool[] _buttonsDown = new bool[3];
    private readonly InputQueue _input = new();
    private bool _isPointerCaptured, _hasFocus = true, _isMinimised;
    private Vector2 _pointerPosition = new(-1), _mouseDelta;
    private (int Width, int Height) _windowSize;

    /// <summary>
    /// Whether a battle needs the pointer but can't capture it yet, because the player is using another window or has just returned.
    /// </summary>
    private bool _isPointerAway;

    /// <summary>Number of frames in which to ignore movement after capturing the pointer, because it jumps to the centre.</summary>
    private int _ignoredMovementFrames;

    /// <summary>Time from which the pointer can be captured again after the window has changed.</summary>
    private double _captureAllowedAt;
    private const double CaptureDelaySeconds = 0.3;
    private static readonly bool _isWayland = Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") != null;

    public void ReadInput(GameHost game)
    {
        Present();
        Raylib.PollInputEvents();
        ReadWindowState(game);
        CapturePointer();
        ReadKeysAndPointer();
        _input.SendToGame(game);
        MoveCapturedPointer(game);
    }

    /// <summary>
    /// Polls input once more within a frame. raylib only knows whether a button is down at the moment, so a click between two polls would
    /// be lost.
    /// </summary>
    private void PollInput()
    {
        Raylib.PollInputEvents();
        ReadKeysAndPointer();
    }

    /// <summary>Reads everything that the last poll has returned, because raylib discards it at the next one.</summary>
    private void ReadKeysAndPointer()
    {
        if (Raylib.WindowShouldClose()) App.Quit();
        ReadKeys();
        ReadPointer();
    }

    public string? Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value ?? "");
    }

    /// <summary>Whether a key toggles full screen: F11, or Enter together with Alt.</summary>
    private bool IsFullScreenKey(KeyboardKey key) =>
        key == KeyboardKey.F11 || (key is KeyboardKey.Enter or KeyboardKey.KpEnter && IsAltDown);

    /// <summary>
    /// Whether Alt is down. While the player is typing, the right Alt key doesn't count: it types letters on many keyboards, and is often
    /// still down when a message is sent.
    /// </summary>
    private bool IsAltDown =>
        _keysDown.Contains(KeyboardKey.LeftAlt) || (_keysDown.Contains(KeyboardKey.RightAlt) && WidgetKeys.FindFocusedEntry() == null);

    private void ReadKeys()
    {
        // A key whose release was missed is reported as repeated when it's pressed again.
        for (var i = _missedReleases.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(_missedReleases[i])) PressKey(_missedReleases[i]);
            else if (!Raylib.IsKeyDown(_missedReleases[i])) _missedReleases.RemoveAt(i);
        }
        // raylib's queue also contains keys that went down and up again since the last poll.
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
        {
            if (IsFullScreenKey(key))
            {
                ToggleFullScreen();
                DelayCapture();
                continue; // the Enter of Alt+Enter must not press a button as well
            }
            PressKey(key);
        }
        for (var i = _keysDown.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(_keysDown[i])) continue;
            _input.QueueKeyChange(_engineKeys[_keysDown[i]], isDown: false);
            _keysDown.RemoveAt(i);
        }
        ReleaseMissedKeys();
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
            _input.Type(char.ConvertFromUtf32(character));
    }

    private void PressKey(KeyboardKey key)
    {
        _missedReleases.Remove(key);
        _areAllKeysUp = false;
        if (!_engineKeys.TryGetValue(key, out var engineKey)) return;
        if (_keysDown.Contains(key)) _input.QueueKeyChange(engineKey, isDown: false); // raylib has missed the key's last release
        else _keysDown.Add(key);
        _input.QueueKeyChange(engineKey, isDown: true);
    }

    /// <summary>
    /// Releases keys whose release raylib has missed. Otherwise, if a player held W, pressed Alt+Tab and then stayed in the game, the
    /// vehicle would keep driving, and each Enter would count as Alt+Enter.
    /// </summary>
    private void ReleaseMissedKeys()
    {
        if (_areAllKeysUp)
        {
            foreach (var key in _keysDown) _input.QueueKeyChange(_engineKeys[key], isDown: false);
            _missedReleases.AddRange(_keysDown);
            _keysDown.Clear();
            _areAllKeysUp = false;
        }
        if (_keysDown.Count == 0 || Raylib.GetTime() < _nextKeyCheckTime) return;
        _nextKeyCheckTime = Raylib.GetTime() + KeyCheckSeconds;
        _areAllKeysUp = LinuxDesktop.AreAllKeysUp();
    }

    /// <summary>
    /// Captures the pointer for a battle. That's only possible while the window has the focus and isn't changing. Until then, the pointer
    /// must not turn the camera.
    /// </summary>
    private void CapturePointer()
    {
        if (_isWayland && !Raylib.IsCursorOnScreen()) DelayCapture(); // Wayland only captures the pointer while it's over the window
        var isCaptured = Controls.IsPointerCaptured && _hasFocus && !_isMinimised && Raylib.GetTime() > _captureAllowedAt;
        if (isCaptured && !_isPointerCaptured && IsPointerTaken())
        {
            isCaptured = false;
            DelayCapture();
        }
        _isPointerAway = Controls.IsPointerCaptured && !isCaptured;
        if (_isPointerCaptured == isCaptured) return;
        _isPointerCaptured = isCaptured;
        _ignoredMovementFrames = 2;
        if (_isPointerCaptured) Raylib.DisableCursor();
        else Raylib.EnableCursor();
    }

    /// <summary>
    /// Whether the desktop is using the pointer, for example to drag the window. The game can't capture it then, and raylib doesn't notice.
    /// While a mouse button is down in the window, the pointer belongs to the game.
    /// </summary>
    private static bool IsPointerTaken() =>
        !Enum.GetValues<MouseButton>().Any(static button => Raylib.IsMouseButtonDown(button)) && LinuxDesktop.IsUsingPointer();

    private void MoveCapturedPointer(GameHost game)
    {
        // A captured pointer's movement doesn't depend on the window's size.
        if (_ignoredMovementFrames > 0) _ignoredMovementFrames--;
        else if (_mouseDelta != default) game.MoveCapturedPointer(new(_mouseDelta.X, -_mouseDelta.Y));
        _mouseDelta = default;
    }

    private void ReadPointer()
    {
        if (_isPointerCaptured) _mouseDelta += Raylib.GetMouseDelta();
        else if (!Controls.IsPointerCaptured && Viewport.Width > 0
            && Raylib.GetMousePosition() is var position && position != _pointerPosition)
        {
            _pointerPosition = position;
            _input.MovePointer(Viewport.ToLogical(position));
        }
        for (var button = 0; button < _buttonsDown.Length; button++)
        {
            var isDown = Raylib.IsMouseButtonDown((MouseButton)button);
            if (isDown == _buttonsDown[button]) continue;
            _buttonsDown[button] = isDown;
            // The click with which the player returns to a battle must not fire.
            if (!isDown || !_isPointerAway) _input.QueueButtonChange(button, isDown);
        }
        if (!_isPointerAway) _input.Scroll(Raylib.GetMouseWheelMove());
    }

    /// <summary>
    /// Delays capturing the pointer for a moment after the window has changed. The pointer briefly leaves the window then, which would
    /// throw the camera up or down if it were captured.
    /// </summary>
    private void DelayCapture() => _captureAllowedAt = Raylib.GetTime() + CaptureDelaySeconds;

    private void ReadWindowState(GameHost game)
    {
        bool hasFocus = Raylib.IsWindowFocused(), isMinimised = Raylib.IsWindowMinimized();
        var size = (Width: Raylib.GetRenderWidth(), Height: Raylib.GetRenderHeight());
        if (size != _windowSize && !isMinimised) // ignore the size of a minimised window, which may be 0
        {
            (_windowSize, _pointerPosition) = (size, new(-1)); // report the pointer again, because its logical position has changed
            game.Resize(size.Width, size.Height);
            Viewport = Viewport.FitInto(size.Width, size.Height);
            DelayCapture();
        }
        if (hasFocus != _hasFocus)
        {
            game.SetFocus(hasFocus);
            ResetFramePacer(isInFront: hasFocus);
            StickyKeysPrompt.Update(isInFront: hasFocus);
            DelayCapture();
        }
        if (isMinimised != _isMinimised)
        {
            game.SetPaused(isMinimised);
            DelayCapture();
        }
        (_hasFocus, _isMinimised) = (hasFocus, isMinimised);
    }
}
