namespace Fenwaith.Engine;

/// <summary>A button and the texts around it, because rows and windows are reused for other things.</summary>
/// <param name="TextHash">Hash of all texts in the button's row or window or, if it is in neither, on the button.</param>
internal readonly record struct ButtonMeaning(Button Button, int TextHash)
{
    public static ButtonMeaning Of(Button button)
    {
        var surroundings = FindRowOrWindow(button) ?? button.Node;
        return new(button, GetTextHash(surroundings, hash: 0));
    }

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
