namespace Fenwaith.Engine;

/// <summary>Something that is drawn in its node's <see cref="Area"/>.</summary>
public abstract class Widget : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Keeps the pointer from what lies below.</summary>
    public bool Blocks { get; set; }
}

public sealed class Label : Widget
{
    public string Text { get; set; } = "";
    public int FontSize { get; set; } = 24;

    /// <summary>-1 left, 0 middle, 1 right.</summary>
    public int Side { get; set; }
    public bool GrowsDown { get; set; }
    public Vector2 TextSize => default;
}

public sealed class Image : Widget
{
    public Picture? Picture { get; set; }

    /// <summary>Pixels on each side of the picture that keep their size when it is stretched.</summary>
    public int Edge { get; set; }

    /// <summary>The share that is shown, from the left or, with <see cref="FillsRound"/>, clockwise from the top.</summary>
    public float Fill { get; set => field = Math.Clamp(value, 0, 1); } = 1;
    public bool FillsRound { get; set; }
}

public sealed class Button : Widget
{
    /// <summary>Released follows every Pressed, wherever the pointer goes up; Clicked only above the same button.</summary>
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }
    public Action? Clicked { get; set; }
    public Action? PointerCame { get; set; }
    public Action? PointerWent { get; set; }
}
