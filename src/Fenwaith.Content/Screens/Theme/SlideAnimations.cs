namespace Fenwaith.Content;

/// <summary>Lets panels slide in from the edges of the screen and out again, whatever their position in the layout.</summary>
public static class SlideAnimations
{
    public const int Hidden = 0, Visible = 1; // values of the animation parameter "State"

    // Offsets that hide a panel beyond an edge of the screen, including its margin and shadow
    public static readonly Vector2 RightOfScreen = new(640, 0), LeftOfScreen = -RightOfScreen;
    public static readonly Vector2 AboveScreen = new(0, 480), BelowScreen = -AboveScreen;

    /// <summary>Lets a panel slide when the parameter "State" changes. Hidden panels ignore input.</summary>
    /// <param name="hiddenOffset">Offset of the hidden panel from its normal position.</param>
    /// <param name="animator">The animator to use, if a component already refers to it.</param>
    public static Node SlideFrom(this Node panel, Vector2 hiddenOffset, Animator? animator = null, bool isVisible = false)
    {
        animator ??= new();
        animator.Add(FramePanel.StateParameter, Visible, CreateSlide(targetOffset: default, seconds: 0.22f, isLeaving: false));
        animator.Add(FramePanel.StateParameter, Hidden, CreateSlideOut(hiddenOffset));
        panel.Area.VisualOffset = isVisible ? default : hiddenOffset;
        return panel.With(new Fade { IsFadingOut = !isVisible }, animator);
    }

    /// <summary>Lets a panel that was prepared with SlideFrom become Visible or Hidden.</summary>
    public static void SlideTo(this Node panel, int state) => panel.Get<Animator>()!.Set(FramePanel.StateParameter, state);

    public static Animation CreateSlideOut(Vector2 hiddenOffset) => CreateSlide(hiddenOffset, seconds: 0.16f, isLeaving: true);

    /// <summary>Calls an action when the animation parameter "State" is set to a value.</summary>
    public static Animator WhenState(this Animator animator, int state, Action action)
    {
        var callAction = new Animation(0, (_, _) => action()); // ends at once
        animator.Add(FramePanel.StateParameter, state, callAction);
        return animator;
    }

    /// <summary>Moves a panel from its current position to an offset, and fades it in or out meanwhile.</summary>
    private static Animation CreateSlide(Vector2 targetOffset, float seconds, bool isLeaving)
    {
        var startOffset = Vector2.Zero; // set when the animation begins
        return new(seconds, (panel, progress) =>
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
