namespace Fenwaith.Game;

/// <summary>Short names for the chat of everyone in the main menu. See <see cref="PublicChat"/>.</summary>
public static class PublicMessages
{
    public static void AddMessage(ChatMessage message) => Social.PublicChat.Add(message);
    public static void GetMessagesFromBackend() => Social.PublicChat.Fetch();
    internal static void PasteMessagesFromBackend(IReadOnlyList<ServerChatMessage> messages) => Social.PublicChat.Receive(messages);
}
