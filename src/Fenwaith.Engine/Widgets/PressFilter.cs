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

    /// <summary>The button that a press would have hit in the last frame.</summary>
    private Button? _button;

    /// <summary>Hash of the button's texts in the last frame, because a button with new texts counts as a new one.</summary>
    private int _textHash;

    private double _blockedUntil;

    /// <summary>
    /// Whether the last press was on a back button. If so, the next back button isn't blocked, so that the player can leave several pages
    /// quickly.
    /// </summary>
    private bool _wasBackButton;

    /// <summary>
    /// Records a press, and returns whether it may press the button. Buttons that react to the press and not to the click, such as those in
    /// battles, are never blocked.
    /// </summary>
    public virtual bool TryAcceptPress(Button button)
    {
        if (button.IgnoresPresses?.Invoke() == true) return false;
        var isBackButton = button.Key == Key.Escape && GetContextNode(button) == button.Node;
        if (Clock.RealTime < _blockedUntil && button.Clicked != null && !(isBackButton && _wasBackButton)) return false;
        _wasBackButton = isBackButton;
        return true;
    }

    protected void ForgetButton() => (_button, _textHash, _blockedUntil, _wasBackButton) = (null, 0, 0, false);

    protected void Block() => _blockedUntil = Clock.RealTime + BlockSeconds;
    protected void Unblock() => _blockedUntil = 0;

    /// <summary>Records the button that a press would hit now.</summary>
    /// <returns>Whether it's a different button than in the last call, or its texts have changed.</returns>
    protected bool UpdateButton(Button? button)
    {
        var (previousButton, previousHash) = (_button, _textHash);
        (_button, _textHash) = (button, button == null ? 0 : GetTextHash(GetContextNode(button)));
        return button != null && (button != previousButton || previousHash != _textHash);
    }

    /// <summary>Returns the row or the modal window that contains a button. Returns the button's own node if there is neither.</summary>
    private static Node GetContextNode(Button button)
    {
        for (var node = button.Node; node.Parent is { } parent; node = parent)
            if (parent.Get<RowList>() != null || node.Get<ScreenLayer>() is { IsModal: true }) return node;
        return button.Node;
    }

    /// <summary>
    /// Returns a hash of all texts below a node. Digits are ignored, because a countdown doesn't change what a button does.
    /// </summary>
    private static int GetTextHash(Node node, int hash = 0)
    {
        if (node.Get<Label>() is { } label)
            foreach (var character in label.Text)
                if (char.IsLetter(character)) hash = hash * 31 + character;
        for (var i = 0; i < node.ChildCount; i++) hash = GetTextHash(node.Child(i), hash);
        return hash;
    }
}
