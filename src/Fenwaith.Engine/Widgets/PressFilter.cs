namespace Fenwaith.Engine;

/// <summary>
/// Blocks a button for a moment after it has appeared. Otherwise, if the first click of a double click closes a window, the second one
/// would press the button behind it.
/// </summary>
/// <remarks>
/// The pointer and each finger have a <see cref="TouchFilter"/>; Enter and Space have an <see cref="EnterFilter"/>. For Escape, see
/// <see cref="LateEscapeFilter"/>.
/// </remarks>
internal abstract class PressFilter
{
    /// <summary>How long a button that has just appeared can't be pressed.</summary>
    protected const double BlockSeconds = 1;

    /// <summary>The button that a press would have hit in the last frame, or null.</summary>
    private ButtonMeaning? _target;
    private double _blockedUntil;

    /// <summary>
    /// Whether the last press was on a back button. If so, the next back button isn't blocked, so that the player can leave several pages
    /// quickly.
    /// </summary>
    private bool _isLeavingPages;

    /// <summary>
    /// Records a press, and returns whether it may press the button. Buttons that react to the press and not to the click, such as those in
    /// battles, are never blocked.
    /// </summary>
    public virtual bool TryAcceptPress(Button button)
    {
        if (button.IgnoresPresses?.Invoke() == true) return false;
        var isBackButton = button.Key == Key.Escape && ButtonMeaning.FindContext(button) == button.Node;
        var isBlocked = Clock.RealTime < _blockedUntil && button.Clicked != null;
        if (isBlocked && !(isBackButton && _isLeavingPages)) return false;
        _isLeavingPages = isBackButton;
        return true;
    }

    protected void Reset()
    {
        _target = null;
        _isLeavingPages = false;
        Unblock();
    }

    protected void Block() => _blockedUntil = Clock.RealTime + BlockSeconds;
    protected void Unblock() => _blockedUntil = 0;

    /// <summary>Records the button that a press would hit now.</summary>
    /// <returns>Whether the player sees a different button there than in the last call.</returns>
    protected bool UpdateTarget(Button? button)
    {
        var previousTarget = _target;
        _target = button == null ? null : ButtonMeaning.Of(button);
        return _target != null && _target != previousTarget;
    }
}
