using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player in the room that everybody in the menu shares, which tells who is there. The menu works without it too. What players
/// call to each other is in ChatManager.Calls.cs.
/// </summary>
public sealed partial class ChatManager : Component, IRoomListener
{
    public const string allChatRoomName = Wire.LobbyRoom;

    private const double SecondsToNextTry = 5, SecondsToKnow = 2;

    private readonly HashSet<string> _left = [];
    private Routine? _return;

    public static ChatManager? Instance => Known<ChatManager>.One;

    private static RoomClient Client => GameNetwork.Client;
    private static bool IsInLobbyRoom => Client.Room?.Name == allChatRoomName;

    /// <summary>What others know the player by.</summary>
    internal static string OwnName => UserManager.Instance.TakeMyName();

    /// <summary>There is no way to the others at the moment.</summary>
    public bool IsAlone => !IsInLobbyRoom;

    public override void Created()
    {
        PlaceView();
        App.Quitting += LeaveMate; // behind the line, so it is told first and can still say goodbye
    }

    public override void Ended() => App.Quitting -= LeaveMate;

    /// <summary>The game ends. The mate would wait, as for one whose line is lost.</summary>
    private static void LeaveMate() => PlatoonController.ResetPlatoonInfo(tellsMate: true);

    public override void Started()
    {
        if (Client.IsConnected) Client.PlayerName = OwnName;
    }

    public override void Frame()
    {
        Errands.Frame();
        PlatoonController.Frame();
        BrigadeBattlesController.Frame();
    }

    /// <summary>Whenever the menu opens, and once the player has signed in or taken another name.</summary>
    public void Setup()
    {
        if (Scenes.IsChanging) return; // he is on his way into a battle or the training
        if (GameServer.HasWeb && !UserAccount.Instance.IsLogin) return; // the server doesn't know him yet; the login leads here
        if (!GameNetwork.KnowsMe) Client.Disconnect(); // the server knows him by his old name or sign-in, or soon would
        Client.PlayerName = OwnName;
        if (IsInLobbyRoom) Settle(); // the way here from a battle has led through the room
        else if (BackEndManager.IsOnOrder(Scripts.ChangeNick)) ComeBack(); // the answer says who comes
        else ConnectToChatRoom();
    }

    /// <summary>Also looks for a server that was given up: it may be back.</summary>
    public static void ConnectToChatRoom()
    {
        var isLeft = GameServer.IsLeft;
        GameServer.IsLeft = false;
        var version = BanManagerController.Instance?.ActualVersion ?? AppConstant.VersionCommCenter;
        GameNetwork.ConnectToServerAndJoinLobby(AppManager.EuropeanRegion, version);
        GameServer.IsLeft = isLeft;
    }

    public static void OnClickBackButton() => GameNetwork.DisconnectFromServer();

    /// <summary>The nick inside a player's name, which is a whole record in a battle.</summary>
    public static string CorrectPlayerName(string name) => PlayerNames.NickOf(name);

    public static IReadOnlyList<Player> GetUserList() => Client.Room?.Others ?? [];
    public static bool UserIsOnline(string name) => GetUserList().Any(player => player.Name.Trim() == name.Trim());

    /// <summary>Whoever has started his game anew after a crash is there twice, until the server misses the first one.</summary>
    public static Player? GetTargetPlayer(string name) => GetUserList().LastOrDefault(player => player.Name == name);

    // ---- what the room tells ----

    void IRoomListener.ConnectedToMaster()
    {
        if (GameNetwork.KnowsMe) Client.PlayerName = OwnName;
    }

    void IRoomListener.JoinedLobby()
    {
        if (_way != null) return; // to a battle, with the mate
        if (GameNetwork.KnowsMe) Client.JoinOrCreate(new() { Name = allChatRoomName });
        else Setup(); // he has signed in meanwhile
    }

    void IRoomListener.JoinedRoom()
    {
        if (_way != null) return;
        FWDebug.Log($"OnJoinedRoom: {Client.Room}");
        PlatoonController.ComeBack(); // the mate may have given him up meanwhile
        Settle();
    }

