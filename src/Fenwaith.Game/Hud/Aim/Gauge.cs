namespace Fenwaith.Game;

/// <summary>Shows a fraction from 0 to 1 by partly filling a widget, such as an image, a bar or an arc.</summary>
public sealed class Gauge(Widget widget)
{
    private readonly (float StartAngle, float ArcAngle) _fullArc =
        widget is Arc arc ? (arc.StartFraction, arc.EndFraction - arc.StartFraction) : default;

    public float Fill
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            if (widget is Arc arc) arc.EndFraction = _fullArc.StartAngle + _fullArc.ArcAngle * field;
            else if (widget is RoundedPanel roundBox) roundBox.FillFraction = field;
            else if (widget is Image image) image.FillFraction = field;
        }
    } = 1;

    public bool IsOn { get => widget.Node.IsOn; set => widget.Node.IsOn = value; }
    public Color Color { get => widget.Color; set => widget.Color = value; }
}
