using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

public sealed partial class RaylibPlatform
{
    private static readonly Dictionary<KeyboardKey, Key> _keys = Keys.ByLibrary;
    private readonly List<KeyboardKey> _down = [];

    /// <summary>Down for the library alone, which has missed that they came up.</summary>
    private readonly List<KeyboardKey> _missed = [];

    /// <summary>The desktop has just seen no key down. What the library still takes for down after its next question, it has missed.</summary>
    private bool _areUp;
    private double _asksAt;
    private const double SecondsBetweenQuestions = 0.25;

    private readonly bool[] _buttonsDown = new bool[3];
    private readonly InputQueue _input = new();
    private bool _isCaptured, _hasFocus = true, _isMinimised;
    private Vector2 _pointer = new(-1), _turned;
    private (int Width, int Height) _size;

    /// <summary>A battle would have the pointer, but it is at another window or just comes from there.</summary>
    private bool _isAway;

    /// <summary>Frames in which a pointer that has just been captured jumps to the middle.</summary>
    private int _jumps;

    /// <summary>When a battle has the pointer again after a change of the window.</summary>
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
    /// Asks the window system within a frame too. Of a button the library only knows how it is now, so a click between two questions would
    /// be lost.
    /// </summary>
    private void Listen()
    {
        Raylib.PollInputEvents();
        ReadHands();
    }

    /// <summary>Keeps all that the last question has brought: with the next one the library forgets it.</summary>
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

    /// <summary>Alt+Enter does so in other games too. Both may have come up again since the last question.</summary>
    private bool FillsScreen(KeyboardKey key) => key == KeyboardKey.F11 || (key is KeyboardKey.Enter or KeyboardKey.KpEnter && HasAlt);

    /// <summary>On many keyboards the right one writes letters, and is often still down when the line is sent.</summary>
    private bool HasAlt =>
        _down.Contains(KeyboardKey.LeftAlt) || (_down.Contains(KeyboardKey.RightAlt) && Widgets.FindWriter() == null);

    private void ReadKeys()
    {
        for (var i = _missed.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat(_missed[i])) Press(_missed[i]); // for the library it has been down all the time
            else if (!Raylib.IsKeyDown(_missed[i])) _missed.RemoveAt(i);
        }
        // The library's queue also knows keys that went down and up again since the last question.
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
        {
            if (FillsScreen(key))
            {
                ToggleFullScreen();
                LeaveViewAlone();
                continue; // that Enter presses no button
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
        if (_down.Contains(key)) _input.Change(known, isDown: false); // it must have come up in between
        else _down.Add(key);
        _input.Change(known, isDown: true);
    }

    /// <summary>Or whoever holds W, presses Alt+Tab and stays here would drive on, and each Enter be an Alt+Enter.</summary>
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
    /// Only a window that has the focus and stands still can hold the pointer. What it does until then must not turn the view.
    /// </summary>
    private void CapturePointer()
    {
        if (_isWayland && !Raylib.IsCursorOnScreen()) LeaveViewAlone(); // it holds a pointer only over the window, and not in its overview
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
    /// The library doesn't notice when it can't capture the pointer: the window would leap away, and the pointer run out of it for as long as
    /// the battle lasts. While a button is down in the window, the pointer is the game's: also one with which he talks to his friends.
    /// </summary>
    private static bool IsPointerTaken() =>
        !Enum.GetValues<MouseButton>().Any(static button => Raylib.IsMouseButtonDown(button)) && LinuxDesktop.HoldsPointer();

    private void TurnPointer(GameHost game)
    {
        if (_jumps > 0) _jumps--;
        else if (_turned != default) game.TurnPointer(new(_turned.X, -_turned.Y)); // the hand's way is the same in any window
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
            if (!isDown || !_isAway) _input.ChangePointer(button, isDown); // the click that brings a battle back fires nothing
        }
        if (!_isAway) _input.Scroll(Raylib.GetMouseWheelMove());
    }

    /// <summary>
    /// While a window changes, the pointer leaves it and comes back. A captured one would then seem to jump from where all turns have led it
    /// to where it really is, and throw the view up or down.
    /// </summary>
    private void LeaveViewAlone() => _isCalmFrom = Raylib.GetTime() + SecondsOfChange;

    private void ReadWindow(GameHost game)
    {
        bool hasFocus = Raylib.IsWindowFocused(), isMinimised = Raylib.IsWindowMinimized();
        var size = (Width: Raylib.GetRenderWidth(), Height: Raylib.GetRenderHeight());
        if (size != _size && !isMinimised) // then it may have none
        {
            (_size, _pointer) = (size, new(-1)); // the same place in the window is another one on the screen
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
