namespace Fenwaith.Game;

// Shortcuts for the buttons of the chat, and for the text of a message that another player has sent.
public sealed partial class PanelGameChat
{
    public Node chatBoard => Board.Node;

    public void OnClickCommandsButton() => ToggleMessageList();
    public void OnClickHelpButton() => Send(MessagesEnum.Help);
    public void OnClickAttackButton() => Send(MessagesEnum.Attack);
    public void OnClickFollowMeButton() => Send(MessagesEnum.FollowMe);
    public void OnClickFallbackButton() => Send(MessagesEnum.FallBack);
    public void OnClickReturnOurFlagButton() => Send(MessagesEnum.ReturnOurFlag);
    public void OnClickAffirmativeButton() => Send(MessagesEnum.Affirmative);
    public void OnClickThanksButton() => Send(MessagesEnum.Thanks);

    // The first button says that the chat is off, and the second one that it's on.
    public void OnClickChatOffButton() => SwitchOn();
    public void OnClickChatOnButton() => SwitchOff();

    public static string ConvertChatMessageToString(int messageIndex) =>
        messageIndex >= 0 && messageIndex < QuickMessages.Length ? QuickMessages[messageIndex] : "";
}
