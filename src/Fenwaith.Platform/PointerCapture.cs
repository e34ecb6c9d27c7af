namespace Fenwaith.Platform;

/// <summary>Captures the pointer while a battle needs it, so that it can turn the camera without leaving the window.</summary>
internal sealed class PointerCapture
{
    private const double BlockSeconds = 0.3;

    /// <summary>Number of frames in which to ignore movement after capturing the pointer, because it jumps to the centre.</summary>
    private const int FramesToIgnore = 2;

    private static readonly bool _isWayland = Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") != null;
    private static readonly MouseButton[] _buttons = Enum.GetValues<MouseButton>();

    private int _remainingFramesToIgnore;
    private Vector2 _movement;
    // The time until which the pointer can't be captured, because the window has just changed.
    private double _blockedUntil;

    /// <summary>Whether the pointer is captured. <see cref="Controls.IsPointerCaptured"/> only says that a battle needs it.</summary>
    public bool IsCaptured { get; private set; }

    /// <summary>Whether a battle needs the pointer but can't capture it, because the player is or was in another window.</summary>
    public bool IsPending { get; private set; }

    /// <summary>Captures the pointer for a battle as soon as the window has the focus and isn't changing any more.</summary>
    public void Update(bool isWindowInFront)
    {
        // Wayland only captures the pointer while it's over the window.
        if (_isWayland && !Raylib.IsCursorOnScreen()) BlockBriefly();
        var isNeeded = Controls.IsPointerCaptured;
        var shouldCapture = isNeeded && isWindowInFront && Raylib.GetTime() > _blockedUntil;
        if (shouldCapture && !IsCaptured && IsUsedByDesktop())
        {
            shouldCapture = false;
            BlockBriefly();
        }
        IsPending = isNeeded && !shouldCapture;
        if (IsCaptured == shouldCapture) return;
        IsCaptured = shouldCapture;
        _remainingFramesToIgnore = FramesToIgnore;
        if (IsCaptured) Raylib.DisableCursor();
        else Raylib.EnableCursor();
    }

    /// <summary>Call this while the window changes. The pointer leaves it for a moment then, which would throw the camera around.</summary>
    public void BlockBriefly() => _blockedUntil = Raylib.GetTime() + BlockSeconds;

    /// <summary>Reads how far the captured pointer has moved. Call this after each poll, of which there are several per frame.</summary>
    public void ReadMovement() => _movement += Raylib.GetMouseDelta();

    /// <summary>Sends the movement since the last frame to the game. It doesn't depend on the window's size.</summary>
    public void SendMovement(GameHost game)
    {
        if (_remainingFramesToIgnore > 0) _remainingFramesToIgnore--;
        else if (_movement != default) game.MoveCapturedPointer(new(_movement.X, -_movement.Y)); // y points up in the game
        _movement = default;
    }

    private static bool IsUsedByDesktop()
    {
        // While a button is down in the game's window, the pointer belongs to the game.
        var isButtonDown = Array.Exists(_buttons, static button => Raylib.IsMouseButtonDown(button));
        return !isButtonDown && LinuxDesktop.IsUsingPointer();
    }
}
