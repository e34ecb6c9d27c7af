namespace Fenwaith.Content;

// Quick messages to the player's team, and the message board with the latest events.
public static partial class BattleScreen
{
    private static float ChatButtonSize => 44 * HudButtons.Scale;

    /// <summary>The list of quick messages. It is empty until <see cref="BuildChat"/> fills it.</summary>
    private static Node BuildMessageList()
    {
        var list = Layout.Column().Gap(0).Pad(6, 8).Width(240 * HudButtons.Scale).With(Frames.CreatePanel()).PinChatControl(0, 56)
            .Named("Messages");
        list.IsOn = false;
        return SystemUtils.IsMobilePlatform ? list.With(new ChatButtonsRectangle()) : list;
    }

    /// <param name="number">The number key that sends the message.</param>
    private static Node BuildMessageRow(int number, Phrase text, Color color)
    {
        var keyName = number.ToString(CultureInfo.InvariantCulture);
        return Layout.Row(UiElements.BuildKeyCap(keyName), Layout.Text(text, Theme.SmallFontSize, color))
            .Gap(13).Pad(10, 0).Height(36 * HudButtons.Scale).With(new Button()).Named(text.Name);
    }

    /// <summary>Positions a chat control above the message board or, on touch screens, in the free corner beside the minimap.</summary>
    /// <param name="offsetX">Horizontal distance from the chat button.</param>
    private static Node PinChatControl(this Node node, float offsetX, float offsetY) => SystemUtils.IsMobilePlatform
        ? node.Pin(0, 1, Margin + MinimapSize + 15 + offsetX, Margin + offsetY * HudButtons.Scale)
        : node.Pin(0, 0, Margin + offsetX, 306 + offsetY);

    private static Node BuildChatButton(string name, Color color) => new Node(name, size: new(ChatButtonSize), isOn: false)
    {
        new RoundedPanel { Radius = 12, Color = Theme.PanelColor, BorderColor = Theme.BorderColor, BorderBottomColor = Theme.BorderBottom },
        new Button(),
        new Node("Sign") { new Icon { Shape = IconSet.Chat, Color = color } }.Fill(10),
        UiElements.BuildKeyCap("T").Pin(1, 0, -20, -2),
    }.PinChatControl(0, 0);

    private static Node BuildNotice(Phrase text) => new Node(text.Name, size: new(100, ChatButtonSize), isOn: false)
    {
        Frames.CreateLabel(text, Theme.SmallFontSize, alignment: -1, hasOutline: true),
    }.PinChatControl(73, 0);

    private static Node BuildChat(GameHudController hud, Node messageBoard)
    {
        var (messageList, openButton) = (hud.chatButtons!, hud.commandsButton!);
        var messages = PanelGameChat.QuickMessages;
        var chat = new PanelGameChat
        {
            chatButtons = messageList,
            chatButton = openButton,
            chatBoard = messageBoard,
            chatOn = BuildMessageRow(messages.Length + 1, UiText.TurnChatOff, Theme.MutedText),
            chatOff = BuildChatButton("ChatOff", Theme.FaintText),
            OnMessage = BuildNotice(UiText.ChatIsOn),
            OffMessage = BuildNotice(UiText.ChatIsOff),
        };
        Action[] sendActions =
        [
            chat.OnClickHelpButton,
            chat.OnClickAttackButton,
            chat.OnClickFollowMeButton,
            chat.OnClickFallbackButton,
            chat.OnClickReturnOurFlagButton,
            chat.OnClickAffirmativeButton,
            chat.OnClickThanksButton,
        ];
        for (var i = 0; i < messages.Length; i++)
            messageList.Add(BuildMessageRow(i + 1, messages[i], Theme.TextColor).WhenClicked(sendActions[i]));
        return new Node("GameChat")
        {
            chat,
            messageList.WithChildren(
                chat.chatOn.WhenClicked(chat.OnClickChatOnButton),
                // Escape closes only this list at first; the next press opens the menu
                Dialogs.CloseOnEscape(chat.OnClickCommandsButton)),
            chat.chatOff.WhenClicked(chat.OnClickChatOffButton),
            openButton.WhenClicked(chat.OnClickCommandsButton),
            chat.OnMessage,
            chat.OffMessage,
        }.Fill();
    }

    /// <summary>
    /// The message board with the latest events, the newest one at the bottom. Its dark gradient ends a little beyond the longest line.
    /// </summary>
    private static Node BuildMessageBoard()
    {
        const float lineHeight = 27.5f, extraWidth = 70;
        Label[] lines = [.. Enumerable.Range(0, 4)
            .Select(static _ => Frames.CreateLabel("", Theme.SmallFontSize, alignment: -1, hasOutline: true))];
        var gradient = new Image { Picture = _boardGradientImage, BorderPixels = FadeWidth };
        var sound = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Click") };
        var manager = new ChatBoardManager { chatMessages = lines, Background = gradient, LineHeight = lineHeight, Sound = sound };
        var board = Layout.Column().Gap(0).Pad(Margin, 6).With(sound, manager).Named("ChatBoard");
        board.Add(new Node("Veil") { gradient }.PinToEdge(isTop: false));
        gradient.Node.Area.OffsetHigh = new(extraWidth, 0);
        foreach (var line in lines.Reverse()) board.Add(Layout.Text(line).Height(lineHeight));
        return board.Pin(0, 0, 0, 177 + JoystickOffset.Y);
    }

    private const int FadeWidth = 100;

    /// <summary>A dark gradient that fades out at its right end. Where names are long, only the middle of the image is stretched.</summary>
    private static readonly Picture _boardGradientImage =
        Gradients.CreateGradient("veil", 2 * FadeWidth, 1, 0x0C142A, static (x, _) =>
            190 * MathF.Min(1, (2 * FadeWidth - 1 - x) / (float)FadeWidth));
}
