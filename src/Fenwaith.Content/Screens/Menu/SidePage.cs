namespace Fenwaith.Content;

/// <summary>Creates side panels of the menu, each with a title and a back button.</summary>
public static class SidePage
{
    /// <param name="name">The panel's name, one of the constants in <see cref="PanelState"/>.</param>
    /// <param name="animationName">Name of the animation that shows the panel. With " 0" at the end, it hides the panel.</param>
    public static Node Build(string name, string animationName, Phrase title, Action goBack, params ReadOnlySpan<Node> children)
    {
        Node[] panels =
        [
            Pages.BuildHeader(title, goBack).SlideFrom(SlideAnimations.AboveScreen),
            Pages.BuildSidePanel(hasBalances: false, children).Gap(10).SlideFrom(SlideAnimations.RightOfScreen),
        ];
        var pageAnimator = new Animator { { animationName, CreateStateChange(1) }, { animationName + " 0", CreateStateChange(0) } };
        return new Node(name).Fill().With(pageAnimator).WithChildren(panels);

        Animation CreateStateChange(int state) => new(0, (_, _) =>
        {
            foreach (var panel in panels) panel.Get<Animator>()!.Set("State", state);
        });
    }
}
