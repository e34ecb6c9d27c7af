namespace Fenwaith.Content;

/// <summary>Creates side panels of the menu, each with a title and a back button.</summary>
public static class SidePage
{
    /// <param name="name">The panel's name, one of the constants in <see cref="PanelState"/>.</param>
    /// <param name="motion">The name of the animation that shows the panel. The name of the animation that hides it also has " 0" at
    /// the end.</param>
    public static Node Build(string name, string motion, Phrase title, Action back, params ReadOnlySpan<Node> parts)
    {
        var head = Dialogs.Header(title, back).SlidesFrom(Slides.Up, out var above);
        var panel = Dialogs.SidePanel(hasWallet: false, parts).Gap(10).SlidesFrom(Slides.Right, out var beside);
        var motions = new Animator { { motion, Move(1) }, { motion + " 0", Move(0) } };
        return new Node(name).Fill().With(motions).And(head, panel);

        Animation Move(int state) => new(0, (_, _) =>
        {
            above.Set("State", state);
            beside.Set("State", state);
        });
    }
}
