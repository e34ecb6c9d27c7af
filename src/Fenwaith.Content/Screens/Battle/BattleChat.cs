namespace Fenwaith.Content;

/// <summary>The buttons with which players send quick messages to their team, or turn the chat off.</summary>
internal static class BattleChat
{
    private const float ChatButtonBottom = MessageBoardView.Bottom + 129; // above the message board

    private const float MessageListOffset = 56; // from the chat button up to the list of messages
    private const float NoticeOffset = 73; // from the chat button to the right to the notices

    private static float ChatButtonSize => 44 * HudButtons.Scale;

    public static PanelGameChat Create(HudMiniMap minimap)
    {
        var chat = new PanelGameChat
        {
            MessageList = Layout.Column().Gap(0).Pad(6, 8).Width(240 * HudButtons.Scale).With(Frames.CreatePanel())
                .PinToChatCorner(offsetY: MessageListOffset).Named("Messages"),
            OpenListButton = BuildChatButton("Talk", Theme.TextColor),
            ChatBoard = MessageBoardView.Create(minimap),
            Notice = new(), // also for other notices, so it belongs to all controls of the battle
            SwitchOffRow = BuildMessageRow(PanelGameChat.QuickMessages.Length + 1, UiText.TurnChatOff, Theme.MutedText),
            SwitchOnButton = BuildChatButton("ChatOff", Theme.FaintText),
            SwitchedOnNotice = BuildNotice(UiText.ChatIsOn),
            SwitchedOffNotice = BuildNotice(UiText.ChatIsOff),
        };
        FillMessageList(chat);
        return chat.PlaceOn(new Node("GameChat").Fill().WithChildren(
            chat.MessageList,
            chat.SwitchOnButton.WhenClicked(chat.SwitchOn),
            chat.OpenListButton.WhenClicked(chat.ToggleMessageList),
            chat.SwitchedOnNotice,
            chat.SwitchedOffNotice));
    }

    private static void FillMessageList(PanelGameChat chat)
    {
        var list = chat.MessageList;
        list.IsOn = false;
        for (var i = 0; i < PanelGameChat.QuickMessages.Length; i++)
        {
            var message = (PanelGameChat.MessagesEnum)i;
            list.Add(BuildMessageRow(i + 1, PanelGameChat.QuickMessages[i], Theme.TextColor).WhenClicked(() => chat.Send(message)));
        }
        list.WithChildren(
            chat.SwitchOffRow.WhenClicked(chat.SwitchOff),
            // Escape closes only this list at first; the next press opens the menu
            Dialogs.BuildEscapeButton(chat.ToggleMessageList));
    }

    /// <param name="number">The number key that does the same as a click on the row.</param>
    private static Node BuildMessageRow(int number, Phrase text, Color color)
    {
        var keyName = number.ToString(CultureInfo.InvariantCulture);
        return Layout.Row(Badges.BuildKeyCap(keyName), Layout.Text(text, Theme.SmallFontSize, color))
            .Gap(13).Pad(10, 0).Height(36 * HudButtons.Scale).With(new Button()).Named(text.Name);
    }

    /// <summary>Places a control at the chat button, whose position differs on touch screens.</summary>
    /// <param name="offsetY">Distance from the chat button upwards or, on touch screens, downwards.</param>
    private static Node PinToChatCorner(this Node node, float offsetX = 0, float offsetY = 0)
    {
        const float minimapRight = BattleScreen.Margin + Minimap.Size;
        return SystemUtils.IsMobilePlatform
            ? node.Pin(PinPoint.TopLeft, minimapRight + 15 + offsetX, BattleScreen.Margin + offsetY * HudButtons.Scale)
            : node.Pin(PinPoint.BottomLeft, BattleScreen.Margin + offsetX, ChatButtonBottom + offsetY);
    }

    private static Node BuildChatButton(string name, Color color) => new Node(name, size: new(ChatButtonSize), isOn: false)
    {
        new RoundedPanel { Radius = 12, Color = Theme.PanelColor, BorderColor = Theme.BorderColor, BorderBottomColor = Theme.BorderBottom },
        new Button(),
        new Node("Sign") { new Icon { Shape = IconSet.Chat, Color = color } }.Fill(10),
        Badges.BuildKeyCap("T").Pin(PinPoint.BottomRight, -20, -2),
    }.PinToChatCorner();

    private static Node BuildNotice(Phrase text) => new Node(text.Name, size: new(100, ChatButtonSize), isOn: false)
    {
        Labels.CreateLabel(text, Theme.SmallFontSize, alignment: Alignment.Start, hasOutline: true),
    }.PinToChatCorner(offsetX: NoticeOffset);
}
