using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The page for moderators. The server checks for each action whether the player is one.</summary>
public sealed partial class BanManagerController : HangarPage
{
    private const double ResultSeconds = 5;

    public static BanManagerController? Instance => Registry<BanManagerController>.NewestComponent;

    /// <summary>Whether the server lists the player as a moderator.</summary>
    public static bool IsModerator => Preferences.GetInteger("istester") == 1;

    public required PublicChat Chat { get; init; }

    /// <summary>List of the messages in the public chat, newest first.</summary>
    public required RowList Rows { get; init; }

    /// <summary>Nickname of the player to ban from the game.</summary>
    public required TextEntry NickEntry { get; init; }
    public required TextEntry Reason { get; init; }
    public required TextEntry WordEntry { get; init; }

    /// <summary>Shows the result of an action, and whether it succeeded. Null clears the result.</summary>
    public required Action<Phrase?, bool> DisplayResult { get; init; }

    /// <summary>The game version whose players the moderator meets in the lobby room.</summary>
    public string ActualVersion { get; set; } = Protocol.NetVersion;

    public ChatMessage? SelectedMessage { get; private set; }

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
    public void BanUser()
    {
        if (NickEntry.Text.Trim() is { Length: > 0 } nick) ReallyBanWindow.Ask(nick, UiText.BanOnServerEffect, BanFromServer);
    }

    private void BanFromServer(string nick)
    {
        if (BackEndManager.Instance is { } server)
            server.Players.BanFromGame(nick, Reason.Text.Trim(), isBanned => ShowResult(nick, isBanned));
        else ShowResult(nick, isBanned: false);
    }

    /// <summary>Forbids a word for all players in the menu. The notification proves to their games that a moderator did it.</summary>
    public void SendNewVulgarWord()
    {
        if (WordEntry.Text.Trim() is not { Length: > 0 } word) return;
        const string everybody = "";
        BackEndManager.Instance?.Players.SendNotification(everybody, NoteCodes.FromServerToPlayer, word, () =>
            ChatManager.Instance?.Call(LobbyCalls.WordForbidden, word));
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

/// <summary>Button that takes a moderator to the lobby room of another game version.</summary>
public sealed class ChatVersion : Component
{
    public required string VersionCode { get; init; }
    public int VersionName { get; init; }

    /// <summary>Selects the game version. This takes effect with the next connection.</summary>
    public void OnClick() => BanManagerController.Instance?.ActualVersion = VersionCode;
}

/// <summary>A chat message as shown to moderators.</summary>
public sealed class BanMessageController : Component
{
    public required Label UserName { get; init; }
    public required Label Content { get; init; }

    /// <summary>The sender's name as the server knows it.</summary>
    public string OnlyLogin { get; private set; } = "";

    /// <param name="nick">The sender's name as shown to players.</param>
    public void SetInfo(string nick, string login, string content)
    {
        UserName.Text = nick;
        OnlyLogin = login;
        Content.Text = content;
    }

    public void BanUser() => ReallyBanWindow.AskToBanInChat(OnlyLogin);
}
