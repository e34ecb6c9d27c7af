namespace Fenwaith.Content;

/// <summary>
/// Windows that open automatically in the menu: the selection of the announcer's voice, news, and messages from the developers.
/// </summary>
public static class StartWindows
{
    private const float PageWidth = 820;

    [Resource("DynaUI/Windows/WindowVoiceOverLngSel")]
    internal static Node BuildVoiceSelection()
    {
        var window = new PanelSelectVoiceLanguageuUI();
        var voices = AnnouncerVoices.All.Select(voice => Buttons.BuildSecondaryButton(voice.Name, () => window.OnClickVoice(voice.Index)));
        return Dialogs.BuildMessage("WindowVoiceOverLngSel", window, IconSet.Chat, Theme.PrimaryColor, UiText.ChooseVoice,
            Dialogs.BuildMessageText(UiText.VoicePurpose),
            Layout.Space(4),
            Layout.Column([.. voices]).Gap(10));
    }

    [Resource("DynaUI/Windows/WindowNews")]
    internal static Node BuildNews()
    {
        PanelNewsDynauUI newsPanel = null!;
        var pages = new Node("Pages", size: new(PageWidth - 80, 420)) { new Clip() }.Size(PageWidth - 80, 420).WithChildren(
            BuildPage(Tanks.Seth, UiText.NewsHangar, UiText.NewsHangarText, out var firstAnimator, isFirst: true),
            BuildPage(Tanks.Draco, UiText.NewsMaps, UiText.NewsMapsText, out var secondAnimator, isFirst: false));
        Animator[] pageAnimators = [firstAnimator, secondAnimator];
        Node[] currentDots = [.. pageAnimators.Select(static _ => BuildDot(Theme.PrimaryColor))];
        Node[] dots = [.. currentDots.Select(static currentDot => BuildDot(Color.White.Fade(0.3f)).WithChildren(currentDot.Fill()))];
        var previousButton = Buttons.BuildIconButton("Previous", IconSet.Left, () => newsPanel.RotateRight(), size: 70);
        var nextButton = Buttons.BuildIconButton("Next", IconSet.Right, () => newsPanel.RotateLeft(), size: 70);
        var okButton = Buttons.BuildPrimaryAnswerButton(UiText.Ok, () => newsPanel.OnClickOkButton()).Width(300);
        newsPanel = new()
        {
            Pages = pageAnimators,
            FilledDots = currentDots,
            ButtonLeft = previousButton,
            ButtonRight = nextButton,
            ButtonOk = okButton,
        };
        var frame = Dialogs.BuildPlainFrame(PageWidth,
            pages,
            Layout.Row(dots).Gap(14).Align(0),
            Layout.Row(okButton).Align(0).Height(Buttons.AnswerHeight));
        frame.Gap(18).CrossAlign(0).Pad(40, 30);
        var row = Layout.Row(Layout.CentreInSquare(70, previousButton), frame, Layout.CentreInSquare(70, nextButton)).Gap(26).Named("News");
        return Dialogs.BuildModalWindow("WindowNews", newsPanel, row)
            .WithChildren(Dialogs.CloseOnEscape(() => newsPanel.OnClickOkButton()));
    }

    private static Node BuildDot(Color color) => new Node("Dot") { new RoundedPanel { Radius = 6, Color = color } }.Size(12, 12);

    private static Node BuildPage(Tank tank, Phrase title, Phrase text, out Animator animator, bool isFirst)
    {
        var page = Layout.Column().Gap(14).CrossAlign(0).Align(0).Fill().WithChildren(
            UiElements.BuildVehicleImage(tank, 380),
            Layout.Text(title, Theme.HeadFontSize, weight: FontWeight.Bold),
            Layout.BuildWrappedText(text, Theme.BodyFontSize, Theme.MutedText, alignment: 0).Width(620));
        page.SlideFrom(new(PageWidth, 0), out animator, isVisible: isFirst);
        animator.Add("State", 2, SlideAnimations.CreateSlideOut(new(-PageWidth, 0)));
        return page;
    }

    [Resource("DynaUI/Windows/WindowBackendMessage")]
    internal static Node BuildDeveloperMessage()
    {
        WindowBackendMessageuUI window = null!;
        var textLabel = Frames.CreateLabel("", Theme.BodyFontSize, Theme.MutedText).WithWrapping();
        var readMoreButton = Buttons.BuildAnswerButton(UiText.ReadMore, () => window.OnClickMoreButton());
        window = new() { InfoLabel = textLabel, MoreButton = readMoreButton };
        var message = Dialogs.BuildMessage("WindowBackendMessage", window, IconSet.Mail, Theme.PrimaryColor, UiText.DeveloperMessage,
            Layout.Text(textLabel),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(readMoreButton, Buttons.BuildPrimaryAnswerButton(UiText.Ok, window.OnClickCloseButton)));
        return message.WithChildren(Dialogs.CloseOnEscape(window.OnClickCloseButton));
    }
}
