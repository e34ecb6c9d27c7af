namespace Fenwaith.Content;

/// <summary>The windows that can open during a battle: the menu, the options, and messages about the connection.</summary>
public static class BattleWindows
{
    [Resource("DynaUI/Windows/Options")]
    internal static Node BuildOptions()
    {
        var options = new PanelOptionsuUI();
        var frame = Dialogs.BuildPlainFrame(Pages.SidePanelWidth,
            BuildTitle(),
            OptionRows.Build(options),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Leave, options.OnClickQuit),
                Buttons.BuildPrimaryAnswerButton(UiText.Resume, options.OnClickResume)),
            Layout.Row(OptionRows.BuildVersion(ShowFrameRate)).Pin(0, 1, 34, 34),
            OptionRows.BuildCreditsButton().Pin(1, 1, 34, 22));
        var rules = new VisibilityRules();
        frame.With(rules).Add(rules.ShowIf(static () => DebugOptions.ReportsBattleEvents, BuildConnectionTestButtons()));
        return Dialogs.BuildModalWindow("Options", options, frame).WithChildren(Dialogs.CloseOnEscape(options.OnClickResume));
    }

    /// <summary>Buttons with which developers can test how the game handles a lost connection.</summary>
    private static Node BuildConnectionTestButtons() => Dialogs.BuildAnswerButtons(
        Buttons.BuildSecondaryButton(Phrase.FromText("Disconnect"), ConnectionTest.Disconnect),
        Buttons.BuildSecondaryButton(Phrase.FromText("Reconnect"), ConnectionTest.Reconnect));

    /// <summary>
    /// Called for each click on the version. A double-click shows or hides the frame rate. A double-click on the score does the same, but
    /// the mouse can't reach the score during a battle.
    /// </summary>
    private static void ShowFrameRate() => GameGuiManager.Instance?.FrameRate.OnClick();

    [Resource("DynaUI/Windows/WindowGameMenu")]
    internal static Node BuildMenu()
    {
        var window = new WindowGameMenu();
        var frame = Dialogs.BuildPlainFrame(400,
            BuildTitle(),
            Layout.Space(4),
            Buttons.BuildPrimaryAnswerButton(UiText.Resume, window.OnClickResumeButton),
            Buttons.BuildAnswerButton(UiText.Options, window.OnClickOptionsButton),
            Buttons.BuildAnswerButton(UiText.Leave, window.OnClickQuitButton));
        return Dialogs.BuildModalWindow("WindowGameMenu", window, frame).WithChildren(Dialogs.CloseOnEscape(window.OnClickResumeButton));
    }

    private static Node BuildTitle() => Layout.Text(UiText.Menu, Theme.TitleFontSize, weight: FontWeight.Bold, alignment: Alignment.Centre);

    [Resource("DynaUI/Windows/WindowConfirmQuitGame")]
    internal static Node BuildQuitConfirmation()
    {
        var text = Dialogs.BuildMessageText(UiText.LeaveBattleWarning);
        var window = new WindowConfirmQuitGame { Reason = text.Get<Label>()! };
        var message = Dialogs.BuildMessage("WindowConfirmQuitGame", window, IconSet.Exit, Theme.PrimaryColor, UiText.LeaveBattle,
            text,
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Leave, window.OnClickExitButton),
                Buttons.BuildPrimaryAnswerButton(UiText.Resume, window.OnClickResumeButton)));
        return message.WithChildren(Dialogs.CloseOnEscape(window.OnClickResumeButton));
    }

    [Resource("DynaUI/Windows/WindowGameReconnect")]
    internal static Node BuildReconnecting()
    {
        var text = Dialogs.BuildMessageText(UiText.Reconnecting);
        var window = new WindowGameReconnect { Message = text.Get<Label>()! };
        return Dialogs.BuildMessage("WindowGameReconnect", window, IconSet.Warning, Theme.PrimaryColor, UiText.NoConnection,
            text,
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(Buttons.BuildAnswerButton(UiText.Leave, window.OnClickQuit)));
    }

    [Resource("DynaUI/Windows/WindowOnDisconnect")]
    internal static Node BuildDisconnected()
    {
        var window = new WindowOnDisconnect();
        return Dialogs.BuildMessage("WindowOnDisconnect", window, IconSet.Warning, Theme.DangerColor, UiText.NoConnection,
            Dialogs.BuildMessageText(UiText.ConnectionLost),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(Buttons.BuildPrimaryAnswerButton(UiText.Continue, window.OnClickContinue)));
    }
}
