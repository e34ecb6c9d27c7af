namespace Fenwaith.Game;

/// <summary>
/// What floats over one vehicle: a triangle and, for the one that the player looks at, a plate with its name and hit points.
/// </summary>
public sealed class OtmLabel : Component
{
    public required Widget Triangle { get; init; }
    public required Node Plate { get; init; }
    public required Label Text { get; init; }

    /// <summary>
    /// Units between the text and the plate's ends, the plate's height with its bar and without,
    /// and how far it lies above the triangle.
    /// </summary>
    public float Margin { get; init; } = 14;
    public float Height { get; init; } = 28;
    public float HeightWithBar { get; init; } = 46;
    public float PlateAbove { get; init; } = 44;

    /// <summary>Half the width that is taken from the triangle up to so many units above it: farther up is the plate.</summary>
    public float Reach(float above) => Plate.IsOn && above > PlateAbove - Height / 2 ? Plate.Area.Size.X / 2 : 14;

    /// <param name="hasBar">Room for the health bar that stands there.</param>
    public void Show(string text, bool hasBar)
    {
        Plate.IsOn = text != "";
        if (text == "") return;
        Text.Text = text;
        var height = hasBar ? HeightWithBar : Height;
        var size = new Vector2(MathF.Max(Text.TextSize.X, 150) + Margin * 2, height);
        if (Plate.Area.Size == size) return;
        Plate.Area.Size = size;
        Plate.LocalPosition = new(0, PlateAbove + height / 2 - Height / 2, 0);
        Text.Node.LocalPosition = new(0, (height - Height) / 2, 0);
    }
}
