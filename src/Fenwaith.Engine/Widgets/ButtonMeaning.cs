namespace Fenwaith.Engine;

/// <summary>What a button does for the player: the button itself, and the texts of its row or window, which may be reused.</summary>
internal readonly record struct ButtonMeaning(Button Button, int TextHash)
{
    public static ButtonMeaning Of(Button button) => new(button, GetTextHash(FindContext(button)));

    /// <summary>Returns the row or the modal window that contains a button. Returns the button's own node if there is neither.</summary>
    public static Node FindContext(Button button)
    {
        for (var node = button.Node; node.Parent is { } parent; node = parent)
            if (parent.Get<RowList>() != null || node.Get<ScreenLayer>() is { IsModal: true }) return node;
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
