namespace Fenwaith.Game;

// Chats, other players, clans, and messages from and to the developers.
public sealed partial class BackEndManager
{
    public const int FriendListType = PlayerRequests.FriendListType;
    public const int BlockedListType = PlayerRequests.BlockedListType;
    public const int ClanListType = PlayerRequests.ClanListType;

    public void SendPublicMessage(ChatMessage message) => _chat.SendPublic(message);
    public void SendPrivateMessage(ChatMessage message, string nick) => _chat.SendPrivate(message, nick);
    public void SendPlatoonChatMessage(ChatMessage message, string teammate) => _chat.SendToTeammate(message, teammate);
    internal void SendClanChatMessage(ChatMessage message) => _chat.SendToClan(message);
    internal void SendClanWarChatMessage(ChatMessage message) => _chat.SendToWarTeam(message);
    internal void LeaveMessage(string text, string teammate) => _chat.LeaveForTeammate(text, teammate);

    public void RecievePublicMessage(int lastMessageNumber) => _chat.FetchPublic(lastMessageNumber);
    public void GetPlatoonChatMessage(string teammate) => _chat.FetchFromTeammate(teammate);

    internal void RecievePrivateMessage(int lastMessageNumber, string nick, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        _chat.FetchPrivate(lastMessageNumber, nick, onMessages);

    internal void GetClanChatMessage(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        _chat.FetchClan(lastMessageNumber, onMessages);

    internal void GetNewClanWarChatMessage(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        _chat.FetchWarTeam(lastMessageNumber, onMessages);

    public void FindUser(string partOfName, Action<IReadOnlyList<string>> onFound) => _players.FindNicks(partOfName, onFound);
    public void GetBusyList(int listType) => _players.FetchBusyPlayers(listType);
    public void UserIsBusy(string nick) => _players.CheckIfBusy(nick);
    public void SaveUserList(int listType, string nicks) => _players.SaveList(listType, nicks);
    public void AddChatCheater(string nick) => _players.BanFromChat(nick);
    public void SaveUserBanned(string nick, string reason, Action<bool> onReply) => _players.BanFromGame(nick, reason, onReply);

    public void SaveUserBannedFromNick(string nick, string reason, Action<bool> onReply) =>
        _players.BanForNick(nick, reason, onReply);

    internal Routine GetNewNicks(IEnumerable<string> nicks, Action<IReadOnlyList<(string OldNick, string NewNick)>> onReply) =>
        _players.FetchNewNicks(nicks, onReply);

    internal void GetNotifications(Action<string> onReply) => _players.FetchNotifications(onReply);
    public void DeleteNotification(string id) => _players.DeleteNotification(id);
    public void SetMessageAsRead(string id) => _players.MarkAsRead(id);
    public void SetMessagesAsVisible(IReadOnlyList<string> ids) => _players.MarkAsSeen(ids);

    public void GetCustomNotifications(string fromNick, string messageType, Action<string> onFound) =>
        _players.FetchInvitation(fromNick, messageType, onFound);

    public void SendNotification(string nick, string code, string message, Action? onStored = null) =>
        _players.SendNotification(nick, code, message, onStored);

    internal void GetClanList(Action<string> onReply) => _clans.FetchOwnClan(onReply);
    internal void CreateClan(string name, string tag, Action<string> onReply) => _clans.Create(name, tag, onReply);
    internal void DeleteClan(Action<string> onReply) => _clans.Delete(onReply);
    internal void AddUserToClan(string clan, string nick, Action<string> onReply) => _clans.AddMember(clan, nick, onReply);
    internal void DeleteClanUser(string nick, Action<string> onReply) => _clans.RemoveMember(nick, onReply);
    internal void SetClanRole(string nick, int clanRole, Action<string> onReply) => _clans.SetRole(nick, clanRole, onReply);
    public void FindClan(string name, Action<IReadOnlyList<ClanItem>> onFound) => _clans.Find(name, onFound);
    public void FindClanForWar(string name, Action<IReadOnlyList<ClanItem>> onFound) => _clans.FindOpponents(name, onFound);
    internal void CheckUserCountInCLan(string clan, Action<int?> onCounted) => _clans.CountMembers(clan, onCounted);
    internal void NotifyAboutWar(string nick, string code, string text) => _clans.NotifyAboutWar(nick, code, text);

    internal void FindClanAndSendNotifications(string clan, string code, string text) =>
        _clans.NotifyCommanders(clan, code, text);

    internal void CheckIfUserIsFreeForClan(string nick, Action<Phrase> onRefused, Action onFree) =>
        _clans.CheckIfCanJoin(nick, onRefused, onFree);

    internal void CheckIfUserISInClan(string nick, Action<Phrase> onRecentlyLeft, Action<Phrase> onHasClan, Action onFree) =>
        _clans.CheckIfCanBeInvited(nick, onRecentlyLeft, onHasClan, onFree);

    internal void GetServerTime(Action<string> onReply) => _wars.FetchServerTime(onReply);
    internal void GetClanWar(Action<string> onReply) => _wars.FetchWar(onReply);
    internal void AddClanWar(string enemyTag, Action<string> onReply) => _wars.Challenge(enemyTag, onReply);
    internal void ControlClanBattleWar(string roomName, Action<string> onReply) => _wars.CheckRoom(roomName, onReply);
    internal void GetRpcMessageToBackend(Action<string> onReply) => _wars.FetchTeamChange(onReply);
    internal void GetClanStatistics(Action<string> onReply) => _wars.FetchStatistics(onReply);
    internal void GetBrigadeLeaderBoard(Action<string> onReply) => _wars.FetchLeaderBoard(onReply);

    internal void SetRpcMessageToBackend(string type, string change, Action<string> onStored) =>
        _wars.SaveTeamChange(type, change, onStored);

    public bool IsBackendMessage => _developers.HasMessageReply;
    public string? BackEndMessageJson => _developers.MessageJson;

    public static bool ShowGreeting() => SeasonalGreeting.Show();
    public void ReadBackendMessage() => _developers.FetchMessage();
    internal void GetGameProperties(bool viewBackendMessage = false) => _developers.FetchGameProperties(viewBackendMessage);
    public void GetLastVersion() => _developers.FetchNewestVersion();
    public void GetLastGameCodeVersion() => _developers.ReportVersionCheck();
    public void GetBadWords() => _developers.FetchBadWords();
    public void IsUserBanned() => _developers.CheckBan();
    public void UploadNews() => _developers.ReportReadNews();
    public void DeveloperLog(string message) => _developers.SendLog(message);
    public void BackEndAnalytics(string text) => _developers.SendAnalytics(text);

    public void LogDebugNet(
        string roomName, string myNick, string otherNick, int type, string text, string score, bool isTeamA, bool isAI) =>
        _developers.SendNetworkEvent(roomName, myNick, otherNick, type, text, score, isTeamA, isAI);
}
