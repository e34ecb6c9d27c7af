namespace Fenwaith.Content;

/// <summary>Windows that the menu opens by itself, for the announcer's voice and for news.</summary>
public static class StartWindows
{
    [Resource("DynaUI/Windows/WindowVoiceOverLngSel")]
    internal static Node BuildVoiceSelection()
    {
        var window = new VoiceSelection();
        var voices = AnnouncerVoices.All.Select(voice => Buttons.BuildSecondaryButton(voice.Name, () => window.OnClickVoice(voice.Index)));
        return Dialogs.BuildMessage("WindowVoiceOverLngSel", window, IconSet.Chat, Theme.PrimaryColor, UiText.ChooseVoice,
            Dialogs.BuildMessageText(UiText.VoicePurpose),
            Layout.Space(4),
            Layout.Column([.. voices]).Gap(10));
    }

    [Resource("DynaUI/Windows/WindowBackendMessage")]
    internal static Node BuildDeveloperMessage()
    {
        var window = new ServerMessageWindow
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
        return message.WithChildren(Dialogs.BuildEscapeButton(window.OnClickCloseButton));
    }
}
