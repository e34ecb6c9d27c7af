namespace Fenwaith.Game;

/// <summary>The chat of the menu.</summary>
public sealed class ChatRoomScreen : Component, IKnown
{
    public static ChatRoomScreen? Instance => Known<ChatRoomScreen>.One;

    public void AddChatMessageToList(string message) => StillToCome.Tell(nameof(ChatRoomScreen));
}
