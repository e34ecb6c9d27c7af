using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Requests about other players: who they are, who is in a battle, bans, and notifications to their inboxes.</summary>
public sealed partial class BackEndManager
{
    public const int ListOfFriends = 1, ListOfBlocked = 2, ListOfClan = 3;

    /// <summary>Searches for players by a part of their name.</summary>
    /// <param name="found">Called with the matching names, if there are any.</param>
    public void FindUser(string part, Action<IReadOnlyList<string>> found) =>
        StartRequest(Scripts.FindUser, new() { { "findNick", part } }, reply => found(Records.SplitRecords(reply)));

    /// <summary>Asks the server which of these players have changed their name.</summary>
    internal Routine GetNewNicks(IEnumerable<string> nicks, Action<IReadOnlyList<(string Former, string Now)>> learn) =>
        StartRequest(Scripts.GetNewNicks, new() { { "nicks", Records.JoinRecords(nicks) } },
            reply => learn(Records.Read(reply, static fields => (fields.Text(), fields.Text()))));

    /// <summary>Asks the server which friends or clan members are in a battle.</summary>
    public void GetBusyList(int list) => StartRequest(Scripts.GetBusyList, new() { { "listtype", list } }, reply =>
    {
        if (reply is "" or Answers.NoList) return; // keep the last list that was received
        var busy = list == ListOfClan ? UserRelations.BusyClanMembers : UserRelations.BusyFriends;
        busy.Clear();
        busy.UnionWith(Records.SplitRecords(reply));
        UserRelations.leftUsers.ExceptWith(busy); // they may have returned while this player was in a battle
    });

    /// <summary>
    /// Checks whether a friend is in a battle. They are if they have contacted the server in the last five minutes, because clients do this
    /// all the time during a battle.
    /// </summary>
    public void UserIsBusy(string nick) => StartRequest(Scripts.GetLastActivity, new() { { "nickf", nick } }, reply =>
    {
        if (BrigadeWar.ParseTime(reply) is not { } heard) Log($"{nick} (error): {reply}");
        else if (heard > BrigadeBattlesController.ServerTime.AddMinutes(-5)) UserRelations.BusyFriends.Add(nick);
        else UserRelations.BusyFriends.Remove(nick);
    });

    public void SaveUserList(int list, string nicks) =>
        StartRequest(Scripts.SaveUserList, new() { { "ult", list }, { "ul", nicks } }, repeat: Transmission.Account);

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

    internal void GetNotifications(Action<string> answered) => StartRequest(Scripts.GetUserMessage, new(), answered);

    /// <summary>
    /// Fetches an invitation from the server after a lobby call has announced it, because the call itself could be forged.
    /// </summary>
    /// <param name="found">Called with the text of the invitation.</param>
    public void GetCustomNotifications(string fromNick, string messageType, Action<string> found) =>
        StartRequest(Scripts.GetCustomUserMessage, new() { { "fromnick", fromNick }, { "messagetype", messageType } }, reply =>
        {
            if (Records.Split(reply, Separator.Field) is [_, _, _, var text, ..]) found(text);
        });

    /// <param name="code">The kind of notification, which is one of <see cref="NoteCodes"/>.</param>
    /// <param name="stored">Called when the recipient can fetch the notification.</param>
    public void SendNotification(string nick, string code, string message, Action? stored = null) =>
        StartRequest(Scripts.PostUserMessage, new() { { "nickto", nick }, { "msgId", code }, { "msg", message } }, _ => stored?.Invoke());

    public void DeleteNotification(string id) => StartRequest(Scripts.DeleteUserMessage, new() { { "msgId", id } });
    public void SetMessageAsRead(string id) => StartRequest(Scripts.MessageIsRead, new() { { "msgId", id } });

    /// <summary>
    /// Marks notifications as seen. On current servers, marking the newest one also covers all older ones. Old servers send an empty reply,
    /// and then the others are marked one by one.
    /// </summary>
    /// <param name="ids">Ids of the notifications, newest first.</param>
    public void SetMessagesAsVisible(IReadOnlyList<string> ids)
    {
        if (ids.Count == 0) return;
        StartRequest(Scripts.MessageIsViewed, new() { { "msgId", ids[0] } }, reply =>
        {
            if (reply == "") SetMessagesAsVisible([.. ids.Skip(1)]);
        });
    }
}
