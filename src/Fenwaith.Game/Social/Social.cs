namespace Fenwaith.Game;

/// <summary>
/// What the player shares with others: platoon, clan, chats and inbox. These objects outlive scenes, because platoons and chats continue
/// during battles. They start anew when another player signs in.
/// </summary>
public static class Social
{
    private static readonly Messenger _messenger = new();

    /// <summary>Limits the requests that remote calls from other players can trigger.</summary>
    internal static CallLimiter CallLimiter { get; } = new(static () => Clock.Now);
    internal static TrustedPlayers TrustedPlayers { get; } = new();

    public static Contacts Contacts { get; } = new(_messenger);
    public static PlayerActivity PlayerActivity { get; } = new(_messenger);
    public static PlayerInbox Inbox { get; } = new(_messenger, Contacts);
    public static ChatBan ChatBan { get; } = new(_messenger);
    public static PublicChat PublicChat { get; } = new(_messenger, Contacts, ChatBan);
    public static PrivateChats PrivateChats { get; } = new(_messenger, Contacts, Inbox, ChatBan, CallLimiter);

    public static Platoon Platoon { get; } = new(_messenger, Contacts, Inbox, TrustedPlayers);
    public static PlatoonInvitations PlatoonInvitations { get; } = new(Platoon, _messenger, Contacts, ChatBan);
    public static PlatoonReadiness PlatoonReadiness { get; } = new(Platoon, ChatBan);
    public static PlatoonReunion PlatoonReunion { get; } = new(Platoon, _messenger);

    public static PlayerClan Clan { get; } = new(_messenger, Contacts, Inbox, TrustedPlayers);
    public static ClanFounding ClanFounding { get; } = new(_messenger, Clan);
    public static ClanRecruiting ClanRecruiting { get; } = new(_messenger, Clan);
    public static ClanAnswers ClanAnswers { get; } = new(_messenger, Clan, Inbox);

    public static WarSchedule Wars { get; } = new(_messenger, Clan);
    public static WarTeam WarTeam { get; } = new(_messenger, Contacts, Clan, Wars, TrustedPlayers);
    public static WarTeamSelection WarTeamSelection { get; } = new(_messenger, Clan, Wars, WarTeam);
    public static WarDeclaration WarDeclaration { get; } = new(_messenger, Clan, WarTeam);
    public static WarCountdown WarCountdown { get; } = new(_messenger, Wars, WarTeam, Platoon);
    public static ClanMembership ClanMembership { get; } = new(_messenger, Clan, Inbox, Wars);

    private static readonly CallVerifier _callVerifier = new(_messenger, CallLimiter);
    private static readonly PublicCalls _publicCalls = new(PublicChat, Contacts, PlayerActivity, Platoon, _callVerifier);

    internal static LobbyCallHandler CallHandler { get; } = new(
        Contacts,
        _publicCalls.CreateHandlers(),
        new PrivateChatCalls(PrivateChats, _callVerifier).CreateHandlers(),
        new PlatoonCalls(Platoon, PlatoonInvitations, PlatoonReunion, _callVerifier, CallLimiter).CreateHandlers(),
        new ClanCalls(Clan, ClanAnswers, Inbox, _callVerifier, CallLimiter).CreateHandlers(),
        new ClanWarCalls(Clan, WarTeam, WarTeamSelection, Inbox, CallLimiter).CreateHandlers());

    public static ChatTabs ChatTabs { get; } = new(PublicChat, Inbox, Clan);

    static Social()
    {
        Contacts.Blocking += LeavePlatoonWith; // remote calls from blocked players are ignored
        Clan.Loaded += WarTeam.LoadAll;
        Clan.Cleared += ClanAnswers.Clear;
        Clan.Cleared += ClearWars;
        Wars.WarEnded += WarTeam.Load; // each war has its own team
        PlayerData.RegisterReset(Clear);
    }

    private static void Clear()
    {
        CallLimiter.Clear();
        _publicCalls.Clear();
        PlayerActivity.Clear();
        PublicChat.Clear();
        PrivateChats.Clear();
        Inbox.Clear();
        Platoon.Clear();
        Clan.Clear();
        ClanFounding.Clear();
        TrustedPlayers.Clear();
    }

    private static void LeavePlatoonWith(string nick)
    {
        if (nick == Platoon.TeammateNick) Platoon.Leave();
    }

    internal static void ClearWars()
    {
        Wars.Clear();
        WarTeam.Clear();
        WarDeclaration.Clear();
        WarCountdown.Clear();
    }

    /// <summary>Loads what has changed while the player was offline or in a battle. Platoon messages are loaded elsewhere.</summary>
    internal static void Refresh()
    {
        NicknameTracker.Refresh();
        Inbox.Load();
        PublicChat.HasNewMessages = true;
        foreach (var chat in PrivateChats.All) PrivateChats.FetchMessages(chat.UserName);
        Clan.Load();
    }

    /// <summary>Called in each frame while the player is in the menu.</summary>
    internal static void Update()
    {
        CallLimiter.Update();
        ChatBan.Update();
        UpdatePlatoon();
        WarCountdown.Update();
    }

    internal static void UpdatePlatoon()
    {
        if (Platoon.State.Stage == PlatoonStage.Alone) return;
        var isPageOpen = ChatPanelController.IsTabVisible(ActualChatPanel.Platoon);
        PlatoonReadiness.Update(isPageOpen, isPageCovered: WindowManager.IsActiveWindowGameMenuOrOptions);
        PlatoonInvitations.Update();
        PlatoonReunion.Update();
    }
}
