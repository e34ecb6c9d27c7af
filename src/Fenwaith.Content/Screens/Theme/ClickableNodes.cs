namespace Fenwaith.Content;

/// <summary>Makes nodes react to the pointer and the keyboard.</summary>
public static class ClickableNodes
{
    /// <summary>Makes a node clickable, and gives it the background of a panel.</summary>
    public static Node MakeClickable(this Node node, Action? onClicked = null, bool isSelected = false)
    {
        var background = Frames.CreatePanel();
        return node.MakeClickable(onClicked, isSelected ? background.WithSelectionOutline() : background);
    }

    /// <summary>Makes a node clickable, and gives it a background that reacts to the pointer.</summary>
    public static Node MakeClickable(this Node node, Action? onClicked, RoundedPanel background) =>
        node.MakeClickable(new Button { Clicked = onClicked }, background);

    public static Node MakeClickable(this Node node, Button button, RoundedPanel background) =>
        node.With(background, button, new CardHighlight { Button = button, Background = background });

    /// <summary>Adds keyboard navigation to the buttons of a layer. Call it last, so that the focus ring is drawn on top.</summary>
    public static Node WithKeyboardNavigation(this Node layer)
    {
        var focusRing = new Node("KeyRing", isOn: false) { new RoundedPanel { Color = Color.Clear, Radius = 14 }.WithSelectionOutline() };
        return layer.With(new KeyboardNavigation { FocusRing = focusRing }).WithChildren(focusRing);
    }
}
