namespace Fenwaith.Game;

/// <summary>The panel with the chats, the platoon and the inbox, each in a tab of its own.</summary>
public sealed class ChatPanelController : HangarPage
{
    private const double BusyListIntervalSeconds = 10;

    /// <summary>The tabs that can have unread messages, most urgent first.</summary>
    private static readonly ImmutableArray<ActualChatPanel> _tabsByUrgency =
    [
        ActualChatPanel.Platoon,
        ActualChatPanel.BrigadeBattle,
        ActualChatPanel.Private,
        ActualChatPanel.Notification,
        ActualChatPanel.Clan,
    ];

    public static ChatPanelController? Instatce => Registry<ChatPanelController>.NewestComponent;

    /// <summary>The node with the content of each tab.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> TabContents { get; init; }

    /// <summary>Markers that are shown on tabs with unread messages.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> UnreadMarkers { get; init; }

    /// <summary>The buttons that select a tab.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> TabButtons { get; init; }

    /// <summary>Highlights the selected tab.</summary>
    public required Action<ActualChatPanel> HighlightTab { get; init; }

    protected override Swipe? BackSwipe { get; } = new(isDiagonal: true);

    private double _nextBusyListTime;

    public ActualChatPanel ActualChatType { get; private set; }

    /// <summary>Whether the chat panel is available. The server can turn it off.</summary>
    public static bool IsAvailable => Preferences.GetInteger("comcenbut", 1) != 0;

    /// <summary>Whether a chat tab is unavailable. The server can turn off some chats, and clan wars require a clan.</summary>
    public static bool IsTabDisabled(ActualChatPanel tab) => tab switch
    {
        ActualChatPanel.Public => Preferences.GetInteger("publicchatbut", 1) == 0,
        ActualChatPanel.Private => Preferences.GetInteger("privatechatbut", 1) == 0,
        ActualChatPanel.BrigadeBattle => !ClanManager.HasClan,
        _ => false,
    };

    private static ActualChatPanel FirstEnabledTab => Enum.GetValues<ActualChatPanel>().First(static tab => !IsTabDisabled(tab));

    private static bool IsClanTab(ActualChatPanel tab) => tab is ActualChatPanel.Clan or ActualChatPanel.BrigadeBattle;

    /// <summary>Whether this version of the game is recent enough for a tab. Clans require the latest version.</summary>
    private static bool IsVersionSufficient(ActualChatPanel tab) =>
        !IsClanTab(tab) || UserAccount.Instance is { IsOutdated: false, HasProtocolMismatch: false };

    /// <summary>Opens the panel and selects a tab, or the first available one. Also called when the player clicks a tab.</summary>
    public void Open(ActualChatPanel tab)
    {
        if (tab is ActualChatPanel.Public or ActualChatPanel.Private && IsTabDisabled(tab)) tab = FirstEnabledTab;
        if (!IsVersionSufficient(tab))
        {
            ShowOutdatedMessage();
            if (ShowNow && IsVersionSufficient(ActualChatType)) return;
            tab = FirstEnabledTab;
        }
        if (IsClanTab(tab) != IsClanTab(ActualChatType)) _nextBusyListTime = 0; // clan members and friends are in separate lists
        ActualChatType = tab;
        if (!ShowNow) ShowPanel();
        HighlightTab(tab);
        foreach (var (contentTab, tabContent) in TabContents) tabContent.IsOn = contentTab == tab;
        NotificationController.SetAsEmpty(tab);
        if (tab == ActualChatPanel.Public) PublicMessages.GetMessagesFromBackend();
        if (tab == ActualChatPanel.Notification) NotificationController.GetNotification();
        if (IsClanTab(tab)) ClanManager.Setup();
    }

    private static void ShowOutdatedMessage()
    {
        if (UserAccount.Instance.IsOutdated) WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion();
        else WindowManager.ShowWindowSystemMessage()?.SetDifferentNetVersion();
    }

    /// <summary>Updates the lists of players in all tabs.</summary>
    public void RefreshAllList()
    {
        var lists = new List<UserList>();
        foreach (var tabContent in TabContents.Values) tabContent.GetBelow(lists);
        foreach (var list in lists) list.Refresh();
    }

    /// <summary>Adds a private chat with a player to the list, unless there already is one.</summary>
    public static void PastePrivateUser(string nick)
    {
        if (PrivateUserCollection.Find(nick) == null) PrivateUserCollection.Open(nick, isSender: true);
    }

    /// <summary>Whether the player is searching for a clan to challenge. Going back then closes the search before the panel.</summary>
    public bool BattleWindowShowed { get; set; }

    public override void GoBack()
    {
        if (BattleWindowShowed && ActualChatType == ActualChatPanel.BrigadeBattle) BattleWindowShowed = false;
        else base.GoBack();
    }

    /// <summary>Opens the most urgent tab with unread messages. If there are none, opens the tab that was used last.</summary>
    public void OpenUnreadTab()
    {
        var lastTab = IsVersionSufficient(ActualChatType) ? ActualChatType : ActualChatPanel.Public;
        Open(_tabsByUrgency.FirstOrDefault(
            static tab => NotificationController.GetUnreadCount(tab) > 0 && IsVersionSufficient(tab), defaultValue: lastTab));
    }

    protected override void OnOpened()
    {
        // The announcer says that the player is connected, so this is only played while they are.
        if (ChatManager.Instance is { IsOffline: false }) AudioController.Instance?.PlayCommCenter();
        ChatBanController.UnbanMe();
        ChatManager.Instance?.Setup();
        GarageManager.Instance?.ShowBesideWidePanel();
    }

    /// <summary>
    /// This panel opens automatically after a platoon battle or a clan war. Once it is closed, the menu can show its other messages.
    /// </summary>
    protected override void OnClosed()
    {
        TeamPlay.BackFromTeamGame = false;
        PlatinumButtonController.Instance?.Refresh();
        base.OnClosed();
    }

    protected override void Show()
    {
        ClanManager.SetLock();
        UpdateTabs();
    }

    private void UpdateTabs()
    {
        foreach (var (tab, marker) in UnreadMarkers) marker.IsOn = NotificationController.GetUnreadCount(tab) > 0;
        foreach (var (tab, tabButton) in TabButtons) tabButton.IsOn = !IsTabDisabled(tab);
        if (IsTabDisabled(ActualChatType)) Open(ActualChatType == ActualChatPanel.BrigadeBattle ? ActualChatPanel.Clan : ActualChatType);
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (!ShowNow) return;
        UpdateTabs();
        if (ActualChatType == ActualChatPanel.Public) PublicMessages.Update();
        if (Clock.Now < _nextBusyListTime) return;
        _nextBusyListTime = Clock.Now + BusyListIntervalSeconds;
        BackEndManager.Instance?.GetBusyList(IsClanTab(ActualChatType) ? BackEndManager.ClanListType : BackEndManager.FriendListType);
    }
}
