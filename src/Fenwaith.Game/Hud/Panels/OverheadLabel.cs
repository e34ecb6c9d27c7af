namespace Fenwaith.Game;

/// <summary>The label over one vehicle: a triangle and, if it's named, a plate with name and hit points.</summary>
public sealed class OverheadLabel : Component
{
    private const float Margin = 14; // to the left and right of the text on the plate
    private const float Height = 28, HeightWithBar = 46; // of the plate without and with the health bar
    private const float NamePlateOffset = 44; // from the triangle up to the centre of a plate without the health bar

    public required Widget Triangle { get; init; }
    public required Node NamePlate { get; init; }
    public required Label Text { get; init; }

    /// <summary>Returns half the width of the label up to a height above the triangle.</summary>
    public float GetHalfWidth(float height)
    {
        const float triangleHalfWidth = 14;
        var reachesNamePlate = NamePlate.IsOn && height > NamePlateOffset - Height / 2;
        return reachesNamePlate ? NamePlate.Area.Size.X / 2 : triangleHalfWidth;
    }

    /// <param name="hasBar">Whether to leave room for the health bar.</param>
    public void Show(string text, bool hasBar)
    {
        NamePlate.IsOn = text != "";
        if (text == "") return;
        Text.Text = text;
        var height = hasBar ? HeightWithBar : Height;
        var size = new Vector2(MathF.Max(Text.TextSize.X, 150) + Margin * 2, height);
        if (NamePlate.Area.Size == size) return;
        NamePlate.Area.Size = size;
        NamePlate.LocalPosition = new(0, NamePlateOffset + height / 2 - Height / 2, 0);
        Text.Node.LocalPosition = new(0, (height - Height) / 2, 0);
    }
}
