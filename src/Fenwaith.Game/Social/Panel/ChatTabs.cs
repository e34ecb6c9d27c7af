namespace Fenwaith.Game;

/// <summary>The tabs of the chat panel.</summary>
public enum ActualChatPanel { Public, Private, Platoon, Clan, Notification, BrigadeBattle }

/// <summary>Which tabs of the chat panel the player can open, how many unread messages they have, and which one is most urgent.</summary>
public sealed class ChatTabs(PublicChat publicChat, PlayerInbox inbox, PlayerClan clan, NoticeBoard notices)
{
    /// <summary>The tabs with unread messages to count, most urgent first. The public chat doesn't count, because it is always busy.</summary>
    private static readonly ImmutableArray<ActualChatPanel> _countedTabs =
    [
        ActualChatPanel.Platoon,
        ActualChatPanel.BrigadeBattle,
        ActualChatPanel.Private,
        ActualChatPanel.Notification,
        ActualChatPanel.Clan,
    ];

    internal ActualChatPanel FirstEnabledTab => Enum.GetValues<ActualChatPanel>().First(tab => !IsDisabled(tab));

    /// <summary>Whether a tab is unavailable. The server can turn off some chats, and clan wars require a clan.</summary>
    public bool IsDisabled(ActualChatPanel tab) => tab switch
    {
        ActualChatPanel.Public => !PublicChat.IsAvailable,
        ActualChatPanel.Private => !PrivateChats.IsAvailable,
        ActualChatPanel.BrigadeBattle => !clan.IsJoined,
        _ => false,
    };

    /// <summary>Returns a tab, or the one to open instead if it is disabled.</summary>
    internal ActualChatPanel FindEnabledTab(ActualChatPanel tab)
    {
        if (!IsDisabled(tab)) return tab;
        return tab == ActualChatPanel.BrigadeBattle ? ActualChatPanel.Clan : FirstEnabledTab;
    }

    /// <summary>Whether this version of the game is recent enough for a tab. Clans require the latest version.</summary>
    internal static bool IsVersionSufficient(ActualChatPanel tab) =>
        !IsClanTab(tab) || BackEndManager.Session.NewestVersion is { IsGameOutdated: false, HasProtocolMismatch: false };

    internal static bool IsClanTab(ActualChatPanel tab) => tab is ActualChatPanel.Clan or ActualChatPanel.BrigadeBattle;

    /// <summary>Loads from the server what is new in a tab. Called when the player opens it.</summary>
    internal void LoadContent(ActualChatPanel tab)
    {
        if (tab == ActualChatPanel.Public) publicChat.Fetch();
        if (tab == ActualChatPanel.Notification) inbox.Load();
        if (IsClanTab(tab)) clan.Load();
    }

    /// <summary>Called in each frame while the player is looking at a tab.</summary>
    internal void Update(ActualChatPanel tab)
    {
        if (tab == ActualChatPanel.Public) publicChat.Update();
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

    public int GetUnreadCount(ActualChatPanel tab) =>
        tab == ActualChatPanel.Notification ? inbox.NewCount : notices.In(tab).UnreadCount;

    /// <summary>Resets the unread count of a tab, usually because the player has opened it.</summary>
    internal void MarkAsRead(ActualChatPanel tab)
    {
        if (tab == ActualChatPanel.Notification) inbox.MarkAllAsSeen();
        else notices.In(tab).MarkAsRead();
    }

    /// <summary>Returns the most urgent tab with unread messages, or the last one that was open if there are none.</summary>
    internal ActualChatPanel FindUnreadTab(ActualChatPanel lastTab) => _countedTabs.FirstOrDefault(
        tab => GetUnreadCount(tab) > 0 && IsVersionSufficient(tab),
        defaultValue: IsVersionSufficient(lastTab) ? lastTab : ActualChatPanel.Public);
}
