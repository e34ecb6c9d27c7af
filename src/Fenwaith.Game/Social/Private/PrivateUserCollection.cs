namespace Fenwaith.Game;

/// <summary>Short names for the player's private chats. See <see cref="PrivateChats"/>.</summary>
public static class PrivateUserCollection
{
    public static IReadOnlyList<UserMessages> UserMessages => Social.Instance.PrivateChats.All;

    public static UserMessages? Find(string nick) => Social.Instance.PrivateChats.Find(nick);
    public static UserMessages Open(string nick, bool isSender) => Social.Instance.PrivateChats.Open(nick, isSender);
    public static void RemoveUserMessage(string nick) => Social.Instance.PrivateChats.Remove(nick);
}
