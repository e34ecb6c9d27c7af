using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Reads the pointer from raylib, and captures it for battles.</summary>
internal sealed class PointerReader(InputQueue input)
{
    private const int ButtonCount = 3;
    private const double CaptureDelaySeconds = 0.3;

    private static readonly bool _isWayland = Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") != null;

    private readonly bool[] _buttonsDown = new bool[ButtonCount];
    private bool _isCaptured;
    private Vector2 _position = new(-1), _capturedMovement;

    /// <summary>
    /// Whether a battle needs the pointer but can't capture it yet, because the player is using another window or has just returned.
    /// </summary>
    private bool _isAway;

    /// <summary>Number of frames in which to ignore movement after capturing the pointer, because it jumps to the centre.</summary>
    private int _ignoredMovementFrames;

    /// <summary>Time from which the pointer can be captured again after the window has changed.</summary>
    private double _captureAllowedAt;

    /// <summary>
    /// Captures the pointer for a battle. That's only possible while the window has the focus and isn't changing. Until then, the pointer
    /// must not turn the camera.
    /// </summary>
    /// <param name="isWindowInFront">Whether the player is using the game's window.</param>
    public void UpdateCapture(bool isWindowInFront)
    {
        if (_isWayland && !Raylib.IsCursorOnScreen()) DelayCapture(); // Wayland only captures the pointer while it's over the window
        var isCaptured = Controls.IsPointerCaptured && isWindowInFront && Raylib.GetTime() > _captureAllowedAt;
        if (isCaptured && !_isCaptured && IsUsedByDesktop())
        {
            isCaptured = false;
            DelayCapture();
        }
        _isAway = Controls.IsPointerCaptured && !isCaptured;
        if (_isCaptured == isCaptured) return;
        _isCaptured = isCaptured;
        _ignoredMovementFrames = 2;
        if (_isCaptured) Raylib.DisableCursor();
        else Raylib.EnableCursor();
    }

    /// <summary>
    /// Delays capturing the pointer for a moment after the window has changed. The pointer briefly leaves the window then, which would
    /// throw the camera up or down if it were captured.
    /// </summary>
    public void DelayCapture() => _captureAllowedAt = Raylib.GetTime() + CaptureDelaySeconds;

    /// <summary>
    /// Whether the desktop is using the pointer, for example to drag the window. The game can't capture it then, and raylib doesn't notice.
    /// While a mouse button is down in the window, the pointer belongs to the game.
    /// </summary>
    private static bool IsUsedByDesktop() =>
        !Enum.GetValues<MouseButton>().Any(static button => Raylib.IsMouseButtonDown(button)) && LinuxDesktop.IsUsingPointer();

    /// <summary>Reports the pointer's position again, because its logical position has changed with the window.</summary>
    public void ForgetPosition() => _position = new(-1);

    /// <summary>Reads everything that the last poll has returned.</summary>
    public void Read(Viewport viewport)
    {
        if (_isCaptured) _capturedMovement += Raylib.GetMouseDelta();
        else if (!Controls.IsPointerCaptured && viewport.Width > 0 && Raylib.GetMousePosition() is var position && position != _position)
        {
            _position = position;
            input.MovePointer(viewport.ToLogical(position));
        }
        for (var button = 0; button < _buttonsDown.Length; button++)
        {
            var isDown = Raylib.IsMouseButtonDown((MouseButton)button);
            if (isDown == _buttonsDown[button]) continue;
            _buttonsDown[button] = isDown;
            // The click with which the player returns to a battle must not fire.
            if (!isDown || !_isAway) input.QueueButtonChange(button, isDown);
        }
        if (!_isAway) input.Scroll(Raylib.GetMouseWheelMove());
    }

    /// <summary>Sends the movement of the captured pointer to the game. It doesn't depend on the window's size.</summary>
    public void SendCapturedMovement(GameHost game)
    {
        if (_ignoredMovementFrames > 0) _ignoredMovementFrames--;
        else if (_capturedMovement != default) game.MoveCapturedPointer(new(_capturedMovement.X, -_capturedMovement.Y));
        _capturedMovement = default;
    }
}
