namespace Fenwaith.Game;

/// <summary>
/// The tabs of the chat panel: which of them the player can open, how many unread messages they have, and which one is most urgent.
/// </summary>
public static class ChatTabs
{
    /// <summary>The tabs that can have unread messages, most urgent first.</summary>
    private static readonly ImmutableArray<ActualChatPanel> _tabsByUrgency =
    [
        ActualChatPanel.Platoon,
        ActualChatPanel.BrigadeBattle,
        ActualChatPanel.Private,
        ActualChatPanel.Notification,
        ActualChatPanel.Clan,
    ];

    internal static ActualChatPanel FirstEnabledTab => Enum.GetValues<ActualChatPanel>().First(static tab => !IsDisabled(tab));

    /// <summary>Whether a tab is unavailable. The server can turn off some chats, and clan wars require a clan.</summary>
    public static bool IsDisabled(ActualChatPanel tab) => tab switch
    {
        ActualChatPanel.Public => Preferences.GetInteger("publicchatbut", 1) == 0,
        ActualChatPanel.Private => Preferences.GetInteger("privatechatbut", 1) == 0,
        ActualChatPanel.BrigadeBattle => !Social.Clan.IsJoined,
        _ => false,
    };

    /// <summary>Whether this version of the game is recent enough for a tab. Clans require the latest version.</summary>
    internal static bool IsVersionSufficient(ActualChatPanel tab) =>
        !IsClanTab(tab) || UserAccount.Instance.NewestVersion is { IsGameOutdated: false, HasProtocolMismatch: false };

    /// <summary>Loads from the server what is new in a tab.</summary>
    internal static void LoadContent(ActualChatPanel tab)
    {
        if (tab == ActualChatPanel.Public) Social.PublicChat.Fetch();
        if (tab == ActualChatPanel.Notification) Social.Inbox.Load();
        if (IsClanTab(tab)) Social.Clan.Load();
    }

    internal static bool IsClanTab(ActualChatPanel tab) => tab is ActualChatPanel.Clan or ActualChatPanel.BrigadeBattle;

    // ---- unread messages ----

    /// <summary>Number of unread messages in all chats and in the inbox.</summary>
    public static int UnreadCount
    {
        get
        {
            var messageCount = 0;
            foreach (var tab in _tabsByUrgency) messageCount += GetUnreadCount(tab);
            return messageCount;
        }
    }

    /// <summary>Number of tabs with unread messages.</summary>
    public static int UnreadTabCount
    {
        get
        {
            var tabCount = 0;
            foreach (var tab in _tabsByUrgency)
                if (GetUnreadCount(tab) > 0) tabCount++;
            return tabCount;
        }
    }

    public static int GetUnreadCount(ActualChatPanel tab) =>
        tab == ActualChatPanel.Notification ? Social.Inbox.NewCount : ChatNotices.In(tab).UnreadCount;

    /// <summary>Resets the unread count of a tab, usually because the player has opened it.</summary>
    internal static void MarkAsRead(ActualChatPanel tab)
    {
        if (tab == ActualChatPanel.Notification) Social.Inbox.MarkAllAsSeen();
        else ChatNotices.In(tab).MarkAsRead();
    }

    /// <summary>Returns the most urgent tab with unread messages, or the last one that was open if there are none.</summary>
    internal static ActualChatPanel FindUnreadTab(ActualChatPanel lastTab) => _tabsByUrgency.FirstOrDefault(
        static tab => GetUnreadCount(tab) > 0 && IsVersionSufficient(tab),
        defaultValue: IsVersionSufficient(lastTab) ? lastTab : ActualChatPanel.Public);
}
