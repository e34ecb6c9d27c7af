namespace Fenwaith.Game;

/// <summary>The panel with chats, the platoon and the inbox, each in a tab.</summary>
public sealed class ChatPanelController : HangarPage
{
    private const double SecondsBetweenBusyLists = 10;

    /// <summary>Tabs that can have unread messages, most urgent first.</summary>
    private static readonly ImmutableArray<ActualChatPanel> _tabsByUrgency =
    [
        ActualChatPanel.Platoon,
        ActualChatPanel.BrigadeBattle,
        ActualChatPanel.Private,
        ActualChatPanel.Notification,
        ActualChatPanel.Clan,
    ];

    public static ChatPanelController? Instatce => Registry<ChatPanelController>.Newest;

    /// <summary>The content of each tab.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> Panes { get; init; }

    /// <summary>The markers on tabs with unread messages.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> NewsMarks { get; init; }

    /// <summary>The buttons that select a tab.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> Tabs { get; init; }

    /// <summary>Highlights the selected tab.</summary>
    public required Action<ActualChatPanel> ShowTab { get; init; }

    protected override Swipe? BackSwipe { get; } = new(isSlanting: true);

    private double _nextBusyList;

    public ActualChatPanel ActualChatType { get; private set; }

    /// <summary>Whether the panel is available. The server can turn it off.</summary>
    public static bool IsAvailable => Preferences.GetInteger("comcenbut", 1) != 0;

    /// <summary>Whether a tab is unavailable: the server can turn off chats, and clan wars need a clan.</summary>
    public static bool IsTabDisabled(ActualChatPanel tab) => tab switch
    {
        ActualChatPanel.Public => Preferences.GetInteger("publicchatbut", 1) == 0,
        ActualChatPanel.Private => Preferences.GetInteger("privatechatbut", 1) == 0,
        ActualChatPanel.BrigadeBattle => !ClanManager.HasClan,
        _ => false,
    };

    private static ActualChatPanel FirstEnabledTab => Enum.GetValues<ActualChatPanel>().First(static tab => !IsTabDisabled(tab));

    private static bool IsClanTab(ActualChatPanel tab) => tab is ActualChatPanel.Clan or ActualChatPanel.BrigadeBattle;

    /// <summary>Whether the game is recent enough for a tab. Clans need the newest version.</summary>
    private static bool IsNewEnoughFor(ActualChatPanel tab) =>
        !IsClanTab(tab) || UserAccount.Instance is { IsOutdated: false, HasOtherProtocol: false };

    /// <summary>Opens the panel at a tab, or at the first available one. Also called when a tab is clicked.</summary>
    public void Open(ActualChatPanel tab)
    {
        if (tab is ActualChatPanel.Public or ActualChatPanel.Private && IsTabDisabled(tab)) tab = FirstEnabledTab;
        if (!IsNewEnoughFor(tab))
        {
            ShowOutdatedMessage();
            if (ShowNow && IsNewEnoughFor(ActualChatType)) return;
            tab = FirstEnabledTab;
        }
        if (IsClanTab(tab) != IsClanTab(ActualChatType)) _nextBusyList = 0; // the other list of players is visible now
        ActualChatType = tab;
        if (!ShowNow) ShowPanel();
        ShowTab(tab);
        foreach (var (own, pane) in Panes) pane.IsOn = own == tab;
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
        foreach (var pane in Panes.Values) pane.GetBelow(lists);
        foreach (var list in lists) list.Refresh();
    }

    /// <summary>Adds a private chat that hasn't begun yet to the list.</summary>
    public static void PastePrivateUser(string nick)
    {
        if (PrivateUserCollection.Find(nick) == null) PrivateUserCollection.Open(nick, isSender: true);
    }

    /// <summary>Whether the player is searching for a clan to challenge. Going back ends the search first.</summary>
    public bool BattleWindowShowed { get; set; }

    public override void GoBack()
    {
        if (BattleWindowShowed && ActualChatType == ActualChatPanel.BrigadeBattle) BattleWindowShowed = false;
        else base.GoBack();
    }

    /// <summary>Opens the most urgent tab with unread messages, or else the last one used.</summary>
    public void OpenUnreadTab()
    {
        var last = IsNewEnoughFor(ActualChatType) ? ActualChatType : ActualChatPanel.Public;
        Open(_tabsByUrgency.FirstOrDefault(static tab => NotificationController.GetUnreadCount(tab) > 0 && IsNewEnoughFor(tab), last));
    }

    protected override void OnOpened()
    {
        if (ChatManager.Instance is { IsOffline: false }) AudioController.Instance?.PlayCommCenter(); // the voice says that the player is connected
        ChatBanController.UnbanMe();
        ChatManager.Instance?.Setup();
        GarageManager.Instance?.ShowBesideWidePanel();
    }

    /// <summary>
    /// Lets the menu show its other messages again. They are held back after a platoon's battle or a clan war, when this panel opens
    /// automatically.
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
        ShowTabs();
    }

    private void ShowTabs()
    {
        foreach (var (tab, mark) in NewsMarks) mark.IsOn = NotificationController.GetUnreadCount(tab) > 0;
        foreach (var (tab, node) in Tabs) node.IsOn = !IsTabDisabled(tab);
        if (IsTabDisabled(ActualChatType)) Open(ActualChatType == ActualChatPanel.BrigadeBattle ? ActualChatPanel.Clan : ActualChatType);
    }

    public override void Frame()
    {
        base.Frame();
        if (!ShowNow) return;
        ShowTabs();
        if (ActualChatType == ActualChatPanel.Public) PublicMessages.Frame();
        if (Clock.Now < _nextBusyList) return;
        _nextBusyList = Clock.Now + SecondsBetweenBusyLists;
        BackEndManager.Instance?.GetBusyList(IsClanTab(ActualChatType) ? BackEndManager.ListOfClan : BackEndManager.ListOfFriends);
    }
}
