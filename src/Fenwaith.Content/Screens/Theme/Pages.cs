namespace Fenwaith.Content;

/// <summary>Creates the pages that cover the hangar, with what they share: headers, side panels and preview areas.</summary>
public static class Pages
{
    public const float SidePanelWidth = 540, HeaderHeight = 52;

    public const float ContentTop = 108; // from the top of the screen to the content below a page's header

    /// <summary>Horizontal offset from the centre of the screen to the middle of the area beside a side panel.</summary>
    public const float PreviewAreaCentreX = -(SidePanelWidth + Theme.ScreenMargin) / 2;

    /// <summary>A page whose panels slide in from the edges of the screen. The hangar stays visible.</summary>
    /// <param name="previewArea">The area in which the player can tap what the hangar shows, while the page is open.</param>
    /// <param name="panels">The panels, each prepared with <see cref="SlideAnimations.SlideFrom"/>.</param>
    public static Node BuildSlidingPage(string name, HangarPage page, Node? previewArea, params ReadOnlySpan<Node> panels)
    {
        var slidingPanels = panels.ToArray();
        foreach (var state in new[] { SlideAnimations.Visible, SlideAnimations.Hidden }) page.Slide.WhenState(state, () => SlideTo(state));
        var pageNode = new Node(name).Fill().With(page.Slide, page);
        if (previewArea != null)
        {
            previewArea.IsOn = false;
            pageNode.Add(previewArea);
        }
        return pageNode.WithChildren(panels);

        void SlideTo(int state)
        {
            foreach (var panel in slidingPanels) panel.SlideTo(state);
            previewArea?.IsOn = state == SlideAnimations.Visible;
        }
    }

    /// <summary>A page of tiles over the darkened hangar. It fades in and out as a whole.</summary>
    public static Node BuildFadingPage(string name, HangarPage page, float overlayOpacity, params ReadOnlySpan<Node> children)
    {
        var fade = new Fade { FadeInSeconds = 0.16f, FadeOutSeconds = 0.12f };
        var content = new Node("Page", isOn: false) { fade, Backdrops.BuildDarkOverlay(overlayOpacity, blocksClicks: true) }.Fill()
            .WithChildren(children);
        page.Slide.WhenState(SlideAnimations.Visible, () => Fade.Show(content)).WhenState(SlideAnimations.Hidden, () => Fade.Hide(content));
        return new Node(name).Fill().With(page.Slide, page).WithChildren(content);
    }

    /// <summary>The free area left of the side panel, where the player can tap and drag what the page is about.</summary>
    public static Node BuildPreviewArea(Action<int> onSwiped, Action? onTapped = null)
    {
        const float leftMargin = 120, bottomMargin = 120, topMargin = 110;
        var button = new Button();
        var area = new Node("Thing") { button, new SwipeArea { Area = button, Swipe = onSwiped, Tap = onTapped } }.Fill();
        area.Area.OffsetLow = new(leftMargin, bottomMargin);
        area.Area.OffsetHigh = new(-SidePanelWidth - Theme.ScreenMargin, -topMargin);
        return area;
    }

    /// <summary>The header of a page, in the upper left corner: a back button and the page's title.</summary>
    public static Node BuildHeader(Phrase title, Action goBack) =>
        BuildHeader(Labels.CreateLabel(title, Theme.TitleFontSize, weight: FontWeight.SemiBold, hasOutline: true), goBack);

    public static Node BuildHeader(Label title, Action goBack) =>
        Layout.Row().Gap(18).PinToCorner(PinPoint.TopLeft).Named("Head").WithChildren(
            Buttons.BuildIconButton("Back", IconSet.Left, goBack, HeaderHeight).WithShortcut(Key.Escape),
            Layout.Text(title));

    /// <summary>A panel along the right side of the screen, with details about what is shown beside it.</summary>
    /// <param name="hasBalances">Whether the page shows the player's coins and gold above the panel, which leaves space for them.</param>
    public static Node BuildSidePanel(bool hasBalances, params ReadOnlySpan<Node> children)
    {
        var panel = Layout.Column(children).Gap(20).Pad(30, 28).With(Frames.CreatePanel()).Named("SidePanel");
        return panel.PinToSide(isRight: true, SidePanelWidth, topMargin: hasBalances ? ContentTop : Theme.ScreenMargin);
    }
}
