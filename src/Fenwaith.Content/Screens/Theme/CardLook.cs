namespace Fenwaith.Content;

/// <summary>Brightens a card while the pointer is over it, to show that the card can be pressed.</summary>
public sealed class CardLook : Component
{
    private const float HoverSeconds = 0.12f;

    public required Button Button { get; init; }
    public required RoundBox Plate { get; init; }

    private Color _top, _bottom;
    private float _hoverAmount;
    private bool _wasPressed;

    public override void Created() => (_top, _bottom) = (Plate.Color, Plate.Bottom ?? Plate.Color);

    public override void Frame()
    {
        if (_hoverAmount == (Button.IsHovered ? 1 : 0) && _wasPressed == Button.IsPressed) return;
        _hoverAmount = Math.Clamp(_hoverAmount + (Button.IsHovered ? 1 : -1) * Clock.Delta / HoverSeconds, 0, 1);
        _wasPressed = Button.IsPressed;
        var darker = _wasPressed ? 0.16f : 0;
        Plate.Color = _top.Mix(Color.White, 0.12f * _hoverAmount).Mix(Color.Black, darker);
        Plate.Bottom = _bottom.Mix(Color.White, 0.08f * _hoverAmount).Mix(Color.Black, darker);
    }
}
