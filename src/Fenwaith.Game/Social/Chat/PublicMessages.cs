namespace Fenwaith.Game;

/// <summary>Short names for the chat of everyone in the main menu. See <see cref="PublicChat"/>.</summary>
public static class PublicMessages
{
    public static void AddMessage(ChatMessage message) => Social.Instance.PublicChat.Add(message);
    public static void GetMessagesFromBackend() => Social.Instance.PublicChat.Fetch();
    internal static void PasteMessagesFromBackend(IReadOnlyList<ServerChatMessage> messages) => Social.Instance.PublicChat.Receive(messages);
}
