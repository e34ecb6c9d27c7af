namespace Fenwaith.Content;

/// <summary>The plain windows over a battle.</summary>
public static class BattleWindows
{
    [Resource("DynaUI/Windows/Options")]
    internal static Node Options()
    {
        var options = new PanelOptionsuUI();
        return Dialogs.Over("Options", options, Kit.Column(
            Kit.Text(Words.Menu, Theme.Title, weight: FontWeight.Bold, side: 0), OptionRows.Build(options), Kit.Space(4),
            Dialogs.Answers(Buttons.Quiet(Words.Quit, options.OnClickQuit, height: Buttons.AnswerHeight), Buttons.Main(Words.Resume, options.OnClickResume, height: Buttons.AnswerHeight)))
            .Gap(14).Pad(34, 28).Wide(Dialogs.SidePanelWidth).With(Frames.Window()).Named("Frame"))
            .And(Dialogs.Escape(options.OnClickResume));
    }

    [Resource("DynaUI/Windows/WindowGameMenu")]
    internal static Node Menu()
    {
        var window = new WindowGameMenu();
        return Dialogs.Over("WindowGameMenu", window, Kit.Column(
            Kit.Text(Words.Menu, Theme.Title, weight: FontWeight.Bold, side: 0), Kit.Space(4),
            Buttons.Main(Words.Resume, window.OnClickResumeButton, height: Buttons.AnswerHeight), Buttons.Quiet(Words.Options, window.OnClickOptionsButton, height: Buttons.AnswerHeight),
            Buttons.Quiet(Words.Quit, window.OnClickQuitButton, height: Buttons.AnswerHeight)).Gap(14).Pad(34, 28).Wide(400).With(Frames.Window()).Named("Frame"))
            .And(Dialogs.Escape(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowConfirmQuitGame")]
    internal static Node ConfirmQuit()
    {
        var says = Dialogs.Says(Words.LeaveReason);
        var window = new WindowConfirmQuitGame { Reason = says.Get<Label>()! };
        return Dialogs.Message("WindowConfirmQuitGame", window, Signs.Exit, Theme.Action, Words.LeaveBattle, says, Kit.Space(4), Dialogs.Answers(
            Buttons.Quiet(Words.Leave, window.OnClickExitButton, height: Buttons.AnswerHeight), Buttons.Main(Words.Resume, window.OnClickResumeButton, height: Buttons.AnswerHeight)))
            .And(Dialogs.Escape(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowGameReconnect")]
    internal static Node Reconnect()
    {
        var says = Dialogs.Says(Words.Reconnecting);
        var window = new WindowGameReconnect { Message = says.Get<Label>()! };
        return Dialogs.Message("WindowGameReconnect", window, Signs.Warning, Theme.Action, Words.NoConnection,
            says, Kit.Space(4), Dialogs.Answers(Buttons.Quiet(Words.Quit, window.OnClickQuit, height: Buttons.AnswerHeight)));
    }

    [Resource("DynaUI/Windows/WindowOnDisconnect")]
    internal static Node Disconnect()
    {
        var window = new WindowOnDisconnect();
        return Dialogs.Message("WindowOnDisconnect", window, Signs.Warning, Theme.Bad, Words.NoConnection,
            Dialogs.Says(Words.ConnectionLost), Kit.Space(4), Dialogs.Answers(Buttons.Main(Words.GoOn, window.OnClickGoOn, height: Buttons.AnswerHeight)));
    }
}
