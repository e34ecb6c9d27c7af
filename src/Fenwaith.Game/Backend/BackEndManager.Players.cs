using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Other players: search, who is in a battle, bans, and messages to their inboxes.</summary>
public sealed partial class BackEndManager
{
    public const int ListOfFriends = 1, ListOfBlocked = 2, ListOfClan = 3;

    // ---- lists ----

    /// <param name="found">Called with the matching names, if any.</param>
    public void FindUser(string part, Action<IReadOnlyList<string>> found) =>
        StartRequest(Scripts.FindUser, new() { { "findNick", part } }, reply => found(Records.SplitRecords(reply)));

    /// <summary>Asks which of these players have changed their name.</summary>
    internal Routine GetNewNicks(IEnumerable<string> nicks, Action<IReadOnlyList<(string Former, string Now)>> learn) =>
        StartRequest(Scripts.GetNewNicks, new() { { "nicks", Records.JoinRecords(nicks) } },
            reply => learn(Records.Read(reply, static fields => (fields.Text(), fields.Text()))));

    /// <summary>Asks which friends or clan members are in a battle.</summary>
    public void GetBusyList(int list) => StartRequest(Scripts.GetBusyList, new() { { "listtype", list } }, reply =>
    {
        if (reply is "" or Answers.NoList) return; // keep the last known list
        var busy = list == ListOfClan ? UserRelations.BusyClanMembers : UserRelations.BusyFriends;
        busy.Clear();
        busy.UnionWith(Records.SplitRecords(reply));
        UserRelations.leftUsers.ExceptWith(busy); // they may have returned while this player was in a battle
    });

    /// <summary>
    /// Marks a friend as busy if they have contacted the server in the last five minutes, which clients do constantly during a battle.
    /// </summary>
    public void UserIsBusy(string nick) => StartRequest(Scripts.GetLastActivity, new() { { "nickf", nick } }, reply =>
    {
        if (BrigadeWar.ParseTime(reply) is not { } heard) Log($"{nick} (error): {reply}");
        else if (heard > BrigadeBattlesController.ServerTime.AddMinutes(-5)) UserRelations.BusyFriends.Add(nick);
        else UserRelations.BusyFriends.Remove(nick);
    });

    public void SaveUserList(int list, string nicks) =>
        StartRequest(Scripts.SaveUserList, new() { { "ult", list }, { "ul", nicks } }, repeat: Transmission.Account);

    // ---- moderators ----

    /// <summary>Bans a player from the chats, and tells the moderator whether it worked.</summary>
    public void AddChatCheater(string nick) => StartRequest(Scripts.AddCheatCheater, new() { { "chatuser", nick } }, reply =>
        WindowManager.ShowWindowSystemMessage()?.SetLabelBanSuccesfull(nick, isDone: reply == Answers.Ok));

    /// <summary>Bans a player from the game.</summary>
    public void SaveUserBanned(string nick, string reason, Action<bool> answered) => Ban(Scripts.UserBanned, nick, reason, answered);

    public void SaveUserBannedFromNick(string nick, string reason, Action<bool> answered) =>
        Ban(Scripts.UserBannedFromNick, nick, reason, answered);

    private void Ban(Script script, string nick, string reason, Action<bool> answered) => StartRequest(
        script, new() { { "chnick", nick }, { "reason", reason } },
        answered: reply => answered(reply == Answers.BannedNick + nick),
        failed: () => answered(false));

    // ---- notes ----

    internal void GetNotifications(Action<string> answered) => StartRequest(Scripts.GetUserMessage, new(), answered);

    /// <summary>
    /// Fetches an invitation from the server after a lobby call has announced it, because the call itself could be forged.
    /// </summary>
    /// <param name="found">Called with the invitation's text.</param>
    public void GetCustomNotifications(string fromNick, string messageType, Action<string> found) =>
        StartRequest(Scripts.GetCustomUserMessage, new() { { "fromnick", fromNick }, { "messagetype", messageType } }, reply =>
        {
            if (Records.Split(reply, Separator.Field) is [_, _, _, var text, ..]) found(text);
        });

    /// <param name="code">One of <see cref="NoteCodes"/>.</param>
    /// <param name="stored">Called once the note can be fetched.</param>
    public void SendNotification(string nick, string code, string message, Action? stored = null) =>
        StartRequest(Scripts.PostUserMessage, new() { { "nickto", nick }, { "msgId", code }, { "msg", message } }, _ => stored?.Invoke());

    public void DeleteNotification(string id) => StartRequest(Scripts.DeleteUserMessage, new() { { "msgId", id } });
    public void SetMessageAsRead(string id) => StartRequest(Scripts.MessageIsRead, new() { { "msgId", id } });

    /// <summary>
    /// Marks notes as seen. Marking the newest one also covers all older ones, except on old servers, which send an empty reply. The others
    /// are then marked one by one.
    /// </summary>
    /// <param name="ids">Ids of the notes, newest first.</param>
    public void SetMessagesAsVisible(IReadOnlyList<string> ids)
    {
        if (ids.Count == 0) return;
        StartRequest(Scripts.MessageIsViewed, new() { { "msgId", ids[0] } }, reply =>
        {
            if (reply == "") SetMessagesAsVisible([.. ids.Skip(1)]);
        });
    }
}
