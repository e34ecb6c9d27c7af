namespace Fenwaith.Content;

/// <summary>
/// Creates the pages that cover the hangar. A page is hidden until its controller sets the animation parameter "State" to 1.
/// </summary>
internal static class Pages
{
    /// <summary>Horizontal offset from the centre of the screen to the centre of the area beside a side panel.</summary>
    public const float PreviewAreaCentreX = -(Dialogs.SidePanelWidth + Theme.ScreenMargin) / 2;

    /// <summary>A page whose panels slide in from the edges of the screen. The hangar stays visible.</summary>
    /// <param name="panelAnimators">The animators of the panels that slide in.</param>
    /// <param name="previewArea">The area in which the player can tap the vehicle or vehicle part in the hangar. It is active only
    /// while the page is open.</param>
    public static Node BuildSlidingPage(
        string name, out Animator pageAnimator, ReadOnlySpan<Animator> panelAnimators, Node? previewArea,
        params ReadOnlySpan<Node> children)
    {
        var animators = panelAnimators.ToArray();
        pageAnimator = new() { { "State", 1, CreateStateChange(1) }, { "State", 0, CreateStateChange(0) } };
        var page = new Node(name).Fill().With(pageAnimator);
        if (previewArea != null)
        {
            previewArea.IsOn = false;
            page.Add(previewArea);
        }
        return page.WithChildren(children);

        Animation CreateStateChange(int state) => new(0, (_, _) =>
        {
            foreach (var animator in animators) animator.Set("State", state);
            previewArea?.IsOn = state == 1;
        });
    }

    /// <summary>A page of tiles over the darkened hangar. It fades in and out as a whole.</summary>
    public static Node BuildFadingPage(string name, out Animator pageAnimator, float overlayOpacity, params ReadOnlySpan<Node> children)
    {
        var fade = new Fade { FadeInSeconds = 0.16f, FadeOutSeconds = 0.12f };
        var page = new Node("Page", isOn: false) { fade, BuildDarkOverlay(overlayOpacity, blocksClicks: true) }.Fill()
            .WithChildren(children);
        pageAnimator = new()
        {
            { "State", 1, new(0, (_, _) => Fade.Show(page)) },
            { "State", 0, new(0, (_, _) => Fade.Hide(page)) },
        };
        return new Node(name).Fill().With(pageAnimator).WithChildren(page);
    }

    /// <param name="blocksClicks">Whether the overlay blocks clicks on anything behind it.</param>
    public static Node BuildDarkOverlay(float opacity, bool blocksClicks = false)
    {
        var background = new RoundedPanel { Radius = 0, Color = ((Color)0x0A101C).Fade(opacity), BlocksPointer = blocksClicks };
        var overlay = Frames.CreateStretchedNode("Veil", background);
        overlay.Area.Stretch(margin: -60);
        return overlay;
    }

    /// <summary>
    /// The free area left of the side panel, where the player can tap and drag the vehicle or vehicle part that the page is about.
    /// </summary>
    public static Node BuildPreviewArea(Action<int> onSwiped, Action? onTapped = null)
    {
        var button = new Button();
        var area = new Node("Thing") { button, new SwipeArea { Area = button, Swipe = onSwiped, Tap = onTapped } }.Fill();
        area.Area.OffsetLow = new(120, 120);
        area.Area.OffsetHigh = new(-Dialogs.SidePanelWidth - Theme.ScreenMargin, -110);
        return area;
    }
}
