namespace Fenwaith.Content;

/// <summary>A side panel of the menu, with a back button and its title.</summary>
public static class SidePage
{
    /// <param name="name">The panel's name in PanelState.</param>
    /// <param name="motion">Name of the motion that shows the panel. The same name with " 0" hides it.</param>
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
