using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

public sealed partial class RaylibPlatform
{
    private static readonly Dictionary<KeyboardKey, Key> _keys = Keys.ByLibrary;
    private readonly List<KeyboardKey> _down = [];

    /// <summary>Keys that the library still reports as down, because it has missed their release.</summary>
    private readonly List<KeyboardKey> _missed = [];

    /// <summary>
    /// Whether the desktop has just reported that no key is down. If the library still reports one after its next poll, it has missed the
    /// release.
    /// </summary>
    private bool _areUp;
    private double _asksAt;
    private const double SecondsBetweenQuestions = 0.25;

    private readonly bool[] _buttonsDown = new bool[3];
    private readonly InputQueue _input = new();
    private bool _isCaptured, _hasFocus = true, _isMinimised;
    private Vector2 _pointer = new(-1), _turned;
    private (int Width, int Height) _size;

    /// <summary>Whether a battle needs the pointer, but it is at another window or has just come back from there.</summary>
    private bool _isAway;

    /// <summary>Frames to ignore after capturing the pointer, in which it jumps to the centre.</summary>
    private int _jumps;

    /// <summary>When a battle can capture the pointer again after a change of the window.</summary>
    private double _isCalmFrom;
    private const double SecondsOfChange = 0.3;
    private static readonly bool _isWayland = Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") != null;

    public void Read(GameHost game)
    {
        Present();
        Raylib.PollInputEvents();
        ReadWindow(game);
        CapturePointer();
        ReadHands();
        _input.PassOn(game);
        TurnPointer(game);
    }

    /// <summary>
    /// Polls the window system within a frame too. The library only knows whether a button is down now, so a click between two polls would
    /// be lost.
    /// </summary>
    private void Listen()
    {
        Raylib.PollInputEvents();
        ReadHands();
    }

    /// <summary>Reads everything that the last poll has brought, because the library forgets it at the next one.</summary>
    private void ReadHands()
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

    /// <summary>Whether a key switches full screen: F11 or, as in other games, Alt+Enter. Both keys may already be up again.</summary>
    private bool FillsScreen(KeyboardKey key) => key == KeyboardKey.F11 || (key is KeyboardKey.Enter or KeyboardKey.KpEnter && HasAlt);

    /// <summary>
    /// Whether Alt is down. While typing, the right one doesn't count: on many keyboards it types letters, and is often still down when the
    /// player sends a line.
    /// </summary>
    private bool HasAlt =>
        _down.Contains(KeyboardKey.LeftAlt) || (_down.Contains(KeyboardKey.RightAlt) && Widgets.FindWriter() == null);

