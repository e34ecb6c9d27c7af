using static Fenwaith.Content.IconShapes;

namespace Fenwaith.Content;

/// <summary>
/// Vector icons on a 24 x 24 grid with a margin of 2, made of lines with a width of 2 and filled convex shapes. Shapes are given by the
/// coordinates of their points, x and y in turn, from the upper left corner. Parts of rings are given in full turns, clockwise from the top.
/// </summary>
public static partial class IconSet
{
    public static readonly VectorIcon Shell = new(
        Fill(20.5f, 3.5f, 20, 8.5f, 16.8f, 11.8f, 12.2f, 7.2f, 15.5f, 4),
        Fill(11.1f, 8.3f, 15.7f, 12.9f, 8.6f, 20, 4, 15.4f),
        Fill(3, 16.4f, 7.6f, 21, 6.4f, 22.2f, 1.8f, 17.6f));

    public static readonly VectorIcon Rocket = new(
        Fill(12, 1.5f, 15.2f, 6.5f, 15.2f, 16, 8.8f, 16, 8.8f, 6.5f),
        Fill(7.6f, 10.5f, 7.6f, 17.5f, 4, 19.5f, 4, 15.5f),
        Fill(16.4f, 10.5f, 20, 15.5f, 20, 19.5f, 16.4f, 17.5f),
        Fill(10, 17.3f, 14, 17.3f, 12, 22.5f));

    public static readonly VectorIcon Shield = new(
        Loop(12, 2.6f, 20, 5.4f, 20, 12, 17, 17.8f, 12, 21.6f, 7, 17.8f, 4, 12, 4, 5.4f),
        Fill(12, 6, 16.6f, 7.6f, 16.6f, 11.6f, 14.8f, 15.4f, 12, 17.6f));

    public static readonly VectorIcon Flame = new(
        Fill(12, 1.5f, 18, 9, 19.5f, 15, 16.5f, 20.5f, 12, 22.5f, 7.5f, 20.5f, 4.5f, 15, 7, 9),
        Fill(12, 11, 15, 16, 14, 20, 12, 21, 10, 20, 9, 16) with { Brightness = -0.55f });

    public static readonly VectorIcon Engine = new([Ring(12, 12, 9), .. RepeatAroundCentre(6, EngineBlade), Disc(12, 12, 2.4f)]);

    public static readonly VectorIcon Sensor = new(
        Disc(6, 18, 2.8f),
        Ring(6, 18, 7.4f, 0, 0.25f),
        Ring(6, 18, 11.6f, 0, 0.25f),
        Ring(6, 18, 15.8f, 0, 0.25f));

    public static readonly VectorIcon Scope = new(
        Ring(12, 12, 7.6f),
        Line(12, 1.5f, 12, 7.5f),
        Line(12, 16.5f, 12, 22.5f),
        Line(1.5f, 12, 7.5f, 12),
        Line(16.5f, 12, 22.5f, 12),
        Disc(12, 12, 1.4f));

    public static readonly VectorIcon AimAssist = new([.. CreateAimAssistRing(), Disc(12, 12, 3.4f)]);
    public static readonly VectorIcon AimAssistOff = new([.. CreateAimAssistRing(), Line(4, 4, 20, 20)]);

    /// <summary>Four corners around the target that the rockets are locked on to.</summary>
    public static readonly VectorIcon LockOn = new(
        Line(2.5f, 8, 2.5f, 2.5f, 8, 2.5f),
        Line(16, 2.5f, 21.5f, 2.5f, 21.5f, 8),
        Line(21.5f, 16, 21.5f, 21.5f, 16, 21.5f),
        Line(8, 21.5f, 2.5f, 21.5f, 2.5f, 16),
        Loop(12, 9, 15, 12, 12, 15, 9, 12));

    public static readonly VectorIcon Menu = new(Line(4, 6.5f, 20, 6.5f), Line(4, 12, 20, 12), Line(4, 17.5f, 20, 17.5f));

    public static readonly VectorIcon Shop = new(
        Line(2.5f, 4, 5.5f, 4, 8, 15, 18.5f, 15, 21, 7, 7, 7),
        Disc(9.5f, 19.4f, 1.9f),
        Disc(17, 19.4f, 1.9f));

