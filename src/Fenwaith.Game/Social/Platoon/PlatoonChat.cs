namespace Fenwaith.Game;

/// <summary>The messages between the two players in a platoon.</summary>
internal sealed class PlatoonChat(Messenger messenger, ChatNotices notices)
{
    /// <summary>Chat message that says that the player has left. Players can't type it, because they only write in lower case.</summary>
    public static readonly string GoodbyeMessage = LobbyCalls.PlatoonLeft.Name;

    private readonly List<ChatMessage> _messages = [];

    /// <summary>The last teammate who left. Some of their messages may only arrive now. Empty if there is none.</summary>
    public string FormerTeammate { get; set; } = "";

    public IReadOnlyList<ChatMessage> Messages => _messages;

    public bool Send(string text, string teammateNick)
    {
        if (OutgoingText.TryCreateMessage(text, messenger.OwnNick, notices) is not { } message) return false;
        _messages.AddMessage(message);
        messenger.Server?.Chat.SendToTeammate(message, teammateNick);
        return true;
    }

    /// <summary>Adds a message from the teammate, or a late one from the former teammate. Ignores messages from others.</summary>
    public void Receive(string nick, string text, bool isTeammate, bool isInPlatoon)
    {
        if (isTeammate) _messages.AddMessage(new(nick, text));
        else if (nick == FormerTeammate && !isInPlatoon) notices.KeepLateMessage(new(nick, text));
        else return;
        notices.AddUnread();
    }

    /// <summary>Returns what a player has written since the other one last did, for example a goodbye.</summary>
    public IReadOnlyList<ChatMessage> GetLastMessagesFrom(string nick) =>
        _messages[(_messages.FindLastIndex(message => message.Login != nick) + 1)..];

    public void Reset()
    {
        _messages.Clear();
        FormerTeammate = "";
    }
}

/// <summary>The system message in the platoon's chat that tells the player what the platoon is waiting for.</summary>
internal sealed class PlatoonStatusNotice(ChatNotices notices)
{
    private (Phrase Message, NoticeTone Tone)[] _shownMessages = [];

    public void ShowStatus(PlatoonState platoon, string teammateNick)
    {
        var readyStatus = (UiText.PlatoonIsReady, NoticeTone.Good);
        if (platoon.Stage == PlatoonStage.Separated) Show((UiText.WaitingForTeammate, NoticeTone.Neutral));
        else if (!platoon.IsReady) Show();
        else if (!platoon.IsTeammateReady) Show((UiText.WaitingForReady.Format(teammateNick), NoticeTone.Neutral));
        else if (platoon.IsLeader) Show(readyStatus);
        else Show(readyStatus, (UiText.WaitingForPlay.Format(teammateNick), NoticeTone.Neutral));
    }

    public void ShowStarting() => Show((UiText.PlatoonIsStarting, NoticeTone.Good));

    /// <summary>Forgets the message. The caller clears the whole chat.</summary>
    public void Reset() => _shownMessages = [];

    private void Show(params (Phrase Message, NoticeTone Tone)[] messages)
    {
        foreach (var (previousMessage, _) in _shownMessages) notices.Remove(previousMessage);
        _shownMessages = messages;
        foreach (var (message, tone) in messages) notices.Show(message, tone);
    }
}
