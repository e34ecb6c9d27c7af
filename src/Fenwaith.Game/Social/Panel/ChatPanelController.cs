namespace Fenwaith.Game;

/// <summary>The messages: chats, the platoon and the inbox, a tab each.</summary>
public sealed class ChatPanelController : HangarPage
{
    private const double SecondsBetweenBusyLists = 10;

    /// <summary>Tabs that may have news, the most urgent first.</summary>
    private static readonly ImmutableArray<ActualChatPanel> _awaited =
    [
        ActualChatPanel.Platoon,
        ActualChatPanel.BrigadeBattle,
        ActualChatPanel.Private,
        ActualChatPanel.Notification,
        ActualChatPanel.Clan,
    ];

    public static ChatPanelController? Instatce => Known<ChatPanelController>.One;

    /// <summary>What each tab shows.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> Panes { get; init; }

    /// <summary>The marks of tabs with something new.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> NewsMarks { get; init; }

    /// <summary>Where each tab is chosen.</summary>
    public required IReadOnlyDictionary<ActualChatPanel, Node> Tabs { get; init; }

    /// <summary>Shows which tab is chosen.</summary>
    public required Action<ActualChatPanel> ShowTab { get; init; }

    protected override Swipe? Stroke { get; } = new(isSlanting: true);

    private double _nextBusyList;

    public ActualChatPanel ActualChatType { get; private set; }

    /// <summary>The server may keep all messages closed.</summary>
    public static bool IsOffered => Preferences.Whole("comcenbut", 1) != 0;

    /// <summary>The server may have closed a chat, and without a clan there are no wars.</summary>
    public static bool IsClosed(ActualChatPanel tab) => tab switch
    {
        ActualChatPanel.Public => Preferences.Whole("publicchatbut", 1) == 0,
        ActualChatPanel.Private => Preferences.Whole("privatechatbut", 1) == 0,
        ActualChatPanel.BrigadeBattle => !ClanManager.HasClan,
        _ => false,
    };

    private static ActualChatPanel FirstOpen => Enum.GetValues<ActualChatPanel>().First(static tab => !IsClosed(tab));

    private static bool IsOfClan(ActualChatPanel tab) => tab is ActualChatPanel.Clan or ActualChatPanel.BrigadeBattle;

    /// <summary>Clans fight in the newest version.</summary>
    private static bool IsNewEnoughFor(ActualChatPanel tab) =>
        !IsOfClan(tab) || UserAccount.Instance is { IsOutdated: false, IsOtherNet: false };

    /// <summary>Opens the panel at a tab, or at the first that is open. Also told by the tabs.</summary>
    public void Open(ActualChatPanel tab)
    {
        if (tab is ActualChatPanel.Public or ActualChatPanel.Private && IsClosed(tab)) tab = FirstOpen;
        if (!IsNewEnoughFor(tab))
        {
            TellIsTooOld();
            if (ShowNow && IsNewEnoughFor(ActualChatType)) return;
            tab = FirstOpen;
        }
        if (IsOfClan(tab) != IsOfClan(ActualChatType)) _nextBusyList = 0; // others are in sight now
        ActualChatType = tab;
        if (!ShowNow) ShowPanel();
        ShowTab(tab);
        foreach (var (own, pane) in Panes) pane.IsOn = own == tab;
        NotificationController.SetAsEmpty(tab);
        if (tab == ActualChatPanel.Public) PublicMessages.GetMessagesFromBackend();
        if (tab == ActualChatPanel.Notification) NotificationController.GetNotification();
        if (IsOfClan(tab)) ClanManager.Setup();
    }

    private static void TellIsTooOld()
    {
        if (UserAccount.Instance.IsOutdated) WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion();
        else WindowManager.ShowWindowSystemMessage()?.SetDifferentNetVersion();
    }

    /// <summary>The lists of all tabs.</summary>
    public void RefreshAllList()
    {
        var lists = new List<UserList>();
        foreach (var pane in Panes.Values) pane.GetBelow(lists);
        foreach (var list in lists) list.Refresh();
    }

    /// <summary>A row for a talk that nobody has begun yet.</summary>
    public static void PastePrivateUser(string nick)
    {
        if (PrivateUserCollection.Find(nick) == null) PrivateUserCollection.Open(nick, isSender: true);
    }

    /// <summary>The player looks for a clan to fight. The way back leads out of that first.</summary>
    public bool BattleWindowShowed { get; set; }

    public override void GoBack()
    {
        if (BattleWindowShowed && ActualChatType == ActualChatPanel.BrigadeBattle) BattleWindowShowed = false;
        else base.GoBack();
    }

    /// <summary>Where the player is awaited, else where he was.</summary>
    public void OpenWhereNew()
    {
        var last = IsNewEnoughFor(ActualChatType) ? ActualChatType : ActualChatPanel.Public;
        Open(_awaited.FirstOrDefault(static tab => NotificationController.NewsOf(tab) > 0 && IsNewEnoughFor(tab), last));
    }

    protected override void Came()
    {
        if (ChatManager.Instance is { IsAlone: false }) AudioController.Instance?.PlayCommCenter(); // it says that the line stands
        ChatBanController.UnbanMe();
        ChatManager.Instance?.Setup();
        GarageManager.Instance?.StandBesideWidePanel();
    }

    /// <summary>Whoever has come back from a battle with others has seen to them.</summary>
    protected override void Went()
    {
        TeamPlay.BackFromTeamGame = false;
        PlatinumButtonController.Instance?.Refresh();
        base.Went();
    }

    protected override void Show()
    {
        ClanManager.SetLock();
        ShowTabs();
    }

    private void ShowTabs()
    {
        foreach (var (tab, mark) in NewsMarks) mark.IsOn = NotificationController.NewsOf(tab) > 0;
        foreach (var (tab, node) in Tabs) node.IsOn = !IsClosed(tab);
        if (IsClosed(ActualChatType)) Open(ActualChatType == ActualChatPanel.BrigadeBattle ? ActualChatPanel.Clan : ActualChatType);
    }

    public override void Frame()
    {
        base.Frame();
        if (!ShowNow) return;
        ShowTabs();
        if (ActualChatType == ActualChatPanel.Public) PublicMessages.Frame();
        if (Clock.Now < _nextBusyList) return;
        _nextBusyList = Clock.Now + SecondsBetweenBusyLists;
        BackEndManager.Instance?.GetBusyList(IsOfClan(ActualChatType) ? BackEndManager.ListOfClan : BackEndManager.ListOfFriends);
    }
}
