using static Fenwaith.Content.IconShapes;

namespace Fenwaith.Content;

// Icons that only the menus need.
public static partial class IconSet
{
    public static readonly VectorIcon StrikeThrough = new(Line(3, 21, 21, 3));
    public static readonly VectorIcon Info = new(Ring(12, 12, 9), Line(12, 11, 12, 16.6f), Disc(12, 7.6f, 1.4f));

    public static readonly VectorIcon Person = new(
        Disc(12, 7.6f, 4.4f),
        Fill(3.6f, 21, 4.4f, 16.8f, 8, 14.2f, 16, 14.2f, 19.6f, 16.8f, 20.4f, 21));

    public static readonly VectorIcon Mail = new(
        Loop(3, 5.5f, 21, 5.5f, 21, 18.5f, 3, 18.5f),
        Line(3.6f, 6.4f, 12, 13, 20.4f, 6.4f));

    public static readonly VectorIcon Key = new(
        Ring(7.4f, 12, 4.4f),
        Line(11.8f, 12, 21.4f, 12, 21.4f, 16),
        Line(17, 12, 17, 15));

    public static readonly VectorIcon Compare = new(
        Line(3, 8, 19, 8),
        Line(15.4f, 4, 19.6f, 8, 15.4f, 12),
        Line(21, 16, 5, 16),
        Line(8.6f, 12, 4.4f, 16, 8.6f, 20));

    public static readonly VectorIcon Exit = new(
        Line(13.5f, 3.5f, 4, 3.5f, 4, 20.5f, 13.5f, 20.5f),
        Line(9.5f, 12, 21, 12),
        Line(17, 7.6f, 21.4f, 12, 17, 16.4f));

    public static readonly VectorIcon Diamond = new(
        Fill(12, 3, 21, 11, 12, 21.5f, 3, 11),
        Fill(12, 3, 15.4f, 11, 12, 21.5f, 8.6f, 11) with { Brightness = 0.4f });

    public static readonly VectorIcon Box = new(
        Fill(12, 2.5f, 21, 7, 12, 11.5f, 3, 7) with { Brightness = 0.35f },
        Fill(3, 8.2f, 11.4f, 12.4f, 11.4f, 21.6f, 3, 17.2f),
        Fill(21, 8.2f, 12.6f, 12.4f, 12.6f, 21.6f, 21, 17.2f) with { Brightness = -0.25f });

    public static readonly VectorIcon Refill = new(Ring(12, 12, 8, 0.06f, 0.84f), Fill(9.4f, 1.4f, 15.4f, 4.6f, 9.4f, 8));
    public static readonly VectorIcon Training = new(Ring(12, 12, 9), Ring(12, 12, 4.6f), Disc(12, 12, 1.5f));

    public static readonly VectorIcon Layout = new(
        Ring(7.5f, 15, 5),
        Disc(7.5f, 15, 1.8f),
        Disc(19, 16.5f, 3),
        Disc(17, 7.5f, 2.4f));

    public static readonly VectorIcon Film = new(Loop(3, 5, 21, 5, 21, 19, 3, 19), Fill(9.6f, 8.4f, 16, 12, 9.6f, 15.6f));

    public static readonly VectorIcon Note = new(
        Line(9, 18, 9, 5, 19.5f, 3, 19.5f, 16),
        Disc(6.6f, 18, 2.7f),
        Disc(17.1f, 16, 2.7f));
}
