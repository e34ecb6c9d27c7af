using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Reaches other players: immediately through the lobby room if they are in the menu, and through the server, which keeps messages for them.
/// </summary>
public sealed class Messenger
{
    /// <summary>The player's nickname, as other players see it.</summary>
    public string OwnNick => ChatManager.OwnName;

    /// <summary>The server connection of the current scene, or null if the scene has none.</summary>
    public BackEndManager? Server => BackEndManager.Instance;

    /// <summary>Whether the player is in the lobby room. Otherwise, their remote calls reach nobody.</summary>
    public bool IsInLobby => ChatManager.Instance is { IsOffline: false };

    /// <summary>Whether another player is in the lobby room.</summary>
    public bool IsOnline(string nick) => LobbyRoom.Contains(nick);

    /// <inheritdoc cref="ChatManager.Call"/>
    public void Call(LobbyCall lobbyCall, string text, string receiverNick = "") =>
        ChatManager.Instance?.Call(lobbyCall, text, receiverNick);

    /// <summary>Sends a remote call that has the player's own nick as its first field.</summary>
    public void CallWithOwnNick(LobbyCall lobbyCall, params IEnumerable<string> otherFields) =>
        Call(lobbyCall, Records.Join(lobbyCall.Separator, [OwnNick, .. otherFields]));

    /// <summary>Sends a notification to a player's inbox. If they are online, a remote call makes their game load it immediately.</summary>
    /// <param name="name">The name in the notification's text.</param>
    public void SendNote(string nick, NoteText noteText, string name, LobbyCall lobbyCall, params IEnumerable<string> callFields)
    {
        var callText = Records.Join(lobbyCall.Separator, callFields);
        Server?.Players.SendNotification(nick, noteText.Code, noteText.FormatText(name), () => Call(lobbyCall, callText, nick));
    }
}
