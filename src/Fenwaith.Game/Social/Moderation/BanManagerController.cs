using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The page for moderators. It is only available to players whom the server lists as moderators, and the server checks this again for each
/// action.
/// </summary>
public sealed class BanManagerController : HangarPage
{
    private const double ResultSeconds = 5;

    public static BanManagerController? Instance => Registry<BanManagerController>.Newest;

    public static bool IsModerator => Preferences.GetInteger("istester") == 1;

    /// <summary>List of the messages in the public chat, newest first.</summary>
    public required RowList Rows { get; init; }
    public required TextEntry BanUserID { get; init; }
    public required TextEntry Reason { get; init; }
    public required TextEntry Word { get; init; }

    /// <summary>Shows the result of an action, and whether it succeeded. Null clears the result.</summary>
    public required Action<Phrase?, bool> DisplayResult { get; init; }

    /// <summary>The game version whose players the moderator meets in the lobby room.</summary>
    public string ActualVersion { get; set; } = AppConstant.VersionCommCenter;

    private IReadOnlyList<ChatMessage> _lines = [];
    private Routine? _resultTimeout;

    public ChatMessage? ActualBanItem { get; private set; }

    public ChatMessage this[int number] => _lines[number];

    public void OnClick(int number)
    {
        ActualBanItem = ActualBanItem == _lines[number] ? null : _lines[number];
        if (ActualBanItem != null) BanUserID.Text = ActualBanItem.Login;
        Rows.Show(_lines.Count);
    }

    /// <summary>Bans the selected player from the chat, after asking for confirmation.</summary>
    public void OnClickBanInChat()
    {
        if (ActualBanItem is { Login: var nick }) WindowManager.ShowReallyBanWindow()?.ShowWindow(nick);
    }

    public void BanUser()
    {
        if (BanUserID.Text.Trim() is { Length: > 0 } typed)
            WindowManager.ShowReallyBanWindow()?.ShowWindow(typed, BanFromServer);
    }

    private void BanFromServer(string nick) =>
        BackEndManager.Instance?.SaveUserBanned(nick, Reason.Text.Trim(), isDone => ShowResult(nick, isDone));

    internal static void BanInChat(string nick) => BackEndManager.Instance?.AddChatCheater(nick);

    /// <summary>
    /// Sends a forbidden word to all players in the menu. Their games use the notification on the server to verify that it comes from a
    /// moderator.
    /// </summary>
    public void SendNewVulgarWord()
    {
        if (Word.Text.Trim() is not { Length: > 0 } word) return;
        BackEndManager.Instance?.SendNotification("", NoteCodes.FromServerToOne, word, () =>
            ChatManager.Instance?.Call(LobbyCalls.SendNewVulgarWord, word));
        Word.Text = "";
    }

    private void ShowResult(string nick, bool isDone)
    {
        DisplayResult((isDone ? Words.WasBanned : Words.WasNotBanned).With(nick), isDone);
        _resultTimeout?.Stop();
        _resultTimeout = After(ResultSeconds, () => DisplayResult(null, false));
    }

    protected override void Show() => PublicMessages.GetMessagesFromBackend();

    public override void Frame()
    {
        base.Frame();
        if (!ShowNow) return;
        PublicMessages.Frame();
        ChatMessage[] lines = [.. PublicMessages.Messages.Reverse()];
        if (lines.SequenceEqual(_lines)) return;
        _lines = lines;
        Rows.Show(lines.Length);
    }
}
