global using ChatTab = Fenwaith.Game.ActualChatPanel;
global using ClanWar = Fenwaith.Game.BrigadeWar;
global using PrivateChat = Fenwaith.Game.UserMessages;

namespace Fenwaith.Game;

// Older names of classes and members, shortcuts to parts of a class, and what only test scenes use. New code uses the members behind them.

public sealed class ChatManager : LobbyMember
{
    public const string allChatRoomName = Protocol.LobbyRoom;

    public static ChatManager? Instance => Registry<ChatManager>.NewestComponent;
    internal static string OwnName => Social.Instance.Messenger.OwnNick;
    public bool IsPlatoonActual => IsLeavingForBattle;

    public void Setup() => JoinLobbyRoom();
    public static void ConnectToChatRoom() => LobbyConnection.Connect();

    public void OnClickMakeTeamPlay() => StartPlatoonBattle();
    internal void DecodeMessage(string message) => HandlePlatoonMessage(message);
    internal static int GetMaxMatchMaking(int ownLevel, int teammateLevel) => Matchmaking.GetPlatoonLevel(ownLevel, teammateLevel);

    public static bool SendAllChatMessage(string text) => Social.Instance.PublicChat.Send(text);
    public static void OnClickBackButton() => GameNetwork.DisconnectFromServer();

    public static IReadOnlyList<Player> GetUserList() => LobbyRoom.OtherPlayers;
    public static bool UserIsOnline(string name) => LobbyRoom.Contains(name);
    public static Player? GetTargetPlayer(string name) => LobbyRoom.Find(name);
    public static string CorrectPlayerName(string name) => PlayerNames.GetNick(name);
}

public sealed class BanManagerController : ModerationPage
{
    public static BanManagerController? Instance => Registry<BanManagerController>.NewestComponent;

    /// <summary>The game version whose players the moderator meets in the lobby room.</summary>
    public string ActualVersion { get; set; } = Protocol.ClientVersion;

    public TextEntry BanUserID => NickEntry;
    public ChatMessage? ActualBanItem => SelectedMessage;
    public void BanUser() => BanFromGame();
    public void SendNewVulgarWord() => ForbidWord();
}

public sealed class ChatVersion : Component
{
    public required string VersionCode { get; init; }
    public int VersionName { get; init; }

    public void OnClick() => BanManagerController.Instance?.ActualVersion = VersionCode;
}

public sealed class BanMessageController : Component
{
    public required Label UserName { get; init; }
    public required Label Content { get; init; }
    public string OnlyLogin { get; private set; } = "";

    public void SetInfo(string nick, string login, string content)
    {
        UserName.Text = nick;
        OnlyLogin = login;
        Content.Text = content;
    }

    public void BanUser() => BanWindow.AskToBanFromChats(OnlyLogin);
}

public sealed class ReallyBanWindow : BanWindow
{
    public Label UserLogin => QuestionLabel;
    public Label Reason => EffectLabel;
    public void ShowWindow(string nick, Phrase effect, Action<string> ban) => Show(nick, effect, ban);
    public static void HideWindow() => Hide();
    public static void CancelBan() => Hide();
    public void BanThisUser() => Confirm();
}

public partial class BlinkingButton
{
    public Node redButton => RedButton;
    public Node greenButton => GreenButton;
    public double timeBlinking => ColorSeconds;
    public BlinkingButtonStateEnum stateButton => State;
}

public sealed class BrigadeStatistics : ClanStatisticsPage
{
    public static BrigadeStatistics? Instance => Registry<BrigadeStatistics>.NewestComponent;
    public static BrigadeStatistics? Instatce => Instance;
    public Label BrigadeName => ClanName;
    public LeaderBoardController brigadeInfo => ClanRank;
    internal void SetStatistics(string reply) => ReceiveStatistics(reply);
    internal void PasteLeaderboard(string reply) => ReceiveRanking(reply);
}

public sealed class ChatPanelController : ChatPanel
{
    public static ChatPanelController? Instance => Registry<ChatPanelController>.NewestComponent;
    public static ChatPanelController? Instatce => Instance;
    public ActualChatPanel ActualChatType => CurrentTab;
    public bool BattleWindowShowed { get => IsSearchingOpponents; set => IsSearchingOpponents = value; }

    public void RefreshAllList()
    {
        var lists = new List<UserList>();
        foreach (var tab in Tabs.Values) tab.Content.GetBelow(lists);
        foreach (var list in lists) list.Refresh();
    }

    public static void PastePrivateUser(string nick)
    {
        if (Social.Instance.PrivateChats.Find(nick) == null) Social.Instance.PrivateChats.AddRequest(nick, isOwnRequest: true);
    }
}

