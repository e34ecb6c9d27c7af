namespace Fenwaith.Content;

/// <summary>Lets panels slide in from the edges of the screen and out again, whatever their position in the layout.</summary>
public static class SlideAnimations
{
    public const float SlideInSeconds = 0.22f, SlideOutSeconds = 0.16f;

    /// <summary>Offset that hides a panel beyond the right edge of the screen, including its margin and shadow.</summary>
    public static readonly Vector2 RightOfScreen = new(640, 0);
    /// <summary>Offset that hides a panel beyond the left edge of the screen.</summary>
    public static readonly Vector2 LeftOfScreen = -RightOfScreen;
    /// <summary>Offset that hides a panel above the screen.</summary>
    public static readonly Vector2 AboveScreen = new(0, 480);
    /// <summary>Offset that hides a panel below the screen.</summary>
    public static readonly Vector2 BelowScreen = -AboveScreen;

    /// <summary>
    /// Lets a panel slide in when the animation parameter "State" is set to 1, and out when it is set to 0. If a name is given, the
    /// animation with this name also slides the panel in, and the animation with the same name and " 0" at the end slides it out. A hidden
    /// panel ignores clicks and key presses.
    /// </summary>
    /// <param name="hiddenOffset">Offset of the hidden panel from its normal position.</param>
    /// <param name="animator">The animator to use, if a component already refers to it.</param>
    public static Node SlideFrom(
        this Node panel, Vector2 hiddenOffset, Animator? animator = null, string name = "", bool isVisible = false)
    {
        animator ??= new();
        animator.Add(FramePanel.StateParameter, 1, CreateSlideIn());
        animator.Add(FramePanel.StateParameter, 0, CreateSlideOut(hiddenOffset));
        panel.Area.VisualOffset = isVisible ? default : hiddenOffset;
        panel.With(new Fade { IsFadingOut = !isVisible }, animator);
        if (name == "") return panel;
        animator.Add(name, CreateSlideIn());
        animator.Add(name + " 0", CreateSlideOut(hiddenOffset));
        return panel;
    }

    /// <summary>Moves a panel from its current position to its normal position.</summary>
    public static Animation CreateSlideIn() => CreateSlide(default, SlideInSeconds, isLeaving: false);
    public static Animation CreateSlideOut(Vector2 offset) => CreateSlide(offset, SlideOutSeconds, isLeaving: true);

    /// <summary>Calls an action when the animation parameter "State" is set to a value, for example when a page opens or closes.</summary>
    public static Animator WhenState(this Animator animator, int state, Action action)
    {
        animator.Add(FramePanel.StateParameter, state, new(0, (_, _) => action()));
        return animator;
    }

    /// <summary>Shows a node enlarged and shrinks it to its normal size, each time the node is switched on.</summary>
    public static Animator CreateShrinkAnimator(float seconds) => new(autoPlay: true)
    {
        new(seconds, static (node, progress) => node.LocalScale = new(1.5f - 0.5f * MathF.Sqrt(progress))),
    };

    private static Animation CreateSlide(Vector2 targetOffset, float duration, bool isLeaving)
    {
        var startOffset = targetOffset;
        return new(duration, (panel, progress) =>
        {
            if (progress == 0) // every animation begins with 0
            {
                startOffset = panel.Area.VisualOffset; // the panel may still be moving from an earlier animation
                panel.Get<Fade>()?.IsFadingOut = isLeaving;
            }
            var remainingFraction = MathF.Pow(1 - progress, 3); // fast at first, then slower and slower
            panel.Area.VisualOffset = Vector2.Lerp(targetOffset, startOffset, remainingFraction);
        });
    }
}
