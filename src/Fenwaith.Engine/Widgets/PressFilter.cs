namespace Fenwaith.Engine;

/// <summary>Blocks new buttons for a moment, or a double click could press what is behind a window.</summary>
/// <remarks>
/// In each frame, a <see cref="TouchFilter"/> or <see cref="EnterFilter"/> sets the button that a press would hit. If
/// it's new, they block it, unless the player is expecting it. It also counts as new if the texts around it have
/// changed, because rows and windows are reused.
/// </remarks>
internal sealed class PressFilter
{
    public const double BlockSeconds = 1; // how long a button that has just appeared can't be pressed

    private ButtonMeaning? _target; // what a press would hit, or null
    private double _blockedUntil;

    /// <summary>Whether the last press was on a page's back button. The next page's isn't blocked then, to leave pages quickly.</summary>
    private bool _wasBackButtonPressed;

    /// <summary>Whether the last call of <see cref="SetTarget"/> has set another button, or one that now means something else.</summary>
    public bool IsTargetNew { get; private set; }

    /// <summary>Sets the button that a press would hit now, or null if there is none.</summary>
    public void SetTarget(Button? button)
    {
        var previousTarget = _target;
        _target = button == null ? null : ButtonMeaning.Of(button);
        IsTargetNew = _target != null && _target != previousTarget;
    }

    public void Block() => _blockedUntil = Clock.RealTime + BlockSeconds;
    public void Unblock() => _blockedUntil = 0;

    public bool TryAcceptPress(Button button)
    {
        if (button.IgnoresPresses != null && button.IgnoresPresses()) return false;
        var isBackButton = button.Key == Key.Escape && ButtonMeaning.FindRowOrWindow(button) == null;
        var isLeavingPages = isBackButton && _wasBackButtonPressed;
        var isHeldDown = button.Clicked == null; // such as the buttons in a battle, which have to react at once
        var isBlocked = Clock.RealTime < _blockedUntil && !isHeldDown && !isLeavingPages;
        if (isBlocked) return false;
        _wasBackButtonPressed = isBackButton;
        return true;
    }

    public void Reset()
    {
        _target = null;
        _wasBackButtonPressed = false;
        Unblock();
    }
}
