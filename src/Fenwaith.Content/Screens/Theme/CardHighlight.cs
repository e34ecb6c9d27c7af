namespace Fenwaith.Content;

/// <summary>Brightens a card while the pointer is over it, to show that the card can be pressed.</summary>
public sealed class CardHighlight : Component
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
