namespace Fenwaith.Game;

/// <summary>
/// The label over one vehicle. It has a triangle and, if the player is looking at the vehicle, a plate with the player's name and hit
/// points.
/// </summary>
public sealed class OverheadLabel : Component
{
    public required Widget Triangle { get; init; }
    public required Node Plate { get; init; }
    public required Label Text { get; init; }

    /// <summary>Space to the left and right of the text on the plate, in screen units.</summary>
    public float Margin { get; init; } = 14;
    /// <summary>Height of the plate without the health bar, in screen units.</summary>
    public float Height { get; init; } = 28;
    public float HeightWithBar { get; init; } = 46;
    /// <summary>Distance from the triangle up to the centre of a plate without the health bar, in screen units.</summary>
    public float PlateOffset { get; init; } = 44;

    /// <summary>
    /// Returns half the width of the part of the label between the triangle and this height. The plate only counts if it starts below that
    /// height.
    /// </summary>
    public float HalfWidthAt(float above) => Plate.IsOn && above > PlateOffset - Height / 2 ? Plate.Area.Size.X / 2 : 14;

    /// <param name="hasBar">Whether to leave room for the health bar.</param>
    public void Show(string text, bool hasBar)
    {
        Plate.IsOn = text != "";
        if (text == "") return;
        Text.Text = text;
        var height = hasBar ? HeightWithBar : Height;
        var size = new Vector2(MathF.Max(Text.TextSize.X, 150) + Margin * 2, height);
        if (Plate.Area.Size == size) return;
        Plate.Area.Size = size;
        Plate.LocalPosition = new(0, PlateOffset + height / 2 - Height / 2, 0);
        Text.Node.LocalPosition = new(0, (height - Height) / 2, 0);
    }
}
