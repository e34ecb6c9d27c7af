namespace Fenwaith.Content;

/// <summary>Panels that come from their edge and go back there, wherever the layout has hung them.</summary>
public static class Slides
{
    public const float SecondsIn = 0.22f, SecondsOut = 0.16f;

    /// <summary>Enough for a side panel with its margin and shadow, and for one above or below.</summary>
    public static readonly Vector2 Right = new(640, 0), Left = -Right, Up = new(0, 480), Down = -Up;

    /// <summary>
    /// Lets a panel slide by the number "State" (1 in, 0 out), and by name where one is given: that name brings it in, the same with " 0"
    /// takes it out. While it is away it is neither pressed nor heard.
    /// </summary>
    /// <param name="from">Where it waits, seen from its place.</param>
    public static Node SlidesFrom(this Node panel, Vector2 from, out Motions slide, string name = "", bool isIn = false)
    {
        panel.Area.Shift = isIn ? default : from;
        panel.With(new Fade { IsLeaving = !isIn }, slide = new() { { "State", 1, In() }, { "State", 0, Out(from) } });
        if (name == "") return panel;
        slide.Add(name, In());
        slide.Add(name + " 0", Out(from));
        return panel;
    }

    /// <summary>Comes to its place from wherever it is.</summary>
    public static Motion In() => To(default, SecondsIn, isLeaving: false);
    public static Motion Out(Vector2 to) => To(to, SecondsOut, isLeaving: true);

    /// <summary>For what appears large and shrinks to its size, whenever its node comes on.</summary>
    public static Motions FromFront(float seconds) => new(playsAtOnce: true)
    {
        { "", new(seconds, static (node, at) => node.LocalScale = new(1.5f - 0.5f * MathF.Sqrt(at))) },
    };

    private static Motion To(Vector2 place, float seconds, bool isLeaving)
    {
        var from = place;
        return new(seconds, (panel, share) =>
        {
            if (share == 0)
            {
                from = panel.Area.Shift; // it may still be on its way
                panel.Get<Fade>()?.IsLeaving = isLeaving;
            }
            panel.Area.Shift = Vector2.Lerp(place, from, MathF.Pow(1 - share, 3));
        });
    }
}