    private static void Settle()
    {
        Nicks.Renew();
        AppManager.FirstConnection = true;
        GameServer.IsLeft = false;
        NotificationController.GetNotification();
        FetchWhatWasSaid();
        ClanManager.Setup();
        GoOn();
    }

    /// <summary>Nobody could call the player while his line was lost. Clan and platoon look for themselves.</summary>
    private static void FetchWhatWasSaid()
    {
        PublicMessages.HasNews = true;
        foreach (var talk in PrivateUserCollection.UserMessages) RequestController.FetchPrivateMessages(talk.UserName);
    }

    void IRoomListener.JoinFailed(RoomFailure cause, string message)
    {
        if (_way == null) Client.Create(new() { Name = allChatRoomName });
        else if (TeamPlay.IsBrigadeWar && cause == RoomFailure.Closed) MissWar();
    }

    void IRoomListener.CreateFailed(RoomFailure cause, string message)
    {
        if (_way != null) return;
        FWDebug.Log($"No room for everybody: {cause} {message}");
        GoOn();
        OnClickBackButton();
    }

    void IRoomListener.ConnectFailed(LossCause cause)
    {
        FWDebug.Log($"No connection: {cause}");
        GoOn();
        ComeBack();
    }

    void IRoomListener.Disconnected() => ComeBack();

    /// <summary>Whoever leaves for a battle has left the menu before the time is over.</summary>
    private void ComeBack()
    {
        _return?.Stop();
        _return = After(SecondsToNextTry, Setup);
    }

    void IRoomListener.PlayerJoined(Player player)
    {
        UserRelations.leftUsers.Remove(player.Name.Trim());
        _left.Remove(player.Name); // he may become the mate before it is asked about him
        if (player.Name == Companions.Mate)
        {
            if (IsPlatoonActual) PlatoonController.TellWhetherReady(); // the mate could not hear it where he was
            else PlatoonController.ComeBack(); // he may have started his game anew, and know of no platoon
        }
        // While his line was lost he may have written, and could wake nobody.
        if (PrivateUserCollection.Find(player.Name) is { Left: false }) RequestController.FetchPrivateMessages(player.Name);
    }

    void IRoomListener.PlayerLeft(Player player)
    {
        if (IsPlatoonActual) return; // they meet again elsewhere
        if (player.Name == Companions.Mate) Errands.Run("mate", SecondsToNextTry, () => Instance?.Begin(LookWhoLeft([player.Name])));
        else if (Nicks.IsKnown(player.Name))
        {
            _left.Add(player.Name); // among thousands somebody known goes all the time: one question is for all of them
            Errands.Run("left", SecondsToNextTry, static () => Instance?.LookWhoElseLeft());
        }
        // Either he has gone into a battle, which the server knows in a moment, or he is away.
        if (UserRelations.Friends.Contains(player.Name)) LookWhoFights(BackEndManager.ListOfFriends);
        if (Companions.Clan.ContainsKey(player.Name)) LookWhoFights(BackEndManager.ListOfClan);
    }

    /// <summary>Whoever takes another name leaves too, and comes back under it.</summary>
    private static IEnumerator<Wait> LookWhoLeft(string[] nicks)
    {
        if (Nicks.Renew(nicks) is { } answer) yield return Wait.For(answer);
        foreach (var nick in nicks) PlatoonController.MateWent(nick);
    }

    private void LookWhoElseLeft()
    {
        if (_left.Count > 0) Begin(LookWhoLeft([.. _left]));
        _left.Clear();
    }

    private void LookWhoFights(int list) => After(SecondsToKnow, () =>
        Errands.Run($"busy {list}", SecondsToNextTry, () => BackEndManager.Instance?.GetBusyList(list)));

    /// <summary>Once a run, whether there is a room or not.</summary>
    private static void GoOn()
    {
        if (AppManager.IsLoginComplete || MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true) return;
        AppManager.IsLoginComplete = true;
        StartManager.Instance?.ShowNewsPanel();
    }
}