    public static readonly VectorIcon Chat = new(
        Loop(
            4.5f, 4, 19.5f, 4, 21, 5.5f, 21, 15, 19.5f, 16.5f,
            11.5f, 16.5f, 7, 20.5f, 7, 16.5f, 4.5f, 16.5f, 3, 15, 3, 5.5f),
        Disc(8.2f, 10.2f, 1.3f),
        Disc(12, 10.2f, 1.3f),
        Disc(15.8f, 10.2f, 1.3f));

    public static readonly VectorIcon Friends = new(
        Disc(9, 8, 4),
        Fill(2, 20, 2.6f, 16.4f, 5.6f, 14, 12.4f, 14, 15.4f, 16.4f, 16, 20),
        Ring(16.4f, 8, 3.2f, 0.05f, 0.45f),
        Line(17.6f, 14, 20.6f, 16, 21.4f, 19.4f));

    public static readonly VectorIcon Lock = new(
        Fill(4.5f, 10.5f, 19.5f, 10.5f, 19.5f, 21, 4.5f, 21),
        Ring(12, 9, 4.6f, -0.25f, 0.25f),
        Line(7.4f, 9, 7.4f, 11),
        Line(16.6f, 9, 16.6f, 11));

    public static readonly VectorIcon Clock = new(Ring(12, 12, 9), Line(12, 6.5f, 12, 12.4f, 16, 14.6f));
    public static readonly VectorIcon Close = new(Line(5.5f, 5.5f, 18.5f, 18.5f), Line(18.5f, 5.5f, 5.5f, 18.5f));
    public static readonly VectorIcon Left = new(Line(15, 4.5f, 7.5f, 12, 15, 19.5f));
    public static readonly VectorIcon Right = new(Line(9, 4.5f, 16.5f, 12, 9, 19.5f));
    public static readonly VectorIcon StrafeLeft = new(Line(11, 5, 4, 12, 11, 19), Line(19, 5, 12, 12, 19, 19));
    public static readonly VectorIcon StrafeRight = new(Line(13, 5, 20, 12, 13, 19), Line(5, 5, 12, 12, 5, 19));
    public static readonly VectorIcon Plus = new(Line(12, 4.5f, 12, 19.5f), Line(4.5f, 12, 19.5f, 12));
    public static readonly VectorIcon Minus = new(Line(4.5f, 12, 19.5f, 12));
    public static readonly VectorIcon Check = new(Line(4, 12.5f, 9.8f, 18, 20, 6.5f));
    public static readonly VectorIcon Play = new(Fill(6.5f, 3.5f, 20.5f, 12, 6.5f, 20.5f));

    public static readonly VectorIcon Coin = new(
        Disc(12, 12, 10) with { Brightness = -0.28f },
        Disc(12, 11.4f, 8.6f),
        Ring(12, 11.4f, 5.4f, 0.08f, 0.92f) with { Brightness = -0.42f });

    public static readonly VectorIcon Gold = new(
        Fill(2, 15, 22, 15, 20.6f, 20, 3.4f, 20) with { Brightness = -0.32f },
        Fill(6, 6, 18, 6, 22, 15, 2, 15),
        Fill(7.8f, 7.8f, 16.2f, 7.8f, 17.2f, 10, 6.8f, 10) with { Brightness = 0.5f });

    public static readonly VectorIcon Star = new([.. RepeatAroundCentre(5, StarPoint)]);

    /// <summary>The outline of a star: that of its points, without the centre, with which each of them begins.</summary>
    public static readonly VectorIcon EmptyStar =
        new([.. Star.Parts.Select(static point => new IconPart(point.Points[1..], LineWidth, IsClosed: false))]);

    public static readonly VectorIcon Crown = new(
        Fill(3, 7, 8, 12, 8, 18, 4.5f, 18),
        Fill(12, 4, 16, 12, 16, 18, 8, 18, 8, 12),
        Fill(21, 7, 19.5f, 18, 16, 18, 16, 12));

    public static readonly VectorIcon Trophy = new(
        Fill(7, 3, 17, 3, 16.4f, 10, 13.6f, 13.4f, 10.4f, 13.4f, 7.6f, 10),
        Line(6.6f, 5, 3, 5, 3.6f, 9, 7.6f, 11),
        Line(17.4f, 5, 21, 5, 20.4f, 9, 16.4f, 11),
        Fill(11, 13, 13, 13, 13, 18, 11, 18),
        Fill(7.5f, 18, 16.5f, 18, 17.5f, 21, 6.5f, 21));

