using static Fenwaith.Content.IconShapes;

namespace Fenwaith.Content;

// Icons that only the social screens need.
public static partial class IconSet
{
    public static readonly VectorIcon Send = new(
        Fill(2.5f, 3.5f, 21.5f, 12, 6.5f, 11),
        Fill(6.5f, 13, 21.5f, 12, 2.5f, 20.5f));

    public static readonly VectorIcon Search = new(Ring(10.5f, 10.5f, 6.5f), Line(15.6f, 15.6f, 20.5f, 20.5f));
    public static readonly VectorIcon TrendUp = new(Fill(12, 5, 19.5f, 17, 4.5f, 17));
    public static readonly VectorIcon TrendDown = new(Fill(12, 19, 4.5f, 7, 19.5f, 7));

    /// <summary>The symbol for recruiters: clan members who can invite other players.</summary>
    public static readonly VectorIcon Recruiter = new(
        Disc(9, 8, 4),
        Fill(2, 20, 2.6f, 16.4f, 5.6f, 14, 12.4f, 14, 15.4f, 16.4f, 16, 20),
        Line(19, 5, 19, 12),
        Line(15.5f, 8.5f, 22.5f, 8.5f));
}
