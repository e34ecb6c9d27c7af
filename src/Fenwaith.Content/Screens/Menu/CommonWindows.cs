namespace Fenwaith.Content;

/// <summary>Windows that can open in any scene.</summary>
public static class CommonWindows
{
    [Resource("DynaUI/Windows/WindowConfirmExitApp")]
    internal static Node BuildExitConfirmation()
    {
        var window = new WindowConfirmExitApp();
        var question = SystemMessages.Quit;
        var message = Dialogs.BuildMessage("WindowConfirmExitApp", window, IconSet.Exit, Theme.PrimaryColor, question.Title,
            Dialogs.BuildMessageText(question.Text),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(question.NoLabel!, window.OnClickResumeButton),
                Buttons.BuildPrimaryAnswerButton(question.YesLabel!, window.OnClickExitButton)));
        return message.WithChildren(Dialogs.BuildEscapeButton(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowConnecting")]
    internal static Node BuildConnecting()
    {
        var window = new WindowConnecting();
        var texts = SystemMessages.Connecting;
        var message = Dialogs.BuildMessage("WindowConnecting", window, IconSet.Clock, Theme.MutedText, texts.Title,
            ProgressBars.BuildLoadingIndicator(),
            Dialogs.BuildAnswerButtons(Buttons.BuildAnswerButton(texts.NoLabel!, window.OnClickCancelButton)));
        return message.WithChildren(Dialogs.BuildEscapeButton(window.OnClickCancelButton));
    }

    [Resource("DynaUI/Windows/WindowTurnOnNet")]
    internal static Node BuildNoInternet()
    {
        var window = new WindowTurnOnNet();
        var message = Dialogs.BuildMessage("WindowTurnOnNet", window, IconSet.Warning, Theme.DangerColor, UiText.NoConnection,
            Dialogs.BuildMessageText(UiText.CheckConnection),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(Buttons.BuildPrimaryAnswerButton(UiText.Ok, window.OnClickOkButton)));
        return message.WithChildren(Dialogs.BuildEscapeButton(window.OnClickOkButton));
    }
}
