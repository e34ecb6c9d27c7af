namespace Fenwaith.Game;

/// <summary>Reaches players in the menu immediately through the lobby room, and others through the server, which keeps messages.</summary>
public sealed class Messenger(OwnNickname nickname)
{
    /// <summary>How long to wait for a reply from the server. Until then, further clicks on the same button are ignored.</summary>
    internal const double ReplyTimeoutSeconds = 3;

    public string OwnNick => nickname.UpdateFromAccount();

    /// <summary>The server connection of the current scene, or null if the scene has none.</summary>
    public BackEndManager? Server => BackEndManager.Instance;

    /// <summary>The player's access to the lobby room. Only the menu has one.</summary>
    public LobbyMember? Lobby => ChatManager.Instance;

    /// <summary>Whether the player is in the lobby room. Otherwise, their lobby calls reach nobody.</summary>
    public bool IsInLobby => Lobby is { IsOffline: false };

    public bool IsOnline(string nick) => LobbyRoom.Contains(nick);
    public void Call(LobbyCall lobbyCall, string text, string receiverNick = "") => Lobby?.Call(lobbyCall, text, receiverNick);

    public void CallWithOwnNick(LobbyCall lobbyCall, params IEnumerable<string> otherFields) =>
        Call(lobbyCall, Records.Join(lobbyCall.Separator, [OwnNick, .. otherFields]));

    /// <summary>Sends a notification to a player's inbox. If they are online, a lobby call makes their game load it immediately.</summary>
    /// <param name="name">The name in the notification's text.</param>
    public void SendNote(string nick, NoteText noteText, string name, LobbyCall lobbyCall, params IEnumerable<string> callFields)
    {
        var callText = Records.Join(lobbyCall.Separator, callFields);
        Server?.Inbox.SendNotification(nick, noteText.Code, noteText.FormatText(name), () => Call(lobbyCall, callText, nick));
    }
}
