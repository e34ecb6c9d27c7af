namespace Fenwaith.Engine;

/// <summary>Blocks a button for a moment after it has appeared, or a double click could also press what is behind a window.</summary>
/// <remarks>
/// In each frame, a <see cref="TouchFilter"/> or <see cref="EnterFilter"/> sets the button that a press would hit. If it's new, they block
/// it, unless the player is expecting it. It also counts as new if the texts around it have changed, because rows and windows are reused.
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

/// <summary>What a button means to the player, which also depends on the texts around it, because rows and windows are reused.</summary>
/// <param name="TextHash">Hash of all texts in the button's row or window or, if it is in neither, on the button.</param>
internal readonly record struct ButtonMeaning(Button Button, int TextHash)
{
    public static ButtonMeaning Of(Button button) => new(button, GetTextHash(FindRowOrWindow(button) ?? button.Node, hash: 0));

    /// <summary>Returns the row of a list or the modal window that contains a button, or null if there is neither.</summary>
    public static Node? FindRowOrWindow(Button button)
    {
        for (var node = button.Node; node.Parent is { } parent; node = parent)
        {
            var isRow = parent.Get<RowList>() != null;
            var isWindow = node.Get<ScreenLayer>() is { IsModal: true };
            if (isRow || isWindow) return node;
        }
        return null;
    }

    /// <summary>Adds all texts below a node to a hash, except for digits, because a countdown doesn't change the meaning.</summary>
    private static int GetTextHash(Node node, int hash)
    {
        if (node.Get<Label>() is { } label)
            foreach (var character in label.Text)
                if (char.IsLetter(character)) hash = hash * 31 + character;
        for (var i = 0; i < node.ChildCount; i++) hash = GetTextHash(node.Child(i), hash);
        return hash;
    }
}
