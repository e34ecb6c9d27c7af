namespace Fenwaith.Game;

/// <summary>The messages between the two players of a platoon, and this player's part of the conversation.</summary>
public sealed class PlatoonChat(Platoon platoon, Messenger messenger, ChatNotices notices)
{
    /// <summary>Tells the teammate's game that the player has left. Can't be typed, because typed text is sent in lower case.</summary>
    internal static readonly string GoodbyeMessage = LobbyCalls.PlatoonLeft.Name;

    private readonly List<ChatMessage> _messages = [];

    /// <summary>The last teammate who left. Some of their messages may only arrive now. Empty if there is none.</summary>
    private string _formerTeammate = "";

    public IReadOnlyList<ChatMessage> Messages => _messages;

    /// <summary>Sends a text that the player has typed to the teammate. If it can't be sent, the player is told why.</summary>
    public bool Send(string text)
    {
        if (!platoon.State.IsInPlatoon)
        {
            notices.ShowRefusal(UiText.WaitingForChat.Format(platoon.TeammateNick));
            return false;
        }
        if (OutgoingText.TryCreateMessage(text, messenger.OwnNick, notices) is not { } message) return false;
        _messages.AddMessage(message);
        messenger.Server?.Chat.SendToTeammate(message, platoon.TeammateNick);
        return true;
    }

    /// <summary>Loads new messages from the teammate or a former one.</summary>
    public void Fetch(string sender) => messenger.Server?.TeammateMessages.Fetch(
        sender, (nick, text) => Receive(Nicknames.GetCurrentNick(nick), text));

    /// <summary>Loads what the teammate wrote before they left the platoon.</summary>
    internal void FetchLastMessages(string formerTeammate)
    {
        _formerTeammate = formerTeammate;
        Fetch(formerTeammate);
    }

    /// <summary>Handles a message from the teammate, or a late one from the former teammate. Ignores messages from others.</summary>
    internal void Receive(string nick, string text)
    {
        var isTeammate = nick == platoon.TeammateNick;
        if (text == GoodbyeMessage)
        {
            if (isTeammate) HandleGoodbye();
            return;
        }
        if (isTeammate) _messages.AddMessage(new(nick, text));
        else if (nick == _formerTeammate && !platoon.State.IsInPlatoon) notices.KeepLateMessage(new(nick, text));
        else return;
        notices.AddUnread();
    }

    private void HandleGoodbye()
    {
        var isTeammateAway = platoon.State.Stage == PlatoonStage.Separated;
        if (isTeammateAway) platoon.Abandon(); // if the teammate is here, the goodbye is from an earlier platoon
    }

    /// <summary>Returns what a player has written since the other one last did, for example a goodbye.</summary>
    internal IReadOnlyList<ChatMessage> GetLastMessagesFrom(string nick)
    {
        var lastOtherIndex = _messages.FindLastIndex(message => message.Login != nick);
        return _messages[(lastOtherIndex + 1)..];
    }

    internal void Reset()
    {
        _messages.Clear();
        _formerTeammate = "";
    }
}
