namespace Fenwaith.Game;

/// <summary>The page where moderators ban players and forbid words. The server checks whether the player is a moderator.</summary>
public class ModerationPage : HangarPage
{
    private const double ResultSeconds = 5;

    /// <summary>Whether the server lists the player as a moderator.</summary>
    public static bool IsModerator => Preferences.GetInteger("istester") == 1;

    public required PublicChat Chat { get; init; }

    /// <summary>List of the messages in the public chat, newest first.</summary>
    public required RowList Rows { get; init; }

    /// <summary>Nickname of the player to ban from the game.</summary>
    public required TextEntry NickEntry { get; init; }

    /// <summary>The moderator's reason for the ban.</summary>
    public required TextEntry Reason { get; init; }
    public required TextEntry WordEntry { get; init; }

    /// <summary>Shows the result of an action, and whether it succeeded. Null clears the result.</summary>
    public required Action<Phrase?, bool> DisplayResult { get; init; }

    /// <summary>The game version whose players the moderator meets in the lobby room.</summary>
    public string ActualVersion { get; set; } = Protocol.ClientVersion;

    public ChatMessage? SelectedMessage { get; private set; }

    private readonly Messenger _messenger = Social.Instance.Messenger;
    private IReadOnlyList<ChatMessage> _messages = [];
    private Routine? _resultTimeout;

    public ChatMessage this[int rowIndex] => _messages[rowIndex];

    /// <summary>Selects a message, or deselects it if it is already selected.</summary>
    public void OnClick(int rowIndex)
    {
        SelectedMessage = SelectedMessage == _messages[rowIndex] ? null : _messages[rowIndex];
        if (SelectedMessage != null) NickEntry.Text = SelectedMessage.Login;
        Rows.Show(_messages.Count);
    }

    /// <summary>Bans the selected player from the chat, after asking for confirmation.</summary>
    public void OnClickBanInChat()
    {
        if (SelectedMessage is { Login: var nick }) ReallyBanWindow.AskToBanInChat(nick);
    }

    /// <summary>Bans the player whose name was entered from the game, after asking for confirmation.</summary>
    public void BanFromGame()
    {
        if (NickEntry.Text.Trim() is { Length: > 0 } nick) ReallyBanWindow.Ask(nick, UiText.BanOnServerEffect, SendBan);
    }

    private void SendBan(string nick)
    {
        if (_messenger.Server is { } server)
            server.Players.BanFromGame(nick, Reason.Text.Trim(), isBanned => ShowResult(nick, isBanned));
        else ShowResult(nick, isBanned: false);
    }

    /// <summary>
    /// Forbids a word for all players in the menu. Their games look for the notification on the server, which only accepts it from
    /// moderators.
    /// </summary>
    public void ForbidWord()
    {
        if (WordEntry.Text.Trim() is not { Length: > 0 } word) return;
        const string everybody = "";
        _messenger.Server?.Inbox.SendNotification(everybody, NoteCodes.FromServerToPlayer, word, () =>
            _messenger.Call(LobbyCalls.WordForbidden, word));
        WordEntry.Text = "";
    }

    private void ShowResult(string nick, bool isBanned)
    {
        DisplayResult((isBanned ? UiText.PlayerWasBanned : UiText.BanFailed).Format(nick), isBanned);
        _resultTimeout?.Stop();
        _resultTimeout = RunAfter(ResultSeconds, () => DisplayResult(null, false));
    }

    protected override void ShowValues() => Chat.Fetch();

    public override void OnFrame()
    {
        base.OnFrame();
        if (!IsOpen) return;
        Chat.Update();
        ChatMessage[] messages = [.. Chat.Messages.Reverse()];
        if (messages.SequenceEqual(_messages)) return;
        _messages = messages;
        Rows.Show(messages.Length);
    }
}

/// <summary>Asks a moderator for confirmation before a player is banned from the chat or the game.</summary>
public sealed class ReallyBanWindow : Component
{
    /// <summary>Question whether to ban the player, with their name.</summary>
    public required Label UserLogin { get; init; }

    /// <summary>Explains what the player can't do any more.</summary>
    public required Label Reason { get; init; }

    private string _nick = "";
    private Action<string>? _ban;

    internal static void AskToBanInChat(string nick) =>
        Ask(nick, UiText.BanInChatEffect, BanInChat);

    internal static void BanInChat(string nick) => BackEndManager.Instance?.Players.BanFromChat(
        nick, isBanned => WindowManager.ShowWindowSystemMessage()?.SetLabelBanSuccesfull(nick, isBanned));

    /// <param name="effect">Explains what the player can't do any more.</param>
    /// <param name="ban">Called with the player's nick if the moderator confirms.</param>
    internal static void Ask(string nick, Phrase effect, Action<string> ban) =>
        GameWindow.BanConfirmation.Show<ReallyBanWindow>()?.ShowWindow(nick.Trim(), effect, ban);

    public void ShowWindow(string nick, Phrase effect, Action<string> ban)
    {
        _nick = nick;
        _ban = ban;
        UserLogin.Text = UiText.ConfirmBan.Format(PlayerName.EscapeMarkup(nick));
        Reason.Text = effect;
    }

    public static void HideWindow() => GameWindow.BanConfirmation.Hide();
    public static void CancelBan() => HideWindow();

    public void BanThisUser()
    {
        HideWindow();
        if (_nick != "") _ban?.Invoke(_nick);
    }
}
