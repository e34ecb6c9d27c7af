namespace Fenwaith.Content;

// Quick messages to the player's team, and the message board with the latest events.
public static partial class BattleScreen
{
    private static float ChatButtonSize => 44 * HudButtons.Scale;

    /// <summary>The list of quick messages, and the button that opens it.</summary>
    private static (Node List, Node Open) QuickMessages()
    {
        var list = Kit.Column().Gap(0).Pad(6, 8).Width(240 * HudButtons.Scale).With(Frames.Panel()).PinChatControl(0, 56)
            .Named("Messages");
        foreach (var words in PanelGameChat.QuickMessages) list.Add(Message(words, Theme.Text));
        list.Add(Message(Words.SwitchChatOff, Theme.Soft));
        list.IsOn = false;
        if (SystemUtils.IsMobilePlatform) list.Add(new ChatButtonsRectangle());
        return (list, ChatButton("Talk", Theme.Text));

        Node Message(Phrase words, Color color)
        {
            var number = (list.ChildCount + 1).ToString(CultureInfo.InvariantCulture);
            return Kit.Row(Parts.Key(number), Kit.Text(words, Theme.Small, color))
                .Gap(13).Pad(10, 0).Height(36 * HudButtons.Scale).With(new Button()).Named(words.Name);
        }
    }

    /// <summary>Positions a chat control above the message board or, on touch screens, in the free corner beside the minimap.</summary>
    /// <param name="right">Horizontal distance from the chat button.</param>
    private static Node PinChatControl(this Node part, float right, float on) => SystemUtils.IsMobilePlatform
        ? part.Pin(0, 1, Margin + MinimapSize + 15 + right, Margin + on * HudButtons.Scale)
        : part.Pin(0, 0, Margin + right, 306 + on);

    private static Node ChatButton(string name, Color color) => new Node(name, size: new(ChatButtonSize), on: false)
    {
        new RoundBox { Radius = 12, Color = Theme.Panel, BorderColor = Theme.Rim, LineBottom = Theme.RimBottom },
        new Button(),
        new Node("Sign") { new Icon { Shape = IconSet.Chat, Color = color } }.Fill(10),
        Parts.Key("T").Pin(1, 0, -20, -2),
    }.PinChatControl(0, 0);

    private static Node Notice(Phrase words) => new Node(words.Name, size: new(100, ChatButtonSize), on: false)
    {
        Frames.Text(words, Theme.Small, side: -1, hasShade: true),
    }.PinChatControl(73, 0);

    private static Node Chat(GameHudController hud, Node board)
    {
        var (messages, open) = (hud.chatButtons!, hud.commandsButton!);
        var chat = new PanelGameChat
        {
            chatButtons = messages,
            chatButton = open,
            chatBoard = board,
            chatOn = messages.Child(messages.ChildCount - 1),
            chatOff = ChatButton("ChatOff", Theme.Faint),
            OnMessage = Notice(Words.ChatIsOn),
            OffMessage = Notice(Words.ChatIsOff),
        };
        open.Get<Button>()!.Clicked = chat.OnClickCommandsButton;
        chat.chatOff.Get<Button>()!.Clicked = chat.OnClickChatOffButton;
        Action[] says =
        [
            chat.OnClickHelpButton,
            chat.OnClickAttackButton,
            chat.OnClickFollowMeButton,
            chat.OnClickFallbackButton,
            chat.OnClickReturnOurFlagButton,
            chat.OnClickAffirmativeButton,
            chat.OnClickThanksButton,
            chat.OnClickChatOnButton,
        ];
        for (var i = 0; i < says.Length; i++) messages.Child(i).Get<Button>()!.Clicked = says[i];
        // Escape closes only this list at first; the next press opens the menu
        messages.Add(Dialogs.CloseOnEscape(chat.OnClickCommandsButton));
        return new Node("GameChat") { chat, messages, chat.chatOff, open, chat.OnMessage, chat.OffMessage }.Fill();
    }

    /// <summary>
    /// The message board with the latest events, the newest one at the bottom. Its dark gradient ends a little beyond the longest line.
    /// </summary>
    private static Node MessageBoard()
    {
        const float row = 27.5f, beyond = 70;
        Label[] lines = [.. Enumerable.Range(0, 4).Select(static _ => Frames.Text("", Theme.Small, side: -1, hasShade: true))];
        var veil = new Image { Picture = _boardGradient, BorderPixels = FadeEnd };
        var sound = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Click") };
        var manager = new ChatBoardManager { chatMessages = lines, Backdrop = veil, UnitsPerLine = row, Sound = sound };
        var board = Kit.Column().Gap(0).Pad(Margin, 6).With(sound, manager).Named("ChatBoard");
        board.Add(new Node("Veil") { veil }.PinEdge(isTop: false));
        veil.Node.Area.OffsetHigh = new(beyond, 0);
        foreach (var line in lines.Reverse()) board.Add(Kit.Text(line).Height(row));
        return board.Pin(0, 0, 0, 177 + JoystickOffset.Y);
    }

    private const int FadeEnd = 100;

    /// <summary>A dark gradient that fades out at its right end. Where names are long, only the middle of the image is stretched.</summary>
    private static readonly Picture _boardGradient =
        Gradients.Make("veil", 2 * FadeEnd, 1, 0x0C142A, static (x, _) => 190 * MathF.Min(1, (2 * FadeEnd - 1 - x) / (float)FadeEnd));
}
