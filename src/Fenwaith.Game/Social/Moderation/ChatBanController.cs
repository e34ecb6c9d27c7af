namespace Fenwaith.Game;

/// <summary>Short names for the player's ban from the chats. See <see cref="ChatBan"/>.</summary>
public static class ChatBanController
{
    public static bool CanUseChat => Social.Instance.ChatBan.CanUseChat;

    /// <param name="reason">The offensive text. Only the number of offences is stored.</param>
    public static void BanMe(string reason) => Social.Instance.ChatBan.CountOffence();
    public static void UnbanMe() => Social.Instance.ChatBan.Refresh();
}
