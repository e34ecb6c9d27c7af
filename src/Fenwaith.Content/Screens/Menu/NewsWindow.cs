namespace Fenwaith.Content;

/// <summary>The window with the pages of news, which opens once after an update.</summary>
public static class NewsWindow
{
    private const float FrameWidth = 820, PageWidth = FrameWidth - 80, PageHeight = 420, ArrowSize = 70;

    [Resource("DynaUI/Windows/WindowNews")]
    internal static Node Build()
    {
        Animator[] pages =
        [
            CreatePage(Tanks.Seth, UiText.NewsHangar, UiText.NewsHangarText, isFirst: true),
            CreatePage(Tanks.Draco, UiText.NewsMaps, UiText.NewsMapsText, isFirst: false),
        ];
        Node[] currentDots = [.. pages.Select(static _ => BuildDot(Theme.PrimaryColor))];
        var news = new NewsPages
        {
            Pages = pages,
            FilledDots = currentDots,
            ButtonLeft = Buttons.BuildIconButton("Previous", IconSet.Left, size: ArrowSize),
            ButtonRight = Buttons.BuildIconButton("Next", IconSet.Right, size: ArrowSize),
            ButtonOk = Buttons.BuildPrimaryAnswerButton(UiText.Ok).Width(300),
        };
        var frame = Dialogs.BuildPlainFrame(FrameWidth,
            new Node("Pages", size: new(PageWidth, PageHeight)) { new Clip() }.Size(PageWidth, PageHeight)
                .WithChildren([.. pages.Select(static page => page.Node)]),
            BuildDots(currentDots),
            Layout.Row(news.ButtonOk.WhenClicked(news.OnClickOkButton)).Align(Alignment.Centre).Height(Buttons.AnswerButtonHeight));
        var row = Layout.Row().Gap(26).Named("News").WithChildren(
            Layout.CentreInSquare(ArrowSize, news.ButtonLeft.WhenClicked(news.RotateRight)),
            frame.Gap(18).CrossAlign(Alignment.Centre).Pad(40, 30),
            Layout.CentreInSquare(ArrowSize, news.ButtonRight.WhenClicked(news.RotateLeft)));
        return Dialogs.BuildModalWindow("WindowNews", news, row).WithChildren(Dialogs.BuildEscapeButton(news.OnClickOkButton));
    }

    /// <summary>A faint dot for each page. The dot of the current page is covered by a bright one.</summary>
    private static Node BuildDots(Node[] currentDots)
    {
        var dots = currentDots.Select(static currentDot => BuildDot(Color.White.Fade(0.3f)).WithChildren(currentDot.Fill()));
        return Layout.Row([.. dots]).Gap(14).Align(Alignment.Centre);
    }

    private static Node BuildDot(Color color) => new Node("Dot") { new RoundedPanel { Radius = 6, Color = color } }.Size(12, 12);

    private static Animator CreatePage(Tank tank, Phrase title, Phrase text, bool isFirst)
    {
        var animator = new Animator { { FramePanel.StateParameter, 2, SlideAnimations.CreateSlideOut(new(-FrameWidth, 0)) } };
        Layout.Column().Gap(14).CentreChildren().Fill().SlideFrom(new(FrameWidth, 0), animator, isVisible: isFirst).WithChildren(
            VehicleViews.BuildImage(tank, width: 380),
            Layout.Text(title, Theme.HeadFontSize, weight: FontWeight.Bold),
            Layout.BuildWrappedText(text, Theme.BodyFontSize, Theme.MutedText, alignment: Alignment.Centre).Width(620));
        return animator;
    }
}
