namespace Fenwaith.Content;

/// <summary>
/// Creates the pages that cover the hangar. The component of a page is created first, with the labels and nodes that it changes. The tree
/// of the page then contains them where they are shown.
/// </summary>
internal static class Pages
{
    /// <summary>Horizontal offset from the centre of the screen to the centre of the area beside a side panel.</summary>
    public const float PreviewAreaCentreX = -(Dialogs.SidePanelWidth + Theme.ScreenMargin) / 2;

    /// <summary>A page whose panels slide in from the edges of the screen. The hangar stays visible.</summary>
    /// <param name="previewArea">The area in which the player can tap the vehicle or vehicle part in the hangar. It is active only
    /// while the page is open.</param>
    /// <param name="panels">The panels, each with the direction from which it slides in.</param>
    public static Node BuildSlidingPage(string name, HangarPage page, Node? previewArea, params ReadOnlySpan<Node> panels)
    {
        var panelAnimators = new List<Animator>();
        foreach (var panel in panels) panelAnimators.Add(panel.Get<Animator>()!);
        page.Slide.Add("State", 1, CreateStateChange(1));
        page.Slide.Add("State", 0, CreateStateChange(0));
        var pageNode = new Node(name).Fill().With(page.Slide, page);
        if (previewArea != null)
        {
            previewArea.IsOn = false;
            pageNode.Add(previewArea);
        }
        return pageNode.WithChildren(panels);

        Animation CreateStateChange(int state) => new(0, (_, _) =>
        {
            foreach (var animator in panelAnimators) animator.Set("State", state);
            previewArea?.IsOn = state == 1;
        });
    }

    /// <summary>A page of tiles over the darkened hangar. It fades in and out as a whole.</summary>
    public static Node BuildFadingPage(string name, HangarPage page, float overlayOpacity, params ReadOnlySpan<Node> children)
    {
        var fade = new Fade { FadeInSeconds = 0.16f, FadeOutSeconds = 0.12f };
        var content = new Node("Page", isOn: false) { fade, BuildDarkOverlay(overlayOpacity, blocksClicks: true) }.Fill()
            .WithChildren(children);
        page.Slide.Add("State", 1, new(0, (_, _) => Fade.Show(content)));
        page.Slide.Add("State", 0, new(0, (_, _) => Fade.Hide(content)));
        return new Node(name).Fill().With(page.Slide, page).WithChildren(content);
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
