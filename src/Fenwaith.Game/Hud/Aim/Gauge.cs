namespace Fenwaith.Game;

/// <summary>Shows a fraction from 0 to 1 by partly filling a widget, such as an image, a bar or an arc.</summary>
public sealed class Gauge(Widget widget)
{
    private readonly (float From, float Length) _arc = widget is Arc arc ? (arc.From, arc.To - arc.From) : default;

    public float Fill
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            if (widget is Arc arc) arc.To = _arc.From + _arc.Length * field;
            else if (widget is RoundBox plate) plate.Fill = field;
            else if (widget is Image image) image.Fill = field;
        }
    } = 1;

    public bool IsOn { get => widget.Node.IsOn; set => widget.Node.IsOn = value; }
    public Color Color { get => widget.Color; set => widget.Color = value; }
}
