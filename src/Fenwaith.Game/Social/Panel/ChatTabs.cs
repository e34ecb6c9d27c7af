namespace Fenwaith.Game;

/// <summary>The tabs of the chat panel.</summary>
public enum ActualChatPanel { Public, Private, Platoon, Clan, Notification, BrigadeBattle }

/// <summary>Which tabs of the chat panel the player can open, how many unread messages they have, and which one is most urgent.</summary>
public sealed class ChatTabs(PublicChat publicChat, PlayerInbox inbox, PlayerClan clan, NoticeBoard notices)
{
    /// <summary>The tabs with unread messages to count, most urgent first. The public chat doesn't count, because it is always busy.</summary>
    private static readonly ImmutableArray<ChatTab> _countedTabs =
    [
        ChatTab.Platoon,
        ChatTab.BrigadeBattle,
        ChatTab.Private,
        ChatTab.Notification,
        ChatTab.Clan,
    ];

    internal ChatTab FirstEnabledTab => Enum.GetValues<ChatTab>().First(tab => !IsDisabled(tab));

    /// <summary>Whether a tab is unavailable. The server can turn off some chats, and clan wars require a clan.</summary>
    public bool IsDisabled(ChatTab tab) => tab switch
    {
        ChatTab.Public => !PublicChat.IsAvailable,
        ChatTab.Private => !PrivateChats.IsAvailable,
        ChatTab.BrigadeBattle => !clan.IsJoined,
        _ => false,
    };

    /// <summary>Returns a tab, or the one to open instead if it is disabled.</summary>
    internal ChatTab FindEnabledTab(ChatTab tab)
    {
        if (!IsDisabled(tab)) return tab;
        return tab == ChatTab.BrigadeBattle ? ChatTab.Clan : FirstEnabledTab;
    }

    /// <summary>Whether this version of the game is recent enough for a tab. Clans require the latest version.</summary>
    internal static bool IsVersionSufficient(ChatTab tab) =>
        !IsClanTab(tab) || BackEndManager.Session.NewestVersion is { IsGameOutdated: false, HasProtocolMismatch: false };

    internal static bool IsClanTab(ChatTab tab) => tab is ChatTab.Clan or ChatTab.BrigadeBattle;

    /// <summary>Loads from the server what is new in a tab. Called when the player opens it.</summary>
    internal void LoadContent(ChatTab tab)
    {
        if (tab == ChatTab.Public) publicChat.Fetch();
        if (tab == ChatTab.Notification) inbox.Load();
        if (IsClanTab(tab)) clan.Load();
    }

    /// <summary>Called in each frame while the player is looking at a tab.</summary>
    internal void Update(ChatTab tab)
    {
        if (tab == ChatTab.Public) publicChat.Update();
    }

    public int UnreadCount
    {
        get
        {
            var messageCount = 0;
            foreach (var tab in _countedTabs) messageCount += GetUnreadCount(tab);
            return messageCount;
        }
    }

    public int UnreadTabCount
    {
        get
        {
            var tabCount = 0;
            foreach (var tab in _countedTabs)
                if (GetUnreadCount(tab) > 0) tabCount++;
            return tabCount;
        }
    }

    public int GetUnreadCount(ChatTab tab) =>
        tab == ChatTab.Notification ? inbox.NewCount : notices.In(tab).UnreadCount;

    /// <summary>Resets the unread count of a tab, usually because the player has opened it.</summary>
    internal void MarkAsRead(ChatTab tab)
    {
        if (tab == ChatTab.Notification) inbox.MarkAllAsSeen();
        else notices.In(tab).MarkAsRead();
    }

    /// <summary>Returns the most urgent tab with unread messages, or the last one that was open if there are none.</summary>
    internal ChatTab FindUnreadTab(ChatTab lastTab) => _countedTabs.FirstOrDefault(
        tab => GetUnreadCount(tab) > 0 && IsVersionSufficient(tab),
        defaultValue: IsVersionSufficient(lastTab) ? lastTab : ChatTab.Public);
}
