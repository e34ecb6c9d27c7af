namespace Fenwaith.Content;

/// <summary>The windows that can open during a battle: the menu, the options, and messages about the connection.</summary>
public static class BattleWindows
{
    [Resource("DynaUI/Windows/Options")]
    internal static Node BuildOptions()
    {
        var options = new PanelOptionsuUI();
        var frame = Dialogs.Plain(Dialogs.SidePanelWidth,
            BuildTitle(),
            OptionRows.Build(options),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Answer(Words.Leave, options.OnClickQuit),
                Buttons.MainAnswer(Words.Resume, options.OnClickResume)),
            Kit.Row(OptionRows.Version(ShowFrameRate)).Pin(0, 1, 34, 34),
            OptionRows.Credits().Pin(1, 1, 34, 22));
        var line = new VisibilityRules();
        frame.With(line).Add(line.If(static () => AppManager.IsDebugNet, ConnectionTestButtons()));
        return Dialogs.Modal("Options", options, frame).And(Dialogs.CloseOnEscape(options.OnClickResume));
    }

    /// <summary>Buttons with which developers can test how the game handles a lost connection.</summary>
    private static Node ConnectionTestButtons() => Dialogs.Answers(
        Buttons.Secondary(Phrase.Untranslated("Disconnect"), GameHudController.OnClickDisconnectButton),
        Buttons.Secondary(Phrase.Untranslated("Reconnect"), GameHudController.OnClickReconnectButton));

    /// <summary>
    /// Called for each click on the version. A double-click shows or hides the frame rate. A double-click on the score does the same, but
    /// the mouse can't reach the score during a battle.
    /// </summary>
    private static void ShowFrameRate() => GameGuiManager.Instance?.OnDoubleClickOnScore();

    [Resource("DynaUI/Windows/WindowGameMenu")]
    internal static Node BuildMenu()
    {
        var window = new WindowGameMenu();
        var frame = Dialogs.Plain(400,
            BuildTitle(),
            Kit.Space(4),
            Buttons.MainAnswer(Words.Resume, window.OnClickResumeButton),
            Buttons.Answer(Words.Options, window.OnClickOptionsButton),
            Buttons.Answer(Words.Leave, window.OnClickQuitButton));
        return Dialogs.Modal("WindowGameMenu", window, frame).And(Dialogs.CloseOnEscape(window.OnClickResumeButton));
    }

    private static Node BuildTitle() => Kit.Text(Words.Menu, Theme.Title, weight: FontWeight.Bold, side: 0);

    [Resource("DynaUI/Windows/WindowConfirmQuitGame")]
    internal static Node ConfirmQuit()
    {
        var says = Dialogs.MessageText(Words.LeaveReason);
        var window = new WindowConfirmQuitGame { Reason = says.Get<Label>()! };
        var message = Dialogs.Message("WindowConfirmQuitGame", window, IconSet.Exit, Theme.Action, Words.LeaveBattle,
            says,
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Answer(Words.Leave, window.OnClickExitButton),
                Buttons.MainAnswer(Words.Resume, window.OnClickResumeButton)));
        return message.And(Dialogs.CloseOnEscape(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowGameReconnect")]
    internal static Node Reconnect()
    {
        var says = Dialogs.MessageText(Words.Reconnecting);
        var window = new WindowGameReconnect { Message = says.Get<Label>()! };
        return Dialogs.Message("WindowGameReconnect", window, IconSet.Warning, Theme.Action, Words.NoConnection,
            says,
            Kit.Space(4),
            Dialogs.Answers(Buttons.Answer(Words.Leave, window.OnClickQuit)));
    }

    [Resource("DynaUI/Windows/WindowOnDisconnect")]
    internal static Node BuildDisconnected()
    {
        var window = new WindowOnDisconnect();
        return Dialogs.Message("WindowOnDisconnect", window, IconSet.Warning, Theme.Bad, Words.NoConnection,
            Dialogs.MessageText(Words.ConnectionLost),
            Kit.Space(4),
            Dialogs.Answers(Buttons.MainAnswer(Words.GoOn, window.OnClickContinue)));
    }
}
