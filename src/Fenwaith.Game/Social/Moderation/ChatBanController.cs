namespace Fenwaith.Game;

/// <summary>Counts foul language, and closes the chat to those who don't stop.</summary>
public static class ChatBanController
{
    public static void BanMe(string reason) => StillToCome.Tell(nameof(ChatBanController));
}
