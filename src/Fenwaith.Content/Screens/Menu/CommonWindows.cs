namespace Fenwaith.Content;

/// <summary>Windows that can open in any scene.</summary>
public static class CommonWindows
{
    [Resource("DynaUI/Windows/WindowConfirmExitApp")]
    internal static Node BuildExitConfirmation()
    {
        var window = new WindowConfirmExitApp();
        var question = SystemMessages.Quit;
        var message = Dialogs.Message("WindowConfirmExitApp", window, IconSet.Exit, Theme.Action, question.Title,
            Dialogs.MessageText(question.Text),
            Layout.Space(4),
            Dialogs.AnswerButtons(
                Buttons.Answer(question.NoLabel!, window.OnClickResumeButton),
                Buttons.PrimaryAnswer(question.YesLabel!, window.OnClickExitButton)));
        return message.WithChildren(Dialogs.CloseOnEscape(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowConnecting")]
    internal static Node BuildConnecting()
    {
        var window = new WindowConnecting();
        var texts = SystemMessages.Connecting;
        var message = Dialogs.Message("WindowConnecting", window, IconSet.Clock, Theme.MutedText, texts.Title,
            UiElements.LoadingIndicator(),
            Dialogs.AnswerButtons(Buttons.Answer(texts.NoLabel!, window.OnClickCancelButton)));
        return message.WithChildren(Dialogs.CloseOnEscape(window.OnClickCancelButton));
    }

    [Resource("DynaUI/Windows/WindowTurnOnNet")]
    internal static Node BuildNoInternet()
    {
        var window = new WindowTurnOnNet();
        var message = Dialogs.Message("WindowTurnOnNet", window, IconSet.Warning, Theme.Bad, UiText.NoConnection,
            Dialogs.MessageText(UiText.CheckConnection),
            Layout.Space(4),
            Dialogs.AnswerButtons(Buttons.PrimaryAnswer(UiText.Ok, window.OnClickOkButton)));
        return message.WithChildren(Dialogs.CloseOnEscape(window.OnClickOkButton));
    }
}
