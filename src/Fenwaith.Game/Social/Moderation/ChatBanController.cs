namespace Fenwaith.Game;

/// <summary>Short names for the player's ban from the chats. See <see cref="ChatBan"/>.</summary>
public static class ChatBanController
{
    public static bool CanUseChat => Social.ChatBan.CanUseChat;

    public static void BanMe(string reason) => Social.ChatBan.AddOffence(reason);
    public static void UnbanMe() => Social.ChatBan.Refresh();
}
