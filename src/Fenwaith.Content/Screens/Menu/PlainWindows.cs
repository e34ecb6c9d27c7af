namespace Fenwaith.Content;

/// <summary>Questions and messages that fit any scene.</summary>
public static class PlainWindows
{
    [Resource("DynaUI/Windows/WindowConfirmExitApp")]
    internal static Node ConfirmExit()
    {
        var (window, question) = (new WindowConfirmExitApp(), SystemMessages.Quit);
        return Dialogs.Message("WindowConfirmExitApp", window, Signs.Exit, Theme.Action, question.Title, Dialogs.Says(question.Text), Kit.Space(4), Dialogs.Answers(
            Buttons.Quiet(question.No!, window.OnClickResumeButton, height: Buttons.AnswerHeight), Buttons.Main(question.Yes!, window.OnClickExitButton, height: Buttons.AnswerHeight)))
            .And(Dialogs.Escape(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowConnecting")]
    internal static Node Connecting()
    {
        var (window, message) = (new WindowConnecting(), SystemMessages.Connecting);
        return Dialogs.Message("WindowConnecting", window, Signs.Clock, Theme.Soft, message.Title, Parts.Waiting(), Dialogs.Answers(
            Buttons.Quiet(message.No!, window.OnClickCancelButton, height: Buttons.AnswerHeight))).And(Dialogs.Escape(window.OnClickCancelButton));
    }

    [Resource("DynaUI/Windows/WindowTurnOnNet")]
    internal static Node TurnOnNet()
    {
        var window = new WindowTurnOnNet();
        return Dialogs.Message("WindowTurnOnNet", window, Signs.Warning, Theme.Bad, Words.NoConnection, Dialogs.Says(Words.TurnOnNet), Kit.Space(4), Dialogs.Answers(
            Buttons.Main(Words.Ok, window.OnClickOkButton, height: Buttons.AnswerHeight))).And(Dialogs.Escape(window.OnClickOkButton));
    }
}