public partial class ChatRoomScreen
{
    public const string chatRoomName = RoomName, separatorFriend = "*.+.*";
    private const int MaxFriends = 6;

    public static ChatRoomScreen? Instance => Registry<ChatRoomScreen>.NewestComponent;
    public required Node Panel { get; init; }
    public required Node HelpPanel { get; init; }
    public required RowList FriendRows { get; init; }

    private readonly List<string> _friends = [];

    public IReadOnlyList<string> Friends => _friends;

    public Node teamPlayPanel => Panel;
    public Node teamHelpPanel => HelpPanel;
    public BlinkingButton stateButton => StateButton;
    public Node platonReadyLabel => ReadyLabel;
    public Node platonNotReadyLabel => NotReadyLabel;
    public IReadOnlyList<string> friendNameList => Friends;

    public void CreateFrendsList(string friendList)
    {
        _friends.AddRange(friendList.Split(separatorFriend, StringSplitOptions.RemoveEmptyEntries).Order(StringComparer.CurrentCulture));
        FriendRows.Show(_friends.Count);
    }

    public void AddUser()
    {
        if (_friends.Count >= MaxFriends) return;
        _friends.Add("");
        FriendRows.Show(_friends.Count);
    }

    public void RemoveUser() => LoadFriends();

    private void LoadFriends()
    {
        _friends.Clear();
        CreateFrendsList(_profile.FriendForTeamPlay);
    }

    public void ClearChatRoom() => ShowPlatoon(null);
    public void SetPlatonReady() => ShowReady(isReady: true);
    public void SetPlatonNotReady() => ShowReady(isReady: false);
    public void OnClickBackButton() => Leave();
    public void OnClickHelpButton() => (HelpPanel.IsOn, Panel.IsOn) = (true, false);
    public void DeactivateHelpPanel() => (HelpPanel.IsOn, Panel.IsOn) = (false, true);

    public void ActivateTeamPlay()
    {
        Setup();
        TeamPlay.Platoon = (TeamPlay.Platoon ?? new()) with { IsOver = false };
    }

    public void DeActivateTeamPlay()
    {
        if (HelpPanel.IsOn) DeactivateHelpPanel();
        else Leave();
    }

    /// <summary>Called with errors from the log while debug output is on. This screen doesn't show them.</summary>
    public void AddChatMessageToList(string message) { }
}

public partial record NotificationMessage
{
    public void SetAsRead() => Social.Instance.Inbox.MarkAsRead(this);
    internal void SetAsVisible() => Social.Instance.Inbox.MarkAsSeenLocally(this);
}

public sealed class SearcherController : PlayerListPanel
{
    public TextEntry Browser => SearchEntry;
    public ListType ActualList => CurrentList;
    public PlayerListPanel? PrivateSearcherController => PrivateChatPanel;
    public PlayerListPanel? PlatoonSearcherController => PlatoonPanel;
    public List<UserMessage> TmpUserCollection => InvitedPlayers;

    public void RefreshList() => Open(CurrentList);
    public void CheckList(ListType list) => Open(list);
    public void BackList() => GoBack();
    public void PasteUsers(string users) => AddNicks(Records.SplitRecords(users));
    public void ClearUserCollection() => ClearNicks();
    public void SendMessageInTempCollection(string nick) => InvitedPlayers.Find(player => player.UserName == nick)?.ReqievedMessage();
}

public sealed class UserMessage(string userName)
{
    public string UserName => userName;
    public bool HasMessage { get; private set; }

    public void ReqievedMessage() => HasMessage = true;
}

public partial class UserMessages
{
    public bool ISender => IsOwnRequest;
    public bool Accepted => HasBegun;
    public bool Left => !IsActive;
    public bool NewMessage => HasNewMessage;
}

public partial class ChatMessage
{
    public string GetMessage() => ChatMessageFormat.Format(this);
    public static string GetColorByLogin(string login) => ChatMessageFormat.GetNameColor(login);
}

public partial record BrigadeWar
{
    public string ChallangerTag => ChallengerTag;
    public DateTime ServerWarTime => StartTime;
    public int MapID => MapIndex;
}

public partial record ClanUser
{
    public bool CanISendClanInvitation => CanRecruit;
    public bool CanISeeNotification => CanRecruit;
    public bool CanISendExclusionFromClan => IsGeneral;
    public bool CanISetCommander => IsGeneral;
    public bool CanISetRecruit => IsGeneral;
    public bool CanISetSoldier => IsGeneral;
    public bool CanIRequestClanInvitation => IsOfficer;
    public bool CanIAddOrRemoveFromBattle => CanManageWars;
}

