using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Chat messages. The server stores a line first. Then a lobby call tells its readers to fetch it.</summary>
public sealed partial class BackEndManager
{
    private string _writer = "";
    private bool _hasWritten, _isReading;
    private Routine? _lastLine;

    public void SendPublicMessage(ChatMessage line) =>
        Say(Scripts.AddGlobalChat, new() { { "text", line.Content } }, line, LobbyCalls.SendAllChatMessage, line.Content);

    /// <param name="last">Number of the newest line that the game has; 0 to get the latest lines.</param>
    public void RecievePublicMessage(int last) => Ask(Scripts.GetNewGlobalChatMessage, LinesAfter(last), static reply =>
        PublicMessages.PasteMessagesFromBackend(ChatLine.Read(reply)));

    private static PostParams LinesAfter(int last) =>
        last > 0 ? new() { { "lastmessage", last } } : new() { { "number", StaticIdentifiers.MaxMessages } };

    public void SendPrivateMessage(ChatMessage line, string nick)
    {
        var call = Records.Join(Separator.Field, ChatManager.OwnName, nick, line.Content);
        Say(Scripts.AddPrivateChat, LineTo(nick, line), line, LobbyCalls.SendPrivateMessage, call);
    }

    private static PostParams LineTo(string nick, ChatMessage line) => new() { { "text", line.Content }, { "tonick", nick } };

    internal void RecievePrivateMessage(int last, string nick, Action<IReadOnlyList<ChatLine>> take) =>
        Ask(Scripts.GetPrivateChatMessage, new() { { "fromuser", nick }, { "lastmessage", last } }, reply => take(ChatLine.Read(reply)));

    public void SendPlatoonChatMessage(ChatMessage line, string mate) =>
        Say(Scripts.AddPlatoonChat, LineTo(mate, line), line, LobbyCalls.SendPlatoonMessage, line.Content);

    /// <summary>
    /// Leaves a message without notifying the platoon mate, who finds it while waiting. Sent at once, because the game may be about to
    /// quit.
    /// </summary>
    internal void LeaveWord(string text, string mate) => Ask(Scripts.AddPlatoonChat, new() { { "text", text }, { "tonick", mate } });

    /// <summary>Fetches all messages of the platoon mate that haven't been fetched yet.</summary>
    public void GetPlatoonChatMessage(string mate)
    {
        _writer = mate;
        _hasWritten = true;
        if (!_isReading) Begin(ReadPlatoon());
    }

    /// <summary>Repeats until no message is left: each reply has only one, and calls get lost while the reader is away.</summary>
    private IEnumerator<Wait> ReadPlatoon()
    {
        for (_isReading = true; _hasWritten;)
        {
            _hasWritten = false;
            var mate = _writer;
            yield return Wait.For(Ask(Scripts.GetPlatoonChatMessage, new() { { "fromnick", mate } }, reply =>
            {
                if (reply == "") return;
                _hasWritten = true;
                PlatoonController.AddMessage(Nicks.Now(mate), reply);
            }));
        }
        _isReading = false;
    }

    /// <param name="call">Lobby call that notifies the readers.</param>
    private void Say(Script script, PostParams own, ChatMessage line, LobbyCall call, string text) =>
        _lastLine = Begin(SayAfter(_lastLine, () => Ask(script, own, reply => Wake(reply, line, call, text))));

    /// <summary>
    /// Sends a line once the previous one has been sent: requests can overtake each other, and the server keeps lines in order of arrival.
    /// </summary>
    private static IEnumerator<Wait> SayAfter(Routine? before, Func<Routine> say)
    {
        if (before != null) yield return Wait.For(before);
        before = null; // otherwise each line would keep all earlier ones in memory
        yield return Wait.For(say());
    }

    /// <param name="line">The line that the server has replied to.</param>
    private static void Wake(string reply, ChatMessage line, LobbyCall call, string text)
    {
        line.IsAwaited = reply != Answers.Ok;
        if (reply == Answers.Ok) ChatManager.Instance?.Call(call, text);
        else if (reply == Answers.Banned) ChatBanController.TakeServersBan();
    }
}
