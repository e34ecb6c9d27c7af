namespace Fenwaith.Engine;

/// <summary>Text at a relative position on the screen: x and y run from 0 to 1, and a larger z is drawn on top.</summary>
public sealed class ViewportText : Component
{
    private readonly TextLayout _layout = new();
    private bool _isLaidOut;

    public string Text { get; set => SetProperty(ref field, value); } = "";
    public int FontSize { get; set => SetProperty(ref field, value); } = 24;
    public Vector2 PixelOffset { get; set; }
    public Color Color { get; set; } = Color.White;

    internal TextLayout Layout
    {
        get
        {
            if (_isLaidOut) return _layout;
            _isLaidOut = true;
            TextStyle style = new(FontSize, FontWeight.SemiBold, Spacing: 0, HasFixedWidthDigits: false, TextFit.Overflow);
            _layout.Update(Text, style, TextLayout.UnlimitedWidth);
            return _layout;
        }
    }

    private void SetProperty<T>(ref T storage, T value)
    {
        if (EqualityComparer<T>.Default.Equals(storage, value)) return;
        storage = value;
        _isLaidOut = false;
    }

    internal override void OnActivated() => Widgets.Current.ViewportWidgets.Add(this);
    internal override void OnDeactivated() => Widgets.Current.ViewportWidgets.Remove(this);
}

/// <summary>An image at a relative position on the screen, like a <see cref="ViewportText"/>.</summary>
public sealed class ViewportImage : Component
{
    /// <summary>The image, or null to draw a plain rectangle.</summary>
    public Picture? Picture { get; set; }

    /// <summary>Offset of the lower left corner from the node's position in pixels.</summary>
    public Vector2 PixelOffset { get; set; }
    public Vector2 Size { get; set; }
    public Color Color { get; set; } = Color.White;

    internal override void OnActivated() => Widgets.Current.ViewportWidgets.Add(this);
    internal override void OnDeactivated() => Widgets.Current.ViewportWidgets.Remove(this);
}
