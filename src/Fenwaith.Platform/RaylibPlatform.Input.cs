using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

public sealed partial class RaylibPlatform
{
    private static readonly Dictionary<KeyboardKey, Key> _keys = Keys.ByLibrary;
    private readonly List<KeyboardKey> _down = [];
    private readonly bool[] _buttonsDown = new bool[3];
    private bool _isCaptured, _hadFocus = true, _wasMinimised;
    private Vector2 _pointer = new(-1);
    private (int Width, int Height) _size;

    /// <summary>Frames in which a pointer that has just been captured jumps to the middle.</summary>
    private int _jumps;

    /// <summary>When the pointer turns the view again after a change of the window.</summary>
    private double _isCalmFrom;
    private const double SecondsOfChange = 0.3;

    public void Read(GameHost game)
    {
        Present();
        if (Raylib.WindowShouldClose()) App.Quit();
        ReadWindow(game);
        ReadKeys(game);
        ReadPointer(game);
    }

    public string? Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value ?? "");
    }

    private void ReadKeys(GameHost game)
    {
        // The queue also knows keys that went down and up again since the last frame.
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
        {
            if (key == KeyboardKey.F11)
            {
                Raylib.ToggleBorderlessWindowed();
                LeaveViewAlone();
            }
            if (!_keys.TryGetValue(key, out var known) || _down.Contains(key)) continue;
            _down.Add(key);
            game.Press(known);
        }
        for (var i = _down.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(_down[i])) continue;
            game.Release(_keys[_down[i]]);
            _down.RemoveAt(i);
        }
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed()) game.Type(char.ConvertFromUtf32(letter));
    }

    private void ReadPointer(GameHost game)
    {
        if (_isCaptured != Controls.IsPointerCaptured)
        {
            _isCaptured = Controls.IsPointerCaptured;
            _jumps = 2;
            if (_isCaptured) Raylib.DisableCursor();
            else Raylib.EnableCursor();
        }
        if (_isCaptured)
        {
            var turned = Raylib.GetMouseDelta();
            if (_jumps > 0) _jumps--;
            else if (turned != default && Raylib.GetTime() > _isCalmFrom) game.TurnPointer(new Vector2(turned.X, -turned.Y) / Viewport.Zoom);
        }
        else if (Viewport.Width > 0 && Raylib.GetMousePosition() is var at && at != _pointer)
        {
            _pointer = at;
            game.MovePointer(Viewport.ToLogical(at));
        }
        for (var button = 0; button < 3; button++)
        {
            // The state, not its edges: those are gone when the window system was asked twice within a frame.
            var isDown = Raylib.IsMouseButtonDown((MouseButton)button);
            if (isDown == _buttonsDown[button]) continue;
            _buttonsDown[button] = isDown;
            if (isDown) game.PressPointer(button);
            else game.ReleasePointer(button);
        }
        if (Raylib.GetMouseWheelMove() is var turns && turns != 0) game.Scroll(turns);
    }

    /// <summary>
    /// While a window changes, the pointer leaves it and comes back. A captured one then seems to jump from where all turns have led it
    /// to where it really is, and would throw the view up or down.
    /// </summary>
    private void LeaveViewAlone() => _isCalmFrom = Raylib.GetTime() + SecondsOfChange;

    private void ReadWindow(GameHost game)
    {
        var size = (Width: Raylib.GetRenderWidth(), Height: Raylib.GetRenderHeight());
        if (size != _size)
        {
            (_size, _pointer) = (size, new(-1)); // the same place in the window is another one on the screen
            game.Resize(size.Width, size.Height);
            Viewport = Viewport.In(size.Width, size.Height);
            LeaveViewAlone();
        }
        bool hasFocus = Raylib.IsWindowFocused(), isMinimised = Raylib.IsWindowMinimized();
        if (hasFocus != _hadFocus)
        {
            game.Focus(hasFocus);
            LeaveViewAlone();
        }
        if (isMinimised != _wasMinimised) game.Pause(isMinimised);
        (_hadFocus, _wasMinimised) = (hasFocus, isMinimised);
    }
}
