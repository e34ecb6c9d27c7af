namespace Fenwaith.Game;

/// <summary>The label over one vehicle: a triangle and, if the player looks at it, a plate with name and hit points.</summary>
public sealed class OverheadLabel : Component
{
    public required Widget Triangle { get; init; }
    public required Node Plate { get; init; }
    public required Label Text { get; init; }

    /// <summary>
    /// Sizes in units: the margin between the text and the plate's ends, the plate's height without and with the health bar, and its
    /// distance above the triangle.
    /// </summary>
    public float Margin { get; init; } = 14;
    public float Height { get; init; } = 28;
    public float HeightWithBar { get; init; } = 46;
    public float PlateOffset { get; init; } = 44;

    /// <summary>Half the width of the label, from the triangle up to this height. The plate only counts if it begins below that.</summary>
    public float HalfWidthAt(float above) => Plate.IsOn && above > PlateOffset - Height / 2 ? Plate.Area.Size.X / 2 : 14;

    /// <param name="hasBar">Leaves room for the health bar, which is drawn there.</param>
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
