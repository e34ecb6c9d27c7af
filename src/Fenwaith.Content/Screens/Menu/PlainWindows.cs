namespace Fenwaith.Content;

/// <summary>Windows that can open in any scene.</summary>
public static class PlainWindows
{
    [Resource("DynaUI/Windows/WindowConfirmExitApp")]
    internal static Node ConfirmExit()
    {
        var window = new WindowConfirmExitApp();
        var question = SystemMessages.Quit;
        var message = Dialogs.Message("WindowConfirmExitApp", window, Signs.Exit, Theme.Action, question.Title,
            Dialogs.Says(question.Text),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Answer(question.No!, window.OnClickResumeButton),
                Buttons.MainAnswer(question.Yes!, window.OnClickExitButton)));
        return message.And(Dialogs.Escape(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowConnecting")]
    internal static Node Connecting()
    {
        var window = new WindowConnecting();
        var words = SystemMessages.Connecting;
        var message = Dialogs.Message("WindowConnecting", window, Signs.Clock, Theme.Soft, words.Title,
            Parts.Waiting(),
            Dialogs.Answers(Buttons.Answer(words.No!, window.OnClickCancelButton)));
        return message.And(Dialogs.Escape(window.OnClickCancelButton));
    }

    [Resource("DynaUI/Windows/WindowTurnOnNet")]
    internal static Node TurnOnNet()
    {
        var window = new WindowTurnOnNet();
        var message = Dialogs.Message("WindowTurnOnNet", window, Signs.Warning, Theme.Bad, Words.NoConnection,
            Dialogs.Says(Words.TurnOnNet),
            Kit.Space(4),
            Dialogs.Answers(Buttons.MainAnswer(Words.Ok, window.OnClickOkButton)));
        return message.And(Dialogs.Escape(window.OnClickOkButton));
    }
}
