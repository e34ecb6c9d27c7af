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
        var pageAnimator = new Animator
        {
            { animationName, CreateSlide(SlideAnimations.Visible) },
            { animationName + " 0", CreateSlide(SlideAnimations.Hidden) },
        };
        return new Node(name).Fill().With(pageAnimator).WithChildren(panels);

        Animation CreateSlide(int state) => new(0, (_, _) => Array.ForEach(panels, panel => panel.SlideTo(state)));
    }
}
