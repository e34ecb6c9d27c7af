namespace Fenwaith.Content;

/// <summary>The windows that can open during a battle: the menu, and messages about the connection.</summary>
public static class BattleWindows
{
    [Resource("DynaUI/Windows/WindowGameMenu")]
    internal static Node BuildMenu()
    {
        var window = new WindowGameMenu();
        var frame = Dialogs.BuildPlainFrame(width: 400,
            BuildTitle(),
            Layout.Space(4),
            Buttons.BuildPrimaryAnswerButton(UiText.Resume, window.OnClickResumeButton),
            Buttons.BuildAnswerButton(UiText.Options, window.OnClickOptionsButton),
            Buttons.BuildAnswerButton(UiText.Leave, window.OnClickQuitButton));
        return Dialogs.BuildModalWindow("WindowGameMenu", window, frame).WithChildren(Dialogs.BuildEscapeButton(window.OnClickResumeButton));
    }

    internal static Node BuildTitle() => Layout.Text(UiText.Menu, Theme.TitleFontSize, weight: FontWeight.Bold, alignment: Alignment.Centre);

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
        return message.WithChildren(Dialogs.BuildEscapeButton(window.OnClickResumeButton));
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
