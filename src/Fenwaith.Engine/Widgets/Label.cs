namespace Fenwaith.Engine;

/// <summary>Draws text on the screen if it is below a <see cref="ScreenLayer"/>, or else in the world.</summary>
public sealed class Label : Widget
{
    private readonly TextLayout _layout = new();
    private float? _laidOutWidth; // the width for which the layout was calculated, or null if the layout is out of date

    public string Text { get; set => SetLayoutProperty(ref field, value); } = "";

    /// <summary>Font size in local units.</summary>
    public int FontSize { get; set => SetLayoutProperty(ref field, value); } = 24;
    public FontWeight Weight { get; set => SetLayoutProperty(ref field, value); }
    public float Spacing { get; set => SetLayoutProperty(ref field, value); }

    /// <summary>Extra space after each line break.</summary>
    public float ParagraphGap { get; set => SetLayoutProperty(ref field, value); }

    /// <summary>Whether all digits have the same width, so that changing numbers don't jump.</summary>
    public bool HasFixedWidthDigits { get; set => SetLayoutProperty(ref field, value); }
    public TextFit Fit { get; set => SetLayoutProperty(ref field, value); }

    // These don't affect how much space the text needs, so there is no new layout when they change.

    public Alignment Alignment { get; set; }

    /// <summary>Whether the text starts at the top of the area. Otherwise it's centred vertically.</summary>
    public bool IsTopAligned { get; set; }

    /// <summary>Whether the letters have a dark outline, for text over the scene.</summary>
    public bool HasOutline { get; set; }
    public Vector2 TextSize => Layout.Size;

    /// <summary>Positions of the letters. They are only recalculated when something has changed.</summary>
    internal TextLayout Layout
    {
        get
        {
            var width = Fit == TextFit.Overflow ? TextLayout.UnlimitedWidth : Node.Area.Size.X;
            if (_laidOutWidth == width) return _layout;
            _laidOutWidth = width;
            _layout.Update(Text, new(FontSize, Weight, Spacing, HasFixedWidthDigits, Fit, ParagraphGap), width);
            return _layout;
        }
    }

    private void SetLayoutProperty<T>(ref T storage, T value)
    {
        if (EqualityComparer<T>.Default.Equals(storage, value)) return;
        storage = value;
        _laidOutWidth = null;
        if (HasNode) Node.InvalidateLayout();
    }

    /// <summary>Returns the length that the label needs in a stack: 0 if it adapts to any width.</summary>
    internal float GetNeededLength(int axis)
    {
        var adaptsToAnyWidth = Fit != TextFit.Overflow;
        return axis == Axis.X && adaptsToAnyWidth ? 0 : MathF.Ceiling(TextSize[axis]);
    }

    internal override void OnActivated()
    {
        base.OnActivated();
        if (Node.GetAbove<ScreenLayer>() == null) Widgets.Current.WorldLabels.Add(this);
    }

    internal override void OnDeactivated()
    {
        base.OnDeactivated();
        Widgets.Current.WorldLabels.Remove(this);
    }
}
