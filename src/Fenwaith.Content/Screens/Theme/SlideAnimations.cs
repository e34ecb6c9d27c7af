namespace Fenwaith.Content;

/// <summary>Lets panels slide in from the edges of the screen and out again, whatever their position in the layout.</summary>
public static class SlideAnimations
{
    public const float SlideInSeconds = 0.22f, SlideOutSeconds = 0.16f;
    public const int Hidden = 0, Visible = 1; // values of the animation parameter "State"

    // Offsets that hide a panel beyond an edge of the screen, including its margin and shadow
    public static readonly Vector2 RightOfScreen = new(640, 0), LeftOfScreen = -RightOfScreen;
    public static readonly Vector2 AboveScreen = new(0, 480), BelowScreen = -AboveScreen;

    /// <summary>Lets a panel slide in or out when the parameter "State" becomes Visible or Hidden. Hidden panels ignore input.</summary>
    /// <param name="hiddenOffset">Offset of the hidden panel from its normal position.</param>
    /// <param name="animator">The animator to use, if a component already refers to it.</param>
    /// <param name="name">Name of an animation that also slides the panel in. With " 0" at the end, it slides the panel out.</param>
    public static Node SlideFrom(
        this Node panel, Vector2 hiddenOffset, Animator? animator = null, string name = "", bool isVisible = false)
    {
        animator ??= new();
        animator.Add(FramePanel.StateParameter, Visible, CreateSlideIn());
        animator.Add(FramePanel.StateParameter, Hidden, CreateSlideOut(hiddenOffset));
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
        var callAction = new Animation(0, (_, _) => action()); // ends at once
        animator.Add(FramePanel.StateParameter, state, callAction);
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
