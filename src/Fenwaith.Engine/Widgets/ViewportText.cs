namespace Fenwaith.Engine;

/// <summary>Text on the screen. The x and y of its node's position run from 0 to 1 across the screen, and a larger z is in front.</summary>
public sealed class ViewportText : Component
{
    private readonly TextLayout _layout = new();
    private bool _isMade;

    public string Text { get; set { if (field != value) (field, _isMade) = (value, false); } } = "";

    /// <summary>Font size in pixels.</summary>
    public int FontSize { get; set { if (field != value) (field, _isMade) = (value, false); } } = 24;
    public Vector2 PixelOffset { get; set; }
    public Color Color { get; set; } = Color.White;

    internal TextLayout Layout
    {
        get
        {
            if (!_isMade) _layout.Make(Text, new(FontSize, FontWeight.SemiBold, 0, HasEvenDigits: false, TextFit.Over), width: 0);
            _isMade = true;
            return _layout;
        }
    }

    internal override void WentLive() => Widgets.OnViewport.Add(this);
    internal override void WentOff() => Widgets.OnViewport.Remove(this);
}
