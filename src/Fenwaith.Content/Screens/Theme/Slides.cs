namespace Fenwaith.Content;

/// <summary>Lets panels slide in from the edge of the screen and out again, wherever the layout has placed them.</summary>
public static class Slides
{
    public const float SecondsIn = 0.22f, SecondsOut = 0.16f;

    /// <summary>
    /// Offsets of hidden panels, far enough for a side panel with margin and shadow, and for a panel at the top or bottom.
    /// </summary>
    public static readonly Vector2 Right = new(640, 0), Left = -Right, Up = new(0, 480), Down = -Up;

    /// <summary>
    /// Lets a panel slide in when "State" is set to 1, and out when it is set to 0. If a name is given, playing that motion also slides it
    /// in, and the same name with " 0" slides it out. A hidden panel reacts to neither clicks nor keys.
    /// </summary>
    /// <param name="from">Offset of the hidden panel from its normal position.</param>
    public static Node SlidesFrom(this Node panel, Vector2 from, out Animator slide, string name = "", bool isIn = false)
    {
        panel.Area.Shift = isIn ? default : from;
        panel.With(new Fade { IsFadingOut = !isIn }, slide = new() { { "State", 1, In() }, { "State", 0, Out(from) } });
        if (name == "") return panel;
        slide.Add(name, In());
        slide.Add(name + " 0", Out(from));
        return panel;
    }

    /// <summary>Moves a panel from its current position to its normal one.</summary>
    public static Animation In() => To(default, SecondsIn, isLeaving: false);
    public static Animation Out(Vector2 to) => To(to, SecondsOut, isLeaving: true);

    /// <summary>Lets a part appear large and shrink to its size, whenever its node is switched on.</summary>
    public static Animator ShrinkIn(float seconds) => new(playsAtOnce: true)
    {
        { "", new(seconds, static (node, at) => node.LocalScale = new(1.5f - 0.5f * MathF.Sqrt(at))) },
    };

    private static Animation To(Vector2 place, float seconds, bool isLeaving)
    {
        var from = place;
        return new(seconds, (panel, share) =>
        {
            if (share == 0)
            {
                from = panel.Area.Shift; // it may still be moving
                panel.Get<Fade>()?.IsFadingOut = isLeaving;
            }
            panel.Area.Shift = Vector2.Lerp(place, from, MathF.Pow(1 - share, 3));
        });
    }
}
