namespace Fenwaith.Content;

// Signs that only the social screens need.
public static partial class Signs
{
    public static readonly Sketch Send = new(Fill(2.5f, 3.5f, 21.5f, 12, 6.5f, 11), Fill(6.5f, 13, 21.5f, 12, 2.5f, 20.5f));
    public static readonly Sketch Search = new(Ring(10.5f, 10.5f, 6.5f), Line(15.6f, 15.6f, 20.5f, 20.5f));
    public static readonly Sketch AddPerson = new(Disc(10, 8, 4.2f), Fill(2.4f, 20.5f, 3, 16.6f, 6.2f, 14.2f, 13.8f, 14.2f, 17, 16.6f, 17.6f, 20.5f), Line(19, 4, 19, 11), Line(15.5f, 7.5f, 22.5f, 7.5f));
    public static readonly Sketch Better = new(Fill(12, 5, 19.5f, 17, 4.5f, 17));
    public static readonly Sketch Worse = new(Fill(4.5f, 7, 19.5f, 7, 12, 19));
}
