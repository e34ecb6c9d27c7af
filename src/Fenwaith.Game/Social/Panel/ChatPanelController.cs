namespace Fenwaith.Game;

/// <summary>The panel with the chats, the platoon and the inbox, each in a tab of its own.</summary>
public sealed partial class ChatPanelController : HangarPage
{
    public static ChatPanelController? Instatce => Registry<ChatPanelController>.NewestComponent;

    public required ChatTabs TabStates { get; init; }
    public required ChatBan ChatBan { get; init; }
    public required ClanFounding ClanFounding { get; init; }
    public required BusyListPolling BusyListPolling { get; init; }

    public event Action? Opened;
    public event Action? Closed;

    /// <summary>Raised when a tab has been selected, even if it was selected before.</summary>
    public event Action<ActualChatPanel>? TabSelected;

    public Dictionary<ActualChatPanel, ChatTabView> Tabs { get; } = [];

    protected override Swipe? BackSwipe { get; } = new(isDiagonal: true);

    public ActualChatPanel ActualChatType { get; private set; }

    /// <summary>Whether the chat panel is available. The server can turn it off.</summary>
    public static bool IsAvailable => Preferences.GetInteger("comcenbut", 1) != 0;

    /// <summary>Whether the player is looking at a tab.</summary>
    internal bool IsTabVisible(ActualChatPanel tab) => IsOpen && ActualChatType == tab;

    /// <summary>Opens the panel and selects a tab, or the first available one. Also called when the player clicks a tab.</summary>
    public void Open(ActualChatPanel tab)
    {
        if (tab is ActualChatPanel.Public or ActualChatPanel.Private && TabStates.IsDisabled(tab)) tab = TabStates.FirstEnabledTab;
        if (!ChatTabs.IsVersionSufficient(tab))
        {
            ShowOutdatedMessage();
            if (IsOpen && ChatTabs.IsVersionSufficient(ActualChatType)) return;
            tab = TabStates.FirstEnabledTab;
        }
        SelectTab(tab);
        TabStates.LoadContent(tab);
    }

    private void SelectTab(ActualChatPanel tab)
    {
        ActualChatType = tab;
        if (!IsOpen) Open();
        TabSelected?.Invoke(tab);
        foreach (var (viewTab, view) in Tabs) view.Content.IsOn = viewTab == tab;
        TabStates.MarkAsRead(tab);
    }

    /// <summary>
    /// Opens another tab if the current one is no longer available, because the server has turned it off or the player has left their clan.
    /// </summary>
    private void LeaveDisabledTab()
    {
        if (!TabStates.IsDisabled(ActualChatType)) return;
        Open(ActualChatType == ActualChatPanel.BrigadeBattle ? ActualChatPanel.Clan : TabStates.FirstEnabledTab);
    }

    private static void ShowOutdatedMessage()
    {
        if (UserAccount.Instance.NewestVersion.IsGameOutdated) WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion();
        else WindowManager.ShowWindowSystemMessage()?.SetDifferentNetVersion();
    }

    /// <summary>Whether the player is searching for a clan to challenge. Going back then closes the search before the panel.</summary>
    public bool BattleWindowShowed { get; set; }

    public override void GoBack()
    {
        if (BattleWindowShowed && ActualChatType == ActualChatPanel.BrigadeBattle) BattleWindowShowed = false;
        else base.GoBack();
    }

    /// <summary>Opens the most urgent tab with unread messages. If there are none, opens the tab that was used last.</summary>
    public void OpenUnreadTab() => Open(TabStates.FindUnreadTab(ActualChatType));

    protected override void OnOpened()
    {
        ChatBan.Refresh();
        Opened?.Invoke();
        GarageManager.Instance?.ShowBesideWidePanel();
    }

    protected override void OnClosed()
    {
        Closed?.Invoke();
        base.OnClosed();
    }

    protected override void ShowValues()
    {
        ClanFounding.UpdateLock();
        UpdateTabButtons();
        LeaveDisabledTab();
    }

    private void UpdateTabButtons()
    {
        foreach (var (tab, view) in Tabs)
        {
            view.Button.IsOn = !TabStates.IsDisabled(tab);
            view.UnreadMarker.IsOn = TabStates.GetUnreadCount(tab) > 0;
        }
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (!IsOpen) return;
        UpdateTabButtons();
        LeaveDisabledTab();
        TabStates.Update(ActualChatType);
        BusyListPolling.Update(ChatTabs.IsClanTab(ActualChatType) ? PlayerListKind.ClanMembers : PlayerListKind.Friends);
    }
}
