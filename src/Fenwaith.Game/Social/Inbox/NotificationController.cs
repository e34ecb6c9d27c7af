namespace Fenwaith.Game;

/// <summary>Short names for the player's inbox. See <see cref="PlayerInbox"/>.</summary>
public static class NotificationController
{
    public static void GetNotification() => Social.Instance.Inbox.Load();
    public static void PasteNotifications(string reply) => Social.Instance.Inbox.Receive(reply);
    public static void SetAsEmpty(ActualChatPanel tab) => Social.Instance.ChatTabs.MarkAsRead(tab);
    public static void DeleteMessage(NotificationMessage note) => Social.Instance.Inbox.Delete(note);
    public static void DeleteSameNotifications(string messageCode, string message) => Social.Instance.Inbox.DeleteSame(messageCode, message);
    public static void DeleteClanNotificationsAfterDisband() => Social.Instance.Inbox.DeleteJoinRequests();
}
