namespace Fenwaith.Game;

/// <summary>
/// What the player shares with others: platoon, clan, chats and inbox. These objects outlive scenes, because platoons and chats continue
/// during battles. Only components get them from here. They pass them on to the classes with the rules.
/// </summary>
public sealed class Social
{
    private static Social? _instance;

    private readonly PublicCalls _publicCalls;

    static Social()
    {
        PlayerData.RegisterReset(static () => _instance?.Clear());
        GameHost.GameStarting += static () => _instance = null;
    }

    private Social(UserSettings profile, UserManager account)
    {
        // Each of these objects only needs those above it.
        Messenger = new(account.Nickname);
        Contacts = new(Messenger, profile);
        Inbox = new(Messenger, Contacts);
        ChatBan = new(Messenger, profile, Notices);
        PublicChat = new(Messenger, Contacts, ChatBan, Notices.In(ChatTab.Public));
        PrivateChats = new(Messenger, Contacts, Inbox, ChatBan, CallLimiter, Notices.In(ChatTab.Private));

        Platoon = new(Messenger, Contacts, Inbox, Notices.In(ChatTab.Platoon));
        PlatoonActions = new(Messenger, Contacts, ChatBan, Platoon, Notices.In(ChatTab.Platoon));

        Clan = new(Messenger, profile, Contacts, Inbox, Notices.In(ChatTab.Clan));
        Wars = new(Messenger, profile, Contacts, Clan, Platoon, Notices.In(ChatTab.BrigadeBattle));
        ClanActions = new(Messenger, profile, account.Wallet, ChatBan, Inbox, Clan, Wars.Schedule, Notices);

        ChatTabs = new(PublicChat, Inbox, Clan, Notices);
        PlayerActivity = new(Messenger, Contacts, Clan, CallLimiter);
        NicknameTracker = new(Messenger, Contacts, Platoon, PrivateChats, Clan, Inbox);

        var verifier = new CallVerifier(Messenger, CallLimiter);
        _publicCalls = new(PublicChat, PlayerActivity, Platoon, ChatBan.OffensiveWords, verifier);
        CallHandler = new(
            Contacts,
            _publicCalls.CreateHandlers(),
            new PrivateChatCalls(PrivateChats, verifier).CreateHandlers(),
            new PlatoonCalls(Platoon, PlatoonActions, verifier, CallLimiter).CreateHandlers(),
            new ClanCalls(Clan, ClanActions.Answers, Inbox, verifier, CallLimiter, Notices.In(ChatTab.Clan)).CreateHandlers(),
            new WarCalls(Clan, Wars, Inbox, CallLimiter, Notices.In(ChatTab.BrigadeBattle)).CreateHandlers());

        Contacts.Notified += message => Notices.InOpenTab.Show(message);
        Contacts.Blocking += LeavePlatoonWith;
        Inbox.Loaded += MarkVisibleNotesAsSeen;
        Platoon.Disbanded += static () => TeamPlay.Platoon = null; // the next battle is one without the teammate
    }

    public static Social Instance => _instance ??= new(UserSettings.Instance, UserManager.Instance);

    internal Messenger Messenger { get; }
    public NoticeBoard Notices { get; } = new(static () => ChatPanelController.Instance);

    public Contacts Contacts { get; }
    public PlayerActivity PlayerActivity { get; }
    internal NicknameTracker NicknameTracker { get; }
    public PlayerInbox Inbox { get; }

    public ChatTabs ChatTabs { get; }
    public ChatBan ChatBan { get; }
    public PublicChat PublicChat { get; }
    public PrivateChats PrivateChats { get; }

    public Platoon Platoon { get; }
    public PlatoonActions PlatoonActions { get; }

    public PlayerClan Clan { get; }
    public ClanActions ClanActions { get; }
    public ClanWars Wars { get; }

    /// <summary>Limits the requests that lobby calls from other players can trigger.</summary>
    internal CallLimiter CallLimiter { get; } = new(static () => Clock.Now);
    internal LobbyCallHandler CallHandler { get; }

    /// <summary>The players whose lobby calls are trusted at the moment.</summary>
    internal TrustedPlayers GetTrustedPlayers() => new(Platoon.TeammateNick, Clan.MembersByNick, Wars.Team.Players);

    /// <summary>Forgets everything about the player, because another one signs in. Scenes keep using the same objects.</summary>
    private void Clear()
    {
        CallLimiter.Clear();
        _publicCalls.Clear();
        PlayerActivity.Clear();
        PublicChat.Clear();
        PrivateChats.Clear();
        Inbox.Clear();
        Platoon.Clear();
        Clan.Clear(); // also clears the clan's wars
        ClanActions.Founding.Clear();
        Notices.Clear();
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
        foreach (var chat in PrivateChats.All) PrivateChats.FetchMessages(chat.UserName);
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
}
