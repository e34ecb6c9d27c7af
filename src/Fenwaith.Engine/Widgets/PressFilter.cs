namespace Fenwaith.Engine;

/// <summary>Blocks a button for a moment after it has appeared, or a double click could also press what is behind a window.</summary>
/// <remarks>
/// <see cref="TouchFilter"/> and <see cref="EnterFilter"/> use it, for the pointer, each finger and the keyboard. In each frame, they
/// record which button a press would hit. If that is a new one, they decide whether to block it, or whether the player is expecting it.
/// </remarks>
internal sealed class PressFilter
{
    /// <summary>How long a button that has just appeared can't be pressed.</summary>
    public const double BlockSeconds = 1;

    /// <summary>The button that a press would have hit in the last frame, or null.</summary>
    private ButtonMeaning? _target;
    private double _blockedUntil;

    /// <summary>Whether the last press was on a back button. The next one isn't blocked then, to leave pages quickly.</summary>
    private bool _isLeavingPages;

    /// <summary>Records a press, and returns whether it is accepted. Buttons without a click handler are never blocked.</summary>
    public bool TryAcceptPress(Button button)
    {
        if (button.IgnoresPresses?.Invoke() == true) return false;
        var isOnPage = ButtonMeaning.FindContext(button) == button.Node; // in no row or window
        var isBackButton = isOnPage && button.Key == Key.Escape;
        var isBlocked = Clock.RealTime < _blockedUntil && button.Clicked != null;
        if (isBlocked && !(isBackButton && _isLeavingPages)) return false;
        _isLeavingPages = isBackButton;
        return true;
    }

    public void Block() => _blockedUntil = Clock.RealTime + BlockSeconds;
    public void Unblock() => _blockedUntil = 0;

    public void Reset()
    {
        _target = null;
        _isLeavingPages = false;
        Unblock();
    }

    /// <summary>Records the button that a press would hit now, or null if there is none.</summary>
    /// <returns>Whether the player sees a different button there than in the last call.</returns>
    public bool RecordTarget(Button? button)
    {
        var previousTarget = _target;
        _target = button == null ? null : ButtonMeaning.Of(button);
        return _target != null && _target != previousTarget;
    }
}

/// <summary>What a button means to the player, which also depends on the texts around it, because rows and windows are reused.</summary>
/// <param name="TextHash">Hash of all texts in the button's row or window.</param>
internal readonly record struct ButtonMeaning(Button Button, int TextHash)
{
    public static ButtonMeaning Of(Button button) => new(button, GetTextHash(FindContext(button)));

    /// <summary>Returns the row or the modal window that contains a button. Returns the button's own node if there is neither.</summary>
    public static Node FindContext(Button button)
    {
        for (var node = button.Node; node.Parent is { } parent; node = parent)
        {
            var isRow = parent.Get<RowList>() != null;
            var isWindow = node.Get<ScreenLayer>() is { IsModal: true };
            if (isRow || isWindow) return node;
        }
        return button.Node;
    }

    /// <summary>Returns a hash of all texts below a node, without digits, because a countdown doesn't change the meaning.</summary>
    private static int GetTextHash(Node node, int hash = 0)
    {
        if (node.Get<Label>() is { } label)
            foreach (var character in label.Text)
                if (char.IsLetter(character)) hash = hash * 31 + character;
        for (var i = 0; i < node.ChildCount; i++) hash = GetTextHash(node.Child(i), hash);
        return hash;
    }
}