    public static readonly VectorIcon Gear = new([Ring(12, 12, 5.8f) with { Width = 3.4f }, .. RepeatAroundCentre(8, GearTooth)]);

    /// <summary>The symbol for a destroyed vehicle.</summary>
    public static readonly VectorIcon Skull = new(
        Loop(5, 4, 19, 4, 21, 10, 19, 15, 5, 15, 3, 10),
        Line(8, 15, 8, 20),
        Line(12, 15, 12, 20),
        Line(16, 15, 16, 20),
        Disc(8.6f, 9.6f, 2),
        Disc(15.4f, 9.6f, 2));

    public static readonly VectorIcon Flag = new(
        Line(5, 2.5f, 5, 21.5f),
        Fill(6.5f, 4, 20, 4, 16.6f, 8.5f, 6.5f, 8.5f),
        Fill(6.5f, 8.5f, 16.6f, 8.5f, 20, 13, 6.5f, 13));

    public static readonly VectorIcon Tower = new(
        Line(12, 9, 12, 21.5f),
        Line(6, 21.5f, 12, 13, 18, 21.5f),
        Disc(12, 6.5f, 2.4f),
        Ring(12, 6.5f, 6.2f, 0.15f, 0.35f),
        Ring(12, 6.5f, 6.2f, 0.65f, 0.85f));

    public static readonly VectorIcon Camera = new(
        Loop(3, 7, 7.5f, 7, 9, 4.5f, 15, 4.5f, 16.5f, 7, 21, 7, 21, 19, 3, 19),
        Ring(12, 13, 3.6f));

    public static readonly VectorIcon Warning = new(
        Loop(12, 3, 22, 20.5f, 2, 20.5f),
        Line(12, 9, 12, 14.6f),
        Disc(12, 17.4f, 1.3f));

    public static readonly VectorIcon Garage = new(
        Loop(3, 10, 12, 4, 21, 10, 21, 20.5f, 3, 20.5f),
        Line(7, 13, 17, 13),
        Line(7, 16.6f, 17, 16.6f));

    public static readonly VectorIcon Clan = new(
        Fill(12, 2, 19.5f, 6.4f, 19.5f, 12, 12, 7.6f),
        Fill(12, 2, 12, 7.6f, 4.5f, 12, 4.5f, 6.4f),
        Fill(12, 10.4f, 19.5f, 14.8f, 19.5f, 17, 12, 21.6f),
        Fill(12, 10.4f, 12, 21.6f, 4.5f, 17, 4.5f, 14.8f));

    public static IEnumerable<(string Name, VectorIcon Icon)> All =>
        from iconField in typeof(IconSet).GetFields()
        where iconField.FieldType == typeof(VectorIcon)
        select (iconField.Name, (VectorIcon)iconField.GetValue(obj: null)!);

    private static IconPart[] CreateAimAssistRing() =>
        [Ring(12, 12, 9.6f, 0.04f, 0.29f), Ring(12, 12, 9.6f, 0.37f, 0.63f), Ring(12, 12, 9.6f, 0.71f, 0.96f)];

    // Parts that repeat around the centre of an icon. Each is drawn at an angle, which is given in full turns, clockwise from the right.

    private static IconPart EngineBlade(float angle) =>
        new([GetCirclePoint(12, 12, 2.8f, angle), GetCirclePoint(12, 12, 8, angle + 0.07f)], LineWidth, IsClosed: false);

    private static IconPart StarPoint(float angle)
    {
        return new([new(12, 12.6f), GetPoint(4.6f, -0.35f), GetPoint(10.6f, -0.25f), GetPoint(4.6f, -0.15f)], Width: 0);

        Vector2 GetPoint(float radius, float angleOffset) => GetCirclePoint(12, 12.6f, radius, angle + angleOffset);
    }

    private static IconPart GearTooth(float angle)
    {
        var (sin, cos) = (Sin(angle), Cos(angle));
        return new([GetPoint(7, 1.7f), GetPoint(10.4f, 1.2f), GetPoint(10.4f, -1.2f), GetPoint(7, -1.7f)], Width: 0);

        Vector2 GetPoint(float radius, float sideOffset) => new(12 + radius * cos - sideOffset * sin, 12 + radius * sin + sideOffset * cos);
    }
}