public static class BrigadeBattlesController
{
    public const int MaxPlayersInBrigadeWar = WarTeam.MaxPlayers;

    public static IReadOnlyList<BrigadeWar> Wars => Social.Instance.Wars.Schedule.All;
    public static BrigadeWar? ActualBrigadeWar => Social.Instance.Wars.Schedule.CurrentWar;
    public static DateTime ServerTime => Social.Instance.Wars.Schedule.ServerClock.Now;
    public static double? TimeToWar => Social.Instance.Wars.Countdown.SecondsLeft;
    public static IReadOnlyList<string> WarPlayers => Social.Instance.Wars.Team.Players;

    public static void Setup() => Social.Instance.Wars.Team.LoadAll();
    public static void StartCheckingWar() => Social.Instance.Wars.Team.LoadAll();
    public static void Reset() => Social.Instance.Wars.Clear();
    public static void SetTime(double seconds) => Social.Instance.Wars.Countdown.StartManually(seconds);
    public static void Update() => Social.Instance.Wars.Countdown.Update();
    public static void GetNewClanWarMessages() => Social.Instance.Wars.Team.FetchMessages();

    public static void PasteClans(IReadOnlyList<ClanItem> clans) => Social.Instance.Wars.Declaration.SetOpponents(clans);
    public static void DeclareBattle(ClanItem enemy, Action<Phrase> onRefused) => Social.Instance.Wars.Declaration.Declare(enemy, onRefused);
    public static void AddUserToBattle(string nick) => Social.Instance.Wars.TeamSelection.Add(nick);
    public static void SendDeleteUserFromBattle(string nick) => Social.Instance.Wars.TeamSelection.Remove(nick);
}

public static class ChatBanController
{
    public static bool CanUseChat => Social.Instance.ChatBan.CanUseChat;

    /// <param name="reason">The offensive text. Only the number of offences is stored.</param>
    public static void BanMe(string reason) => Social.Instance.ChatBan.CountOffence();
    public static void UnbanMe() => Social.Instance.ChatBan.Refresh();
}

public static class ClanManager
{
    public const int CoinCount = ClanFounding.Price, MAXPlayerInClan = ClanRoles.MaxMembers;

    private static PlayerClan Clan => Social.Instance.Clan;

    public static string ClanNameString => Clan.Name;
    public static string ClanShortcutString => Clan.Tag;
    public static bool ClanStarValue => Clan.HasStar;
    public static bool HasClan => Clan.IsJoined;
    public static bool IsLocked => Social.Instance.ClanActions.Founding.IsLocked;
    public static ClanUser? MyUser => Clan.OwnMember;
    public static IReadOnlyList<ClanUser> Users => Clan.Members;

    public static void Setup(Action? onLoaded = null) => Clan.Load(onLoaded);
    public static void SetClanList(string reply) => Clan.Receive(reply);
    public static void GetClanMessages() => Clan.FetchMessages();
    public static bool SendClanMessage(string text) => Clan.SendMessage(text);

    public static void SetLock() => Social.Instance.ClanActions.Founding.CountBattles();
    public static void ShowLockInfo() => ClanFounding.ExplainLock();
    public static void CreateClan(string name, string tag, Action<Phrase> onRefused) =>
        Social.Instance.ClanActions.Founding.Found(name, tag, onRefused);
    public static void JoinToClan(ClanItem clan, Action<Phrase> onResult) => Social.Instance.ClanActions.Recruiting.AskToJoin(clan, onResult);
    public static void SendClanInvitation(string nick) => Social.Instance.ClanActions.Recruiting.Invite(nick);
    public static void ShowNotAcceptClanInvitation(string nick) =>
        Social.Instance.Notices.In(ActualChatPanel.Clan).Show(UiText.InvitationDeclined.Format(nick));
    public static void SendExclusionFromClan(string nick) => Social.Instance.ClanActions.Membership.Exclude(nick);
    public static void SendILeaveFromClan() =>
        WindowManager.ShowWindowSystemMessage()?.SetReallyLeaveFromClan(Social.Instance.ClanActions.Membership.Leave);
    public static void DismissClan() =>
        WindowManager.ShowWindowSystemMessage()?.SetDismissClan(Social.Instance.ClanActions.Membership.Disband);
}

public static class NotificationController
{
    private static PlayerInbox Inbox => Social.Instance.Inbox;

