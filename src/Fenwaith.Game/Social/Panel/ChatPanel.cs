namespace Fenwaith.Game;

/// <summary>The panel with the chats, the platoon and the inbox, each in a tab of its own.</summary>
public class ChatPanel : HangarPage
{
    /// <summary>Whether the chat panel is available. The server can turn it off.</summary>
    public static bool IsAvailable => Preferences.GetInteger("comcenbut", 1) != 0;

    public required ChatTabs TabStates { get; init; }
    public required ChatBan ChatBan { get; init; }
    public required ClanFounding ClanFounding { get; init; }
    public required BusyListPolling BusyListPolling { get; init; }

    public event Action? Opened;
    public event Action? Closed;

    /// <summary>Raised when a tab has been selected, even if it was selected before.</summary>
    public event Action<ChatTab>? TabSelected;

    public Dictionary<ChatTab, ChatTabView> Tabs { get; } = [];

    /// <summary>The tab that is open, or was open last.</summary>
    public ChatTab CurrentTab { get; private set; }

    /// <summary>Whether the player is searching for a clan to challenge. Going back then closes the search before the panel.</summary>
    public bool IsSearchingOpponents { get; set; }

    protected override Swipe? BackSwipe { get; } = new(isDiagonal: true);

    internal bool IsTabVisible(ChatTab tab) => IsOpen && CurrentTab == tab;

    /// <summary>Opens the most urgent tab with unread messages. If there are none, opens the tab that was used last.</summary>
    public void OpenUnreadTab() => Open(TabStates.FindUnreadTab(CurrentTab));

    /// <summary>Opens the panel and selects a tab, or another one if it isn't available. Also called when the player clicks a tab.</summary>
    public void Open(ChatTab requestedTab)
    {
        var tab = TabStates.FindEnabledTab(requestedTab);
        if (ChatTabs.IsVersionSufficient(tab))
        {
            SelectTab(tab);
            return;
        }

        ShowOutdatedMessage();
        var canStayInCurrentTab = IsOpen && ChatTabs.IsVersionSufficient(CurrentTab);
        if (!canStayInCurrentTab) SelectTab(TabStates.FirstEnabledTab);
    }

    private void SelectTab(ChatTab tab)
    {
        CurrentTab = tab;
        if (!IsOpen) Open();
        TabSelected?.Invoke(tab);
        foreach (var (viewTab, view) in Tabs) view.Content.IsOn = viewTab == tab;
        TabStates.MarkAsRead(tab);
        TabStates.LoadContent(tab);
    }

    private static void ShowOutdatedMessage()
    {
        if (BackEndManager.Session.NewestVersion.IsGameOutdated) MenuMessageWindow.Open()?.ShowOutdatedVersion();
        else MenuMessageWindow.Open()?.Show(SystemMessages.DifferentNetVersion);
    }

    protected override void OnOpened()
    {
        ChatBan.Refresh();
        Opened?.Invoke();
        GarageManager.Instance?.Show(HangarView.BesideWidePanel);
    }

    protected override void OnClosed()
    {
        Closed?.Invoke();
        base.OnClosed();
    }

    public override void GoBack()
    {
        if (IsSearchingOpponents && CurrentTab == ChatTab.BrigadeBattle) IsSearchingOpponents = false;
        else base.GoBack();
    }

    protected override void ShowValues()
    {
        ClanFounding.CountBattles(); // players need a number of battles before they can found a clan
        UpdateTabs();
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (!IsOpen) return;
        UpdateTabs();
        TabStates.Update(CurrentTab);
        BusyListPolling.Update(ChatTabs.IsClanTab(CurrentTab) ? PlayerListKind.ClanMembers : PlayerListKind.Friends);
    }

    private void UpdateTabs()
    {
        foreach (var (tab, view) in Tabs)
        {
            view.Button.IsOn = !TabStates.IsDisabled(tab);
            view.UnreadMarker.IsOn = TabStates.GetUnreadCount(tab) > 0;
        }
        // Opens another tab if the server has turned off the current one, or the player has left their clan.
        if (TabStates.IsDisabled(CurrentTab)) Open(CurrentTab);
    }
}
