namespace Fenwaith.Game;

/// <summary>The page where moderators ban players and forbid words. The server checks whether the player is a moderator.</summary>
public class ModerationPage : HangarPage
{
    private const double ResultSeconds = 5;

    /// <summary>The recipient of a notification to all players.</summary>
    private const string Everybody = "";

    private readonly Messenger _messenger = Social.Instance.Messenger;
    private IReadOnlyList<ChatMessage> _messages = [];
    private Routine? _resultTimeout;

    /// <summary>Whether the server lists the player as a moderator, by the older name of "tester".</summary>
    public static bool IsModerator => Preferences.GetInteger("istester") == 1;

    public required PublicChat Chat { get; init; }

    /// <summary>List of the messages in the public chat, newest first.</summary>
    public required RowList Rows { get; init; }

    public required TextEntry NickEntry { get; init; }
    public required TextEntry Reason { get; init; }
    public required TextEntry WordEntry { get; init; }

    /// <summary>Shows the result of a ban from the game, and whether it succeeded. Null clears the result.</summary>
    public required Action<Phrase?, bool> DisplayResult { get; init; }

    public ChatMessage? SelectedMessage { get; private set; }

    public ChatMessage this[int rowIndex] => _messages[rowIndex];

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

    /// <summary>Selects the clicked message, or deselects it if it was selected.</summary>
    public void OnClick(int rowIndex)
    {
        SelectedMessage = SelectedMessage == _messages[rowIndex] ? null : _messages[rowIndex];
        if (SelectedMessage != null) NickEntry.Text = SelectedMessage.Login;
        Rows.Show(_messages.Count);
    }

    public void BanFromChats()
    {
        if (SelectedMessage != null) BanWindow.AskToBanFromChats(SelectedMessage.Login);
    }

    public void BanFromGame()
    {
        var nick = NickEntry.Text.Trim();
        if (nick != "") BanWindow.Ask(nick, UiText.BanOnServerEffect, RequestBanFromGame);
    }

    private void RequestBanFromGame(string nick)
    {
        if (_messenger.Server is { } server)
            server.Players.BanFromGame(nick, Reason.Text.Trim(), isBanned => ShowResult(nick, isBanned));
        else ShowResult(nick, isBanned: false);
    }

    private void ShowResult(string nick, bool isBanned)
    {
        var result = isBanned ? UiText.PlayerWasBanned : UiText.BanFailed;
        DisplayResult(result.Format(nick), isBanned);
        _resultTimeout?.Stop();
        _resultTimeout = RunAfter(ResultSeconds, () => DisplayResult(null, false));
    }

    /// <summary>Forbids a word for all players.</summary>
    /// <remarks>
    /// The server only accepts the notification from moderators. When the lobby call arrives, the other games look for
    /// the notification to check that the caller is one.
    /// </remarks>
    public void ForbidWord()
    {
        var word = WordEntry.Text.Trim();
        if (word == "") return;
        _messenger.Server?.Inbox.SendNotification(Everybody, NoteCodes.FromServerToPlayer, word, () =>
            _messenger.Call(LobbyCalls.WordForbidden, word));
        WordEntry.Text = "";
    }
}
