namespace Fenwaith.Game;

/// <summary>The tabs of the chat panel. Notification is the inbox, and BrigadeBattle is for clan wars.</summary>
/// <remarks>Most code uses the shorter alias <see cref="ChatTab"/>.</remarks>
public enum ActualChatPanel { Public, Private, Platoon, Clan, Notification, BrigadeBattle }

/// <summary>Which tabs of the chat panel the player can open, how many unread messages they have, and which one is most urgent.</summary>
public sealed class ChatTabs
{
    /// <summary>The tabs with unread messages to count, most urgent first. The public chat doesn't count, because it is always busy.</summary>
    private static readonly ImmutableArray<ChatTab> _countedTabs =
        [ChatTab.Platoon, ChatTab.BrigadeBattle, ChatTab.Private, ChatTab.Notification, ChatTab.Clan];

    private readonly Dictionary<ChatTab, Tab> _tabs;

    public ChatTabs(PublicChat publicChat, PlayerInbox inbox, PlayerClan clan, NoticeBoard notices)
    {
        _tabs = new()
        {
            [ChatTab.Public] = CreateChatTab(ChatTab.Public) with
            {
                IsAvailable = static () => PublicChat.IsAvailable,
                Load = publicChat.Fetch,
                Update = publicChat.Update,
            },
            [ChatTab.Private] = CreateChatTab(ChatTab.Private) with { IsAvailable = static () => PrivateChats.IsAvailable },
            [ChatTab.Platoon] = CreateChatTab(ChatTab.Platoon),
            [ChatTab.Clan] = CreateChatTab(ChatTab.Clan) with { Load = () => clan.Load() },
            [ChatTab.Notification] = new(() => inbox.NewCount, inbox.MarkAllAsSeen) { Load = inbox.Load },
            [ChatTab.BrigadeBattle] = CreateChatTab(ChatTab.BrigadeBattle) with
            {
                IsAvailable = () => clan.IsJoined,
                Load = () => clan.Load(),
            },
        };

        Tab CreateChatTab(ChatTab tab) => new(() => notices.In(tab).UnreadCount, notices.In(tab).MarkAsRead);
    }

    internal ChatTab FirstEnabledTab => Enum.GetValues<ChatTab>().First(tab => !IsDisabled(tab));

    /// <summary>Number on the badge of the button that opens the chat panel.</summary>
    public int UnreadCount
    {
        get
        {
            var messageCount = 0;
            foreach (var tab in _countedTabs) messageCount += GetUnreadCount(tab);
            return messageCount;
        }
    }

    /// <summary>When this number rises, the announcer mentions the new messages.</summary>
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

    public bool IsDisabled(ChatTab tab) => !_tabs[tab].IsAvailable();
    public int GetUnreadCount(ChatTab tab) => _tabs[tab].GetUnreadCount();

    /// <summary>Resets the unread count of a tab, usually because the player has opened it.</summary>
    internal void MarkAsRead(ChatTab tab) => _tabs[tab].MarkAsRead();

    /// <summary>Loads from the server what is new in a tab. Called when the player opens it.</summary>
    internal void LoadContent(ChatTab tab) => _tabs[tab].Load?.Invoke();

    /// <summary>Called in each frame while the player is looking at a tab.</summary>
    internal void Update(ChatTab tab) => _tabs[tab].Update?.Invoke();

    internal ChatTab FindEnabledTab(ChatTab tab)
    {
        if (!IsDisabled(tab)) return tab;
        return tab == ChatTab.BrigadeBattle ? ChatTab.Clan : FirstEnabledTab;
    }

    /// <summary>Returns the most urgent tab with unread messages, or the last one that was open if there are none.</summary>
    internal ChatTab FindUnreadTab(ChatTab lastTab)
    {
        foreach (var tab in _countedTabs)
            if (GetUnreadCount(tab) > 0 && IsVersionSufficient(tab)) return tab;
        return IsVersionSufficient(lastTab) ? lastTab : ChatTab.Public;
    }

    /// <summary>Whether this version of the game is recent enough for a tab. Clans require the latest version.</summary>
    internal static bool IsVersionSufficient(ChatTab tab) =>
        !IsClanTab(tab) || BackEndManager.Session.NewestVersion is { IsGameOutdated: false, HasProtocolMismatch: false };

    internal static bool IsClanTab(ChatTab tab) => tab is ChatTab.Clan or ChatTab.BrigadeBattle;

    /// <summary>How to count a tab's unread messages, and how to load new ones.</summary>
    private sealed record Tab(Func<int> GetUnreadCount, Action MarkAsRead)
    {
        /// <summary>The server can turn off some chats, and clan wars require a clan.</summary>
        public Func<bool> IsAvailable { get; init; } = static () => true;
        public Action? Load { get; init; }

        /// <summary>Called in each frame while the tab is visible.</summary>
        public Action? Update { get; init; }
    }
}
