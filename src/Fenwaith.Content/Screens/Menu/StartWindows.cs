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
        Node[] currentDots = [BuildDot(Theme.PrimaryColor), BuildDot(Theme.PrimaryColor)];
        var news = new PanelNewsDynauUI
        {
            Pages =
            [
                CreatePage(Tanks.Seth, UiText.NewsHangar, UiText.NewsHangarText, isFirst: true),
                CreatePage(Tanks.Draco, UiText.NewsMaps, UiText.NewsMapsText, isFirst: false),
            ],
            FilledDots = currentDots,
            ButtonLeft = Buttons.BuildIconButton("Previous", IconSet.Left, size: 70),
            ButtonRight = Buttons.BuildIconButton("Next", IconSet.Right, size: 70),
            ButtonOk = Buttons.BuildPrimaryAnswerButton(UiText.Ok).Width(300),
        };
        var dots = currentDots.Select(static currentDot => BuildDot(Color.White.Fade(0.3f)).WithChildren(currentDot.Fill()));
        var frame = Dialogs.BuildPlainFrame(PageWidth,
            new Node("Pages", size: new(PageWidth - 80, 420)) { new Clip() }.Size(PageWidth - 80, 420)
                .WithChildren([.. news.Pages.Select(static page => page.Node)]),
            Layout.Row([.. dots]).Gap(14).Align(Alignment.Centre),
            Layout.Row(news.ButtonOk.WhenClicked(news.OnClickOkButton)).Align(Alignment.Centre).Height(Buttons.AnswerHeight));
        var row = Layout.Row().Gap(26).Named("News").WithChildren(
            Layout.CentreInSquare(70, news.ButtonLeft.WhenClicked(news.RotateRight)),
            frame.Gap(18).CrossAlign(Alignment.Centre).Pad(40, 30),
            Layout.CentreInSquare(70, news.ButtonRight.WhenClicked(news.RotateLeft)));
        return Dialogs.BuildModalWindow("WindowNews", news, row).WithChildren(Dialogs.CloseOnEscape(news.OnClickOkButton));
    }

    private static Node BuildDot(Color color) => new Node("Dot") { new RoundedPanel { Radius = 6, Color = color } }.Size(12, 12);

    /// <returns>The animator that shows and hides the page.</returns>
    private static Animator CreatePage(Tank tank, Phrase title, Phrase text, bool isFirst)
    {
        var animator = new Animator { { "State", 2, SlideAnimations.CreateSlideOut(new(-PageWidth, 0)) } };
        Layout.Column().Gap(14).CentreChildren().Fill().SlideFrom(new(PageWidth, 0), animator, isVisible: isFirst)
            .WithChildren(
            VehicleViews.BuildImage(tank, 380),
            Layout.Text(title, Theme.HeadFontSize, weight: FontWeight.Bold),
            Layout.BuildWrappedText(text, Theme.BodyFontSize, Theme.MutedText, alignment: Alignment.Centre).Width(620));
        return animator;
    }

    [Resource("DynaUI/Windows/WindowBackendMessage")]
    internal static Node BuildDeveloperMessage()
    {
        var window = new WindowBackendMessageuUI
        {
            InfoLabel = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText).WithWrapping(),
            MoreButton = Buttons.BuildAnswerButton(UiText.ReadMore),
        };
        var message = Dialogs.BuildMessage("WindowBackendMessage", window, IconSet.Mail, Theme.PrimaryColor, UiText.DeveloperMessage,
            Layout.Text(window.InfoLabel),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                window.MoreButton.WhenClicked(window.OnClickMoreButton),
                Buttons.BuildPrimaryAnswerButton(UiText.Ok, window.OnClickCloseButton)));
        return message.WithChildren(Dialogs.CloseOnEscape(window.OnClickCloseButton));
    }
}
