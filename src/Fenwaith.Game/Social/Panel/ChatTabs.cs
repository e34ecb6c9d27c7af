namespace Fenwaith.Game;

/// <summary>Rules for the tabs of the chat panel: which of them the player can open, and which one is most urgent.</summary>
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
        ActualChatPanel.BrigadeBattle => !ClanManager.HasClan,
        _ => false,
    };

    /// <summary>Whether this version of the game is recent enough for a tab. Clans require the latest version.</summary>
    internal static bool IsVersionSufficient(ActualChatPanel tab) =>
        !IsClanTab(tab) || UserAccount.Instance is { IsOutdated: false, HasProtocolMismatch: false };

    internal static bool IsClanTab(ActualChatPanel tab) => tab is ActualChatPanel.Clan or ActualChatPanel.BrigadeBattle;

    /// <summary>Returns the most urgent tab with unread messages, or the last one that was open if there are none.</summary>
    internal static ActualChatPanel FindUnreadTab(ActualChatPanel lastTab) => _tabsByUrgency.FirstOrDefault(
        static tab => NotificationController.GetUnreadCount(tab) > 0 && IsVersionSufficient(tab),
        defaultValue: IsVersionSufficient(lastTab) ? lastTab : ActualChatPanel.Public);
}