    public static void GetNotification() => Inbox.Load();
    public static void PasteNotifications(string reply) => Inbox.Receive(reply);
    public static void SetAsEmpty(ActualChatPanel tab) => Social.Instance.ChatTabs.MarkAsRead(tab);
    public static void DeleteMessage(NotificationMessage note) => Inbox.Delete(note);
    public static void DeleteSameNotifications(string messageCode, string message) => Inbox.DeleteSame(messageCode, message);
    public static void DeleteClanNotificationsAfterDisband() => Inbox.DeleteJoinRequests();
}

public partial class Platoon
{
    public void Reset() => EndSilently();
}

public static class PlatoonController
{
    private static Platoon Platoon => Social.Instance.Platoon;

    public static string PlatoonFriendName => Platoon.TeammateNick;
    public static bool IsInPlatoon => Platoon.State.IsInPlatoon;
    public static bool IsMaster => Platoon.State.IsLeader;
    public static bool IsReady => Platoon.State.IsReady;
    public static bool IsSynchro => Platoon.State.Stage != PlatoonStage.Separated;

    public static void AddMessage(string nick, string text) => Platoon.Chat.Receive(nick, text);
    public static void ResetPlatoonInfo(bool shouldNotifyTeammate)
    {
        if (shouldNotifyTeammate) Platoon.Disband();
        else Platoon.EndSilently();
    }

    public static void Update() => Social.Instance.PlatoonActions.Update();
}

public static class PrivateUserCollection
{
    public static IReadOnlyList<UserMessages> UserMessages => Social.Instance.PrivateChats.All;

    public static UserMessages? Find(string nick) => Social.Instance.PrivateChats.Find(nick);
    public static UserMessages Open(string nick, bool isOwnRequest) => Social.Instance.PrivateChats.AddRequest(nick, isOwnRequest);
    public static void RemoveUserMessage(string nick) => Social.Instance.PrivateChats.Remove(nick);
}

public static class PublicMessages
{
    public static void AddMessage(ChatMessage message) => Social.Instance.PublicChat.Add(message);
    public static void GetMessagesFromBackend() => Social.Instance.PublicChat.Fetch();
    internal static void PasteMessagesFromBackend(IReadOnlyList<ServerChatMessage> list) => Social.Instance.PublicChat.Receive(list);
}

public static class RequestController
{
    public static void PasteSystemMessage(Phrase message, ActualChatPanel? tab = null, NoticeTone tone = NoticeTone.Neutral)
    {
        var notices = Social.Instance.Notices;
        (tab is { } chosenTab ? notices.In(chosenTab) : notices.InOpenTab).Show(message, tone);
    }

    public static void RemoveSystemMessage(Phrase message) => Social.Instance.Notices.Remove(message);
    public static void SendPrivateRequest(string nick) => Social.Instance.PrivateChats.Request(nick);
    public static void RecievePrivateRequest(string nick) => Social.Instance.IncomingPrivateChats.OnRequested(nick);
    public static void AcceptPrivateRequest(UserMessages chat) => Social.Instance.PrivateChats.Accept(chat);
    public static void UserAcceptedPrivateRequest(string nick) => Social.Instance.IncomingPrivateChats.OnAccepted(nick);
    public static bool SendPrivateMessage(UserMessages chat, string text) => Social.Instance.PrivateChats.Send(chat, text);
}

public static class VulgarWordList
{
    public static bool IsAllowedNick(string nick) => Social.Instance.ChatBan.TryAcceptNick(nick);
    public static bool GetCheckedSentence(string sentence) => Social.Instance.ChatBan.TryAcceptLanguage(sentence);
}

public static class WordDuplicateFilter
{
    public static bool CheckDuplicate(string sentence) => !PublicChat.HasRepeatedWord(sentence);
}

public static class UserRelations
{
    public const string separate = Separator.Record;
    public const int MaxFriends = Contacts.MaxFriends, MaxBlacklist = Contacts.MaxBlocked;

    public static HashSet<string> leftUsers => Social.Instance.PlayerActivity.QuitFriends;
    public static HashSet<string> BusyFriends => Social.Instance.PlayerActivity.BusyFriends;
    public static HashSet<string> BusyClanMembers => Social.Instance.PlayerActivity.BusyClanMembers;
    public static bool CheckBlacklist(string nick) => !Social.Instance.Contacts.IsBlocked(nick);
    public static void AddFriend(string nick) => Social.Instance.Contacts.AddFriend(nick);
    public static void RemoveFromFriend(string nick) => Social.Instance.Contacts.RemoveFriend(nick);
    public static void AddToBlacklist(string nick) => Social.Instance.Contacts.Block(nick);
    public static void RemoveFromBlacklist(string nick) => Social.Instance.Contacts.Unblock(nick);
    public static string GetMaxUsers(string? users, string separator, int max_users) => StoredContacts.Limit(users, max_users, separator);
}