    private void ReadKeys()
    {
        for (var i = _missed.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(_missed[i])) Press(_missed[i]); // to the library it was down all the time
            else if (!Raylib.IsKeyDown(_missed[i])) _missed.RemoveAt(i);
        }
        // The library's queue also contains keys that went down and up again since the last poll.
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
        {
            if (FillsScreen(key))
            {
                ToggleFullScreen();
                LeaveViewAlone();
                continue; // this Enter must not press a button
            }
            Press(key);
        }
        for (var i = _down.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(_down[i])) continue;
            _input.Change(_keys[_down[i]], isDown: false);
            _down.RemoveAt(i);
        }
        FindMissedKeys();
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            _input.Type(char.ConvertFromUtf32(letter));
    }

    private void Press(KeyboardKey key)
    {
        _missed.Remove(key);
        _areUp = false;
        if (!_keys.TryGetValue(key, out var known)) return;
        if (_down.Contains(key)) _input.Change(known, isDown: false); // its release was missed
        else _down.Add(key);
        _input.Change(known, isDown: true);
    }

    /// <summary>
    /// Releases keys whose release the library has missed. Otherwise a player who holds W, presses Alt+Tab and stays in the game would
    /// drive on, and each Enter would count as Alt+Enter.
    /// </summary>
    private void FindMissedKeys()
    {
        if (_areUp)
        {
            foreach (var key in _down) _input.Change(_keys[key], isDown: false);
            _missed.AddRange(_down);
            _down.Clear();
            _areUp = false;
        }
        if (_down.Count == 0 || Raylib.GetTime() < _asksAt) return;
        _asksAt = Raylib.GetTime() + SecondsBetweenQuestions;
        _areUp = LinuxDesktop.SeesNoKeyDown();
    }

    /// <summary>
    /// Captures the pointer for a battle. That only works while the window has the focus and isn't changing. Until then, the pointer must
    /// not turn the camera.
    /// </summary>
    private void CapturePointer()
    {
        if (_isWayland && !Raylib.IsCursorOnScreen()) LeaveViewAlone(); // it only captures the pointer over the window
        var isCaptured = Controls.IsPointerCaptured && _hasFocus && !_isMinimised && Raylib.GetTime() > _isCalmFrom;
        if (isCaptured && !_isCaptured && IsPointerTaken())
        {
            isCaptured = false;
            LeaveViewAlone();
        }
        _isAway = Controls.IsPointerCaptured && !isCaptured;
        if (_isCaptured == isCaptured) return;
        _isCaptured = isCaptured;
        _jumps = 2;
        if (_isCaptured) Raylib.DisableCursor();
        else Raylib.EnableCursor();
    }

    /// <summary>
    /// Whether the desktop is using the pointer. The library doesn't notice when it can't capture it: the window would jump away, and the
    /// pointer would leave it for the rest of the battle. While a mouse button is down in the window, the pointer belongs to the game, even
    /// if that is a push-to-talk button.
    /// </summary>
    private static bool IsPointerTaken() =>
        !Enum.GetValues<MouseButton>().Any(static button => Raylib.IsMouseButtonDown(button)) && LinuxDesktop.HoldsPointer();

    private void TurnPointer(GameHost game)
    {
        if (_jumps > 0) _jumps--;
        else if (_turned != default) game.TurnPointer(new(_turned.X, -_turned.Y)); // independent of the window's size
        _turned = default;
    }

    private void ReadPointer()
    {
        if (_isCaptured) _turned += Raylib.GetMouseDelta();
        else if (!Controls.IsPointerCaptured && Viewport.Width > 0 && Raylib.GetMousePosition() is var at && at != _pointer)
        {
            _pointer = at;
            _input.MovePointer(Viewport.ToLogical(at));
        }
        for (var button = 0; button < _buttonsDown.Length; button++)
        {
            var isDown = Raylib.IsMouseButtonDown((MouseButton)button);
            if (isDown == _buttonsDown[button]) continue;
            _buttonsDown[button] = isDown;
            if (!isDown || !_isAway) _input.ChangePointer(button, isDown); // the click that returns to a battle must not fire
        }
        if (!_isAway) _input.Scroll(Raylib.GetMouseWheelMove());
    }

    /// <summary>
    /// Leaves the pointer alone for a moment after a change of the window. It leaves the window then and comes back. A captured one would
    /// seem to jump from where all its movements have led to where it really is, and throw the camera up or down.
    /// </summary>
    private void LeaveViewAlone() => _isCalmFrom = Raylib.GetTime() + SecondsOfChange;

    private void ReadWindow(GameHost game)
    {
        bool hasFocus = Raylib.IsWindowFocused(), isMinimised = Raylib.IsWindowMinimized();
        var size = (Width: Raylib.GetRenderWidth(), Height: Raylib.GetRenderHeight());
        if (size != _size && !isMinimised) // a minimised window may have none
        {
            (_size, _pointer) = (size, new(-1)); // the same window pixel is another logical one now
            game.Resize(size.Width, size.Height);
            Viewport = Viewport.In(size.Width, size.Height);
            LeaveViewAlone();
        }
        if (hasFocus != _hasFocus)
        {
            game.Focus(hasFocus);
            BeginPace(isInFront: hasFocus);
            ShiftQuestion.Wait(isInFront: hasFocus);
            LeaveViewAlone();
        }
        if (isMinimised != _isMinimised)
        {
            game.Pause(isMinimised);
            LeaveViewAlone();
        }
        (_hasFocus, _isMinimised) = (hasFocus, isMinimised);
    }
}
