namespace Fenwaith.Content;

/// <summary>Windows that can open in any scene.</summary>
public static class CommonWindows
{
    [Resource("DynaUI/Windows/WindowConfirmExitApp")]
    internal static Node ConfirmExit()
    {
        var window = new WindowConfirmExitApp();
        var question = SystemMessages.Quit;
        var message = Dialogs.Message("WindowConfirmExitApp", window, IconSet.Exit, Theme.Action, question.Title,
            Dialogs.MessageText(question.Text),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Answer(question.No!, window.OnClickResumeButton),
                Buttons.MainAnswer(question.Yes!, window.OnClickExitButton)));
        return message.And(Dialogs.CloseOnEscape(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowConnecting")]
    internal static Node Connecting()
    {
        var window = new WindowConnecting();
        var words = SystemMessages.Connecting;
        var message = Dialogs.Message("WindowConnecting", window, IconSet.Clock, Theme.Soft, words.Title,
            Parts.Waiting(),
            Dialogs.Answers(Buttons.Answer(words.No!, window.OnClickCancelButton)));
        return message.And(Dialogs.CloseOnEscape(window.OnClickCancelButton));
    }

    [Resource("DynaUI/Windows/WindowTurnOnNet")]
    internal static Node NoInternet()
    {
        var window = new WindowTurnOnNet();
        var message = Dialogs.Message("WindowTurnOnNet", window, IconSet.Warning, Theme.Bad, Words.NoConnection,
            Dialogs.MessageText(Words.CheckConnection),
            Kit.Space(4),
            Dialogs.Answers(Buttons.MainAnswer(Words.Ok, window.OnClickOkButton)));
        return message.And(Dialogs.CloseOnEscape(window.OnClickOkButton));
    }
}
