using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Other players: who there is, who fights, and what the player leaves in their inboxes.</summary>
public sealed partial class BackEndManager
{
    public const int ListOfFriends = 1, ListOfBlocked = 2, ListOfClan = 3;

    // ---- lists ----

    /// <param name="found">Gets the nicks, none when nobody is called so.</param>
    public void FindUser(string part, Action<IReadOnlyList<string>> found) =>
        Ask(Scripts.FindUser, new() { { "findNick", part } }, reply => found(Records.Items(reply)));

    /// <summary>Asks who of them is called something else by now.</summary>
    internal Routine GetNewNicks(IEnumerable<string> nicks, Action<IReadOnlyList<(string Former, string Now)>> learn) =>
        Ask(Scripts.GetNewNicks, new() { { "nicks", Records.List(nicks) } },
            reply => learn(Records.Read(reply, static fields => (fields.Text(), fields.Text()))));

    /// <summary>Asks who of the friends or of the clan is in a battle.</summary>
    public void GetBusyList(int list) => Ask(Scripts.GetBusyList, new() { { "listtype", list } }, reply =>
    {
        if (reply is "" or Answers.NoList) return; // what was known stands
        var busy = list == ListOfClan ? UserRelations.BusyClanMembers : UserRelations.BusyFriends;
        busy.Clear();
        busy.UnionWith(Records.Items(reply));
    });

    /// <summary>Looks when a friend was last heard of. Whoever plays is heard of all the time.</summary>
    public void UserIsBusy(string nick) => Ask(Scripts.GetLastActivity, new() { { "nickf", nick } }, reply =>
    {
        if (BrigadeWar.ReadTime(reply) is not { } heard) Log($"{nick} (error): {reply}");
        else if (heard > BrigadeBattlesController.ServerTime.AddMinutes(-5)) UserRelations.BusyFriends.Add(nick);
        else UserRelations.BusyFriends.Remove(nick);
    });

    public void SaveUserList(int list, string nicks) =>
        Ask(Scripts.SaveUserList, new() { { "ult", list }, { "ul", nicks } }, repeat: Transmission.Account);

    // ---- moderators ----

    /// <summary>Closes the chats to somebody. The moderator reads what has come of it.</summary>
    public void AddChatCheater(string nick) => Ask(Scripts.AddCheatCheater, new() { { "chatuser", nick } }, reply =>
        WindowManager.ShowWindowSystemMessage()?.SetLabelBanSuccesfull(nick, isDone: reply == Answers.Ok));

    /// <summary>Closes the whole account.</summary>
    public void SaveUserBanned(string nick, string reason, Action<bool> answered) => Ban(Scripts.UserBanned, nick, reason, answered);

    public void SaveUserBannedFromNick(string nick, string reason, Action<bool> answered) =>
        Ban(Scripts.UserBannedFromNick, nick, reason, answered);

    private void Ban(Script script, string nick, string reason, Action<bool> answered) => Ask(
        script, new() { { "chnick", nick }, { "reason", reason } },
        answered: reply => answered(reply == Answers.BannedNick + nick),
        failed: () => answered(false));

    // ---- notes ----

    internal void GetNotifications(Action<string> answered) => Ask(Scripts.GetUserMessage, new(), answered);

    /// <summary>Looks for the invitation of which somebody's call speaks: anybody could say that he has sent one.</summary>
    /// <param name="found">Gets its text.</param>
    public void GetCustomNotifications(string fromNick, string messageType, Action<string> found) =>
        Ask(Scripts.GetCustomUserMessage, new() { { "fromnick", fromNick }, { "messagetype", messageType } }, reply =>
        {
            if (Records.Split(reply, Separator.Field) is [_, _, _, var text, ..]) found(text);
        });

    /// <param name="code">One of <see cref="NoteCodes"/>.</param>
    /// <param name="stored">From then on it can be fetched.</param>
    public void SendNotification(string nick, string code, string message, Action? stored = null) =>
        Ask(Scripts.PostUserMessage, new() { { "nickto", nick }, { "msgId", code }, { "msg", message } }, _ => stored?.Invoke());

    public void DeleteNotification(string id) => Ask(Scripts.DeleteUserMessage, new() { { "msgId", id } });
    public void SetMessageAsRead(string id) => Ask(Scripts.MessageIsRead, new() { { "msgId", id } });

    /// <summary>The newest stands for all before it. An earlier server marks it alone and answers nothing, so it hears of each.</summary>
    /// <param name="ids">The newest first.</param>
    public void SetMessagesAsVisible(IReadOnlyList<string> ids)
    {
        if (ids.Count == 0) return;
        Ask(Scripts.MessageIsViewed, new() { { "msgId", ids[0] } }, reply =>
        {
            if (reply == "") SetMessagesAsVisible([.. ids.Skip(1)]);
        });
    }
}
