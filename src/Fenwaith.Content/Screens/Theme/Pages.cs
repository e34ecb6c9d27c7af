namespace Fenwaith.Content;

/// <summary>
/// Creates the pages that cover the hangar. The component of a page is created first, with the labels and nodes that it changes. The tree
/// of the page then contains them where they are shown.
/// </summary>
public static class Pages
{
    public const float SidePanelWidth = 540, HeaderHeight = 52;

    /// <summary>Distance from the top of the screen to the content below a page's header.</summary>
    public const float ContentTop = 108;

    /// <summary>Horizontal offset from the centre of the screen to the centre of the area beside a side panel.</summary>
    public const float PreviewAreaCentreX = -(SidePanelWidth + Theme.ScreenMargin) / 2;

    private const int ClosedState = 0, OpenState = 1; // those that a page sets

    /// <summary>A page whose panels slide in from the edges of the screen. The hangar stays visible.</summary>
    /// <param name="previewArea">The area in which the player can tap the vehicle or vehicle part in the hangar. It is active only
    /// while the page is open.</param>
    /// <param name="panels">The panels, each with the direction from which it slides in.</param>
    public static Node BuildSlidingPage(string name, HangarPage page, Node? previewArea, params ReadOnlySpan<Node> panels)
    {
        var panelAnimators = new List<Animator>();
        foreach (var panel in panels) panelAnimators.Add(panel.Get<Animator>()!);
        page.Slide.Add(FramePanel.StateParameter, OpenState, CreateStateChange(OpenState));
        page.Slide.Add(FramePanel.StateParameter, ClosedState, CreateStateChange(ClosedState));
        var pageNode = new Node(name).Fill().With(page.Slide, page);
        if (previewArea != null)
        {
            previewArea.IsOn = false;
            pageNode.Add(previewArea);
        }
        return pageNode.WithChildren(panels);

        Animation CreateStateChange(int state) => new(0, (_, _) =>
        {
            foreach (var animator in panelAnimators) animator.Set(FramePanel.StateParameter, state);
            previewArea?.IsOn = state == OpenState;
        });
    }

    /// <summary>A page of tiles over the darkened hangar. It fades in and out as a whole.</summary>
    public static Node BuildFadingPage(string name, HangarPage page, float overlayOpacity, params ReadOnlySpan<Node> children)
    {
        var fade = new Fade { FadeInSeconds = 0.16f, FadeOutSeconds = 0.12f };
        var content = new Node("Page", isOn: false) { fade, Backdrops.BuildDarkOverlay(overlayOpacity, blocksClicks: true) }.Fill()
            .WithChildren(children);
        page.Slide.Add(FramePanel.StateParameter, OpenState, new(0, (_, _) => Fade.Show(content)));
        page.Slide.Add(FramePanel.StateParameter, ClosedState, new(0, (_, _) => Fade.Hide(content)));
        return new Node(name).Fill().With(page.Slide, page).WithChildren(content);
    }

    /// <summary>
    /// The free area left of the side panel, where the player can tap and drag the vehicle or vehicle part that the page is about.
    /// </summary>
    public static Node BuildPreviewArea(Action<int> onSwiped, Action? onTapped = null)
    {
        var button = new Button();
        var area = new Node("Thing") { button, new SwipeArea { Area = button, Swipe = onSwiped, Tap = onTapped } }.Fill();
        area.Area.OffsetLow = new(120, 120);
        area.Area.OffsetHigh = new(-SidePanelWidth - Theme.ScreenMargin, -110);
        return area;
    }

    /// <summary>The header of a page, in the upper left corner: a back button and the page's title.</summary>
    public static Node BuildHeader(Phrase title, Action goBack) =>
        BuildHeader(Labels.CreateLabel(title, Theme.TitleFontSize, weight: FontWeight.SemiBold, hasOutline: true), goBack);

    /// <summary>The header of a page whose title changes.</summary>
    public static Node BuildHeader(Label title, Action goBack) =>
        Layout.Row().Gap(18).PinToCorner(PinPoint.TopLeft).Named("Head").WithChildren(
            Buttons.BuildIconButton("Back", IconSet.Left, goBack, HeaderHeight).WithShortcut(Key.Escape),
            Layout.Text(title));

    /// <summary>A panel along the right side of the screen, with details about the vehicle or item that is shown beside it.</summary>
    /// <param name="hasBalances">Whether the player's coins and gold are shown above the panel.</param>
    public static Node BuildSidePanel(bool hasBalances, params ReadOnlySpan<Node> children)
    {
        var panel = Layout.Column(children).Gap(20).Pad(30, 28).With(Frames.CreatePanel()).Named("SidePanel");
        return panel.PinToSide(isRight: true, SidePanelWidth, topMargin: hasBalances ? ContentTop : Theme.ScreenMargin);
    }
}
