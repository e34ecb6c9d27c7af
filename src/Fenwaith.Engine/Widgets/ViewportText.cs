namespace Fenwaith.Engine;

/// <summary>Text at a relative position on the screen: x and y run from 0 to 1, and a larger z is drawn on top.</summary>
public sealed class ViewportText : Component
{
    private readonly TextLayout _layout = new();
    private bool _isLaidOut;

    public string Text { get; set { if (field != value) (field, _isLaidOut) = (value, false); } } = "";

    /// <summary>Font size in pixels.</summary>
    public int FontSize { get; set { if (field != value) (field, _isLaidOut) = (value, false); } } = 24;
    public Vector2 PixelOffset { get; set; }
    public Color Color { get; set; } = Color.White;

    internal TextLayout Layout
    {
        get
        {
            if (!_isLaidOut)
                _layout.Update(Text, new(FontSize, FontWeight.SemiBold, 0, HasFixedWidthDigits: false, TextFit.Overflow), width: 0);
            _isLaidOut = true;
            return _layout;
        }
    }

    internal override void OnActivated() => Widgets.Current.AddViewportWidget(this);
    internal override void OnDeactivated() => Widgets.Current.RemoveViewportWidget(this);
}
