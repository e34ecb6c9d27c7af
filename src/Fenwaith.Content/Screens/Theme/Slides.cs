namespace Fenwaith.Content;

/// <summary>Lets panels slide in from the edges of the screen and out again, whatever their position in the layout.</summary>
public static class Slides
{
    public const float SecondsIn = 0.22f, SecondsOut = 0.16f;

    /// <summary>Offset that hides a panel beyond the right edge of the screen, including its margin and shadow.</summary>
    public static readonly Vector2 Right = new(640, 0);
    /// <summary>Offset that hides a panel beyond the left edge of the screen.</summary>
    public static readonly Vector2 Left = -Right;
    /// <summary>Offset that hides a panel above the screen.</summary>
    public static readonly Vector2 Up = new(0, 480);
    /// <summary>Offset that hides a panel below the screen.</summary>
    public static readonly Vector2 Down = -Up;

    /// <summary>
    /// Lets a panel slide in when the animation parameter "State" is set to 1, and out when it is set to 0. If a name is given, the
    /// animation with this name also slides the panel in, and the animation with the same name and " 0" at the end slides it out. A hidden
    /// panel ignores clicks and key presses.
    /// </summary>
    /// <param name="from">Offset of the hidden panel from its normal position.</param>
    public static Node SlidesFrom(this Node panel, Vector2 from, out Animator slide, string name = "", bool isIn = false)
    {
        panel.Area.Shift = isIn ? default : from;
        panel.With(new Fade { IsFadingOut = !isIn },
            slide = new() { { "State", 1, In() }, { "State", 0, Out(from) } });
        if (name == "") return panel;
        slide.Add(name, In());
        slide.Add(name + " 0", Out(from));
        return panel;
    }

    /// <summary>Moves a panel from its current position to its normal position.</summary>
    public static Animation In() => SlideTo(default, SecondsIn, isLeaving: false);
    public static Animation Out(Vector2 to) => SlideTo(to, SecondsOut, isLeaving: true);

    /// <summary>Shows a node enlarged and shrinks it to its normal size, each time the node is switched on.</summary>
    public static Animator ShrinkIn(float seconds) => new(playsAtOnce: true)
    {
        { "", new(seconds, static (node, at) => node.LocalScale = new(1.5f - 0.5f * MathF.Sqrt(at))) },
    };

    private static Animation SlideTo(Vector2 place, float seconds, bool isLeaving)
    {
        var from = place;
        return new(seconds, (panel, share) =>
        {
            if (share == 0)
            {
                from = panel.Area.Shift; // the panel may still be moving
                panel.Get<Fade>()?.IsFadingOut = isLeaving;
            }
            panel.Area.Shift = Vector2.Lerp(place, from, MathF.Pow(1 - share, 3));
        });
    }
}
