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

    /// <summary>Adds keyboard navigation to a layer. Call it last, so that the focus ring is on top.</summary>
    public static Node WithKeyboardNavigation(this Node layer)
    {
        var focusRing = new Node("KeyRing", isOn: false) { new RoundedPanel { Color = Color.Clear, Radius = 14 }.WithSelectionOutline() };
        return layer.With(new KeyboardNavigation { FocusRing = focusRing }).WithChildren(focusRing);
    }
}

/// <summary>Brightens a card while the pointer is over it, to show that the card can be pressed.</summary>
internal sealed class CardHighlight : Component
{
    private const float HoverSeconds = 0.12f;

    public required Button Button { get; init; }
    public required RoundedPanel Background { get; init; }

    private Color _topColor, _bottomColor;
    private float _hoverAmount;
    private bool _wasPressed;

    public override void OnCreated() => (_topColor, _bottomColor) = (Background.Color, Background.BottomColor ?? Background.Color);

    public override void OnFrame()
    {
        if (_hoverAmount == (Button.IsHovered ? 1 : 0) && _wasPressed == Button.IsPressed) return;
        _hoverAmount = Math.Clamp(_hoverAmount + (Button.IsHovered ? 1 : -1) * Clock.Delta / HoverSeconds, 0, 1);
        _wasPressed = Button.IsPressed;
        var darkenAmount = _wasPressed ? 0.16f : 0;
        Background.Color = _topColor.Mix(Color.White, 0.12f * _hoverAmount).Mix(Color.Black, darkenAmount);
        Background.BottomColor = _bottomColor.Mix(Color.White, 0.08f * _hoverAmount).Mix(Color.Black, darkenAmount);
    }
}
