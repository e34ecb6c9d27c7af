namespace Fenwaith.Game;

/// <summary>The lists of players that the server keeps for a player. Their numbers are part of the requests.</summary>
public enum PlayerListKind { Friends = 1, Blocked = 2, ClanMembers = 3 }

/// <summary>Requests about other players: who they are, who is in a battle, and bans.</summary>
internal sealed class PlayerRequests(ServerRequests requests, ServerClock serverClock)
{
    /// <summary>During a battle, a friend's client contacts the server at least this often.</summary>
    private const int MaxMinutesBetweenActivities = 5;

    /// <param name="onFound">Called with the matching names, if there are any.</param>
    public void FindNicks(string partOfName, Action<IReadOnlyList<string>> onFound) =>
        requests.Send(Endpoints.FindUser, new() { { "findNick", partOfName } }, reply => onFound(Records.SplitRecords(reply)));

    public Routine FetchNewNicks(IEnumerable<string> nicks, Action<IReadOnlyList<(string OldNick, string NewNick)>> onReply) =>
        requests.Send(Endpoints.GetNewNicks, new() { { "nicks", Records.JoinRecords(nicks) } },
            reply => onReply(Records.Read(reply, static fields => (fields.ReadText(), fields.ReadText()))));

    public void FetchBusyPlayers(PlayerListKind list, Action<IReadOnlyList<string>> onReply) =>
        requests.Send(Endpoints.GetBusyList, new() { { "listtype", (int)list } }, reply =>
        {
            if (reply is not ("" or Replies.NoList)) onReply(Records.SplitRecords(reply));
        });

    public void CheckIfBusy(string nick, Action<bool> onReply) =>
        requests.Send(Endpoints.GetLastActivity, new() { { "nickf", nick } }, reply =>
        {
            if (BrigadeWar.ParseTime(reply) is not { } lastActivity)
            {
                requests.WriteLog($"{nick} (error): {reply}");
                return;
            }
            onReply(lastActivity > serverClock.Now.AddMinutes(-MaxMinutesBetweenActivities));
        });

    public void SaveList(PlayerListKind list, string nicks) =>
        requests.Send(Endpoints.SaveUserList, new() { { "ult", (int)list }, { "ul", nicks } }, retryType: RetryableRequest.Account);

    public void BanFromChat(string nick, Action<bool> onReply) =>
        requests.Send(Endpoints.BanFromChats, new() { { "chatuser", nick } }, reply => onReply(reply == Replies.Ok));

    public void BanFromGame(string nick, string reason, Action<bool> onReply) =>
        BanPlayer(Endpoints.BanPlayer, nick, reason, onReply);

    public void BanForNick(string nick, string reason, Action<bool> onReply) =>
        BanPlayer(Endpoints.BanPlayerForNick, nick, reason, onReply);

    private void BanPlayer(Endpoint endpoint, string nick, string reason, Action<bool> onReply) => requests.Send(
        endpoint, new() { { "chnick", nick }, { "reason", reason } },
        onReply: reply => onReply(reply == Replies.BannedNick + nick),
        onFailure: () => onReply(false));
}
