namespace Fenwaith.Game;

/// <summary>The chat of the menu.</summary>
public sealed class ChatRoomScreen : Component
{
    private static ChatRoomScreen? _instance;

    static ChatRoomScreen() => GameHost.Fresh += static () => _instance = null;

    public static ChatRoomScreen? Instance => _instance = _instance.OrNone() ?? Scenes.Find<ChatRoomScreen>("TeamPlay");

    public void AddChatMessageToList(string message) => StillToCome.Tell(nameof(ChatRoomScreen));
}
