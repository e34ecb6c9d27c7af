namespace Fenwaith.Platform;

/// <summary>Captures the pointer while a battle needs it, so that it can turn the camera without leaving the window.</summary>
internal sealed class PointerCapture
{
    private const double PostponeSeconds = 0.3;

    /// <summary>Number of frames in which to ignore movement after capturing the pointer, because it jumps to the centre.</summary>
    private const int IgnoredFrames = 2;

    private static readonly bool _isWayland = Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") != null;
    private static readonly MouseButton[] _buttons = Enum.GetValues<MouseButton>();

    private int _framesToIgnore;
    private Vector2 _movement;

    /// <summary>Time from which the pointer can be captured again after the window has changed.</summary>
    private double _allowedAt;

    /// <summary>Whether the pointer is captured. <see cref="Controls.IsPointerCaptured"/> only says that a battle needs it.</summary>
    public bool IsCaptured { get; private set; }

    /// <summary>Whether a battle needs the pointer but can't capture it, because the player is or was in another window.</summary>
    public bool IsPending { get; private set; }

    /// <summary>Captures the pointer for a battle as soon as the window has the focus and isn't changing any more.</summary>
    /// <param name="isWindowInFront">Whether the player is using the game's window.</param>
    public void Update(bool isWindowInFront)
    {
        if (_isWayland && !Raylib.IsCursorOnScreen()) BlockBriefly(); // Wayland only captures the pointer while it's over the window
        var shouldCapture = Controls.IsPointerCaptured && isWindowInFront && Raylib.GetTime() > _allowedAt;
        if (shouldCapture && !IsCaptured && IsUsedByDesktop())
        {
            shouldCapture = false;
            BlockBriefly();
        }
        IsPending = Controls.IsPointerCaptured && !shouldCapture;
        if (IsCaptured == shouldCapture) return;
        IsCaptured = shouldCapture;
        _framesToIgnore = IgnoredFrames;
        if (IsCaptured) Raylib.DisableCursor();
        else Raylib.EnableCursor();
    }

    /// <summary>Call this while the window changes. The pointer leaves it for a moment then, which would throw the camera around.</summary>
    public void BlockBriefly() => _allowedAt = Raylib.GetTime() + PostponeSeconds;

    /// <summary>Whether the desktop is using the pointer. It can't while a mouse button is down in the game's window.</summary>
    private static bool IsUsedByDesktop() =>
        !Array.Exists(_buttons, static button => Raylib.IsMouseButtonDown(button)) && LinuxDesktop.IsUsingPointer();

    /// <summary>Reads how far the captured pointer has moved since the last poll.</summary>
    public void ReadMovement() => _movement += Raylib.GetMouseDelta();

    /// <summary>Sends the movement of the captured pointer to the game. It doesn't depend on the window's size.</summary>
    public void SendMovement(GameHost game)
    {
        if (_framesToIgnore > 0) _framesToIgnore--;
        else if (_movement != default) game.MoveCapturedPointer(new(_movement.X, -_movement.Y)); // y points up in the game
        _movement = default;
    }
}
