namespace Fenwaith.Content;

// Quick messages to the player's team, and the board that lists the latest events.
public static partial class BattleScreen
{
    private static float TalkSize => 44 * HudButtons.Size;

    /// <summary>The list of quick messages, and the button that opens it.</summary>
    private static (Node List, Node Open) QuickMessages()
    {
        var list = Kit.Column().Gap(0).Pad(6, 8).Wide(240 * HudButtons.Size).With(Frames.Panel()).PinTalk(0, 56).Named("Messages");
        foreach (var words in PanelGameChat.UsualMessages) list.Add(Message(words, Theme.Text));
        list.Add(Message(Words.SwitchChatOff, Theme.Soft));
        list.IsOn = false;
        if (SystemUtils.IsMobilePlatform) list.Add(new ChatButtonsRectangle());
        return (list, TalkButton("Talk", Theme.Text));

        Node Message(Phrase words, Color color)
        {
            var number = (list.ChildCount + 1).ToString(CultureInfo.InvariantCulture);
            return Kit.Row(Parts.Key(number), Kit.Text(words, Theme.Small, color))
                .Gap(13).Pad(10, 0).High(36 * HudButtons.Size).With(new Button()).Named(words.Name);
        }
    }

    /// <summary>Places a chat control above the message board or, on touch screens, in the free corner beside the minimap.</summary>
    /// <param name="right">Distance from the chat button, away from the left edge of the screen.</param>
    private static Node PinTalk(this Node part, float right, float on) => SystemUtils.IsMobilePlatform
        ? part.Pin(0, 1, Margin + MapSize + 15 + right, Margin + on * HudButtons.Size)
        : part.Pin(0, 0, Margin + right, 306 + on);

    private static Node TalkButton(string name, Color color) => new Node(name, size: new(TalkSize), on: false)
    {
        new Plate { Radius = 12, Color = Theme.Panel, Line = Theme.Rim, LineBottom = Theme.RimBottom },
        new Button(),
        new Node("Sign") { new Sign { Sketch = Signs.Chat, Color = color } }.Fill(10),
        Parts.Key("T").Pin(1, 0, -20, -2),
    }.PinTalk(0, 0);

    private static Node Notice(Phrase words) => new Node(words.Name, size: new(100, TalkSize), on: false)
    {
        Frames.Text(words, Theme.Small, side: -1, hasShade: true),
    }.PinTalk(73, 0);

    private static Node Chat(GameHudController hud, Node board)
    {
        var (messages, open) = (hud.chatButtons!, hud.commandsButton!);
        var chat = new PanelGameChat
        {
            chatButtons = messages,
            chatButton = open,
            chatBoard = board,
            chatOn = messages.Child(messages.ChildCount - 1),
            chatOff = TalkButton("ChatOff", Theme.Faint),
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
        messages.Add(Dialogs.Escape(chat.OnClickCommandsButton)); // closes this list only; the menu opens with the next press
        return new Node("GameChat") { chat, messages, chat.chatOff, open, chat.OnMessage, chat.OffMessage }.Fill();
    }

    /// <summary>The latest events, newest at the bottom, on a dark gradient that ends beyond the longest line.</summary>
    private static Node Board()
    {
        const float row = 27.5f, beyond = 70;
        Label[] lines = [.. Enumerable.Range(0, 4).Select(static _ => Frames.Text("", Theme.Small, side: -1, hasShade: true))];
        var veil = new Image { Picture = _veil, Edge = VeilEnd };
        var sound = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Click") };
        var manager = new ChatBoardManager { chatMessages = lines, Veil = veil, UnitsPerLine = row, Sound = sound };
        var board = Kit.Column().Gap(0).Pad(Margin, 6).With(sound, manager).Named("ChatBoard");
        board.Add(new Node("Veil") { veil }.PinEdge(isTop: false));
        veil.Node.Area.OffsetHigh = new(beyond, 0);
        foreach (var line in lines.Reverse()) board.Add(Kit.Text(line).High(row));
        return board.Pin(0, 0, 0, 177 + BesidePad.Y);
    }

    private const int VeilEnd = 100;

    /// <summary>Dark, fading out at its right end. Names may be long, so only its middle is stretched.</summary>
    private static readonly Picture _veil =
        Gradients.Make("veil", 2 * VeilEnd, 1, 0x0C142A, static (x, _) => 190 * MathF.Min(1, (2 * VeilEnd - 1 - x) / (float)VeilEnd));
}
