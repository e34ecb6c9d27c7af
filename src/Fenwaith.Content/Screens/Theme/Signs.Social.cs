namespace Fenwaith.Content;

// Signs that only the social screens need.
public static partial class Signs
{
    public static readonly Sketch Send = new(Fill(2.5f, 3.5f, 21.5f, 12, 6.5f, 11), Fill(6.5f, 13, 21.5f, 12, 2.5f, 20.5f));
    public static readonly Sketch Search = new(Ring(10.5f, 10.5f, 6.5f), Line(15.6f, 15.6f, 20.5f, 20.5f));
    public static readonly Sketch Better = new(Fill(12, 5, 19.5f, 17, 4.5f, 17));
}
