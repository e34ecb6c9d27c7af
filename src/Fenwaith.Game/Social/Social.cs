namespace Fenwaith.Game;

/// <summary>
/// What the player shares with others: platoon, clan, chats and inbox. Creates these objects and connects them. They
/// outlive scenes, because platoons and chats continue during battles. Only components get them from here. All other
/// classes receive them as parameters.
/// </summary>
public sealed class Social
{
    private static Social? _instance;

    private readonly UserSettings _profile;
    private readonly UserManager _player;

    static Social()
    {
        PlayerData.RegisterReset(static () => _instance?.Clear());
        GameHost.GameStarting += static () => _instance = null;
    }

    private Social(UserSettings profile, UserManager player)
    {
        _profile = profile;
        _player = player;
        ConnectParts();
    }

    public static Social Instance => _instance ??= new(UserSettings.Instance, UserManager.Instance);

    // Each part is created when it is first used, so that parts can be listed in any order.

    internal Messenger Messenger => field ??= new(_player.Nickname);
    public NoticeBoard Notices => field ??= new(static () => ChatPanelController.Instance);

    // Other players
    public Contacts Contacts => field ??= new(Messenger, _profile);
    public PlayerActivity PlayerActivity => field ??= new(Messenger, Contacts, Clan, CallLimiter);
    internal NicknameTracker NicknameTracker => field ??= new(Messenger, Contacts, Platoon, PrivateChats, Clan, Inbox);

    // The chat panel
    public ChatTabs ChatTabs => field ??= new(PublicChat, Inbox, Clan, Notices);
    public ChatBan ChatBan => field ??= new(Messenger, _profile, Notices);
    public PlayerInbox Inbox => field ??= new(Messenger, Contacts);
    public PublicChat PublicChat => field ??= new(Messenger, Contacts, ChatBan, Notices.In(ChatTab.Public));
    public PrivateChats PrivateChats => field ??= new(Messenger, Contacts, Inbox, ChatBan, Notices.In(ChatTab.Private));
    internal IncomingPrivateChats IncomingPrivateChats =>
        field ??= new(PrivateChats, Messenger, CallLimiter, Notices.In(ChatTab.Private));

    public Platoon Platoon => field ??= new(Messenger, Contacts, Inbox, Notices.In(ChatTab.Platoon));
    public PlatoonActions PlatoonActions => field ??= new(Messenger, Contacts, ChatBan, Platoon, Notices.In(ChatTab.Platoon));

    public PlayerClan Clan => field ??= new(Messenger, _profile, Contacts, Inbox, Notices.In(ChatTab.Clan));
    public ClanActions ClanActions =>
        field ??= new(Messenger, _profile, _player.Wallet, ChatBan, Inbox, Clan, Wars.Schedule, Notices);
    public ClanWars Wars => field ??= new(Messenger, _profile, Contacts, Clan, Platoon, Notices.In(ChatTab.BrigadeBattle));

    // Calls from other players' games. Most of them make this game send a request to the server, which is limited.
    internal LobbyCallDispatcher CallDispatcher => field ??= CreateCallDispatcher();
    internal CallLimiter CallLimiter => field ??= new(static () => Clock.Now);
    private CallVerifier CallVerifier => field ??= new(Messenger, CallLimiter);
    private PublicCalls PublicCalls => field ??= new(PublicChat, PlayerActivity, Platoon, ChatBan.OffensiveWords, CallVerifier);

    private LobbyCallDispatcher CreateCallDispatcher() => new(
        Contacts,
        PublicCalls.CreateHandlers(),
        new PrivateChatCalls(IncomingPrivateChats, CallVerifier).CreateHandlers(),
        new PlatoonCalls(Platoon, PlatoonActions, CallVerifier, CallLimiter).CreateHandlers(),
        new ClanCalls(Clan, ClanActions.Answers, Inbox, CallVerifier, CallLimiter, Notices.In(ChatTab.Clan)).CreateHandlers(),
        new WarCalls(Clan, Wars, Inbox, CallLimiter, Notices.In(ChatTab.BrigadeBattle)).CreateHandlers());

    internal TrustedPlayers GetTrustedPlayers() => new(Platoon.TeammateNick, Clan.MembersByNick, Wars.Team.Players);

    private void ConnectParts()
    {
        _ = Wars; // created now, because it has to load the clan's wars together with the clan
        Contacts.Notified += message => Notices.InOpenTab.Show(message);
        Contacts.Blocking += LeavePlatoonWith;
        Inbox.Loaded += MarkVisibleNotesAsSeen;
        Platoon.Disbanded += static () => TeamPlay.Platoon = null; // the next battle is one without the teammate
    }

    private void LeavePlatoonWith(string nick)
    {
        if (nick == Platoon.TeammateNick) Platoon.Leave();
    }

    private void MarkVisibleNotesAsSeen()
    {
        if (Notices.In(ChatTab.Notification).IsChatVisible) Inbox.MarkAllAsSeen();
    }

    /// <summary>Loads what has changed while the player was away. <see cref="PlatoonReunion"/> loads the platoon's messages.</summary>
    internal void Refresh()
    {
        NicknameTracker.Refresh();
        Inbox.Load();
        PublicChat.MayHaveNewMessages = true;
        foreach (var chat in PrivateChats.All) IncomingPrivateChats.FetchMessages(chat.UserName);
        Clan.Load();
    }

    /// <summary>Called in each frame while the player is in the menu.</summary>
    internal void Update()
    {
        CallLimiter.Update();
        ChatBan.Update();
        PlatoonActions.Update();
        Wars.Countdown.Update();
    }

    /// <summary>Forgets everything about the player, because another one signs in. Scenes keep using the same objects.</summary>
    private void Clear()
    {
        CallLimiter.Clear();
        PublicCalls.Clear();
        PlayerActivity.Clear();
        PublicChat.Clear();
        PrivateChats.Clear();
        IncomingPrivateChats.Clear();
        Inbox.Clear();
        Platoon.Clear();
        Clan.Clear(); // also clears the clan's wars
        ClanActions.Founding.Clear();
        Notices.Clear();
    }
}
