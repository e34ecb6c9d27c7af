namespace Fenwaith.Game;

public static class ChatManager
{
    /// <summary>The room that every player in the menu is in.</summary>
    public const string allChatRoomName = "all_chat_room";
}
