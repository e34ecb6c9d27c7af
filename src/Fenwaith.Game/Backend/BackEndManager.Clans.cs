using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Requests about clans and clan wars. The server checks all permissions. If it rejects a change, players only notice when the clan is
/// loaded again.
/// </summary>
public sealed partial class BackEndManager
{
    internal void GetClanList(Action<string> answered) => StartRequest(Scripts.GetClanList, new(), answered);

    internal void CreateClan(string name, string tag, Action<string> answered) =>
        PlaceOrder(CreateClanOrder(name, ClanManager.CoinCount, answered), new() { { "name", name }, { "label", tag } });

    private static Order CreateClanOrder(string name, int price, Action<string> answered) => new(Scripts.CreateClan, name, price)
    {
        OnReply = answered,
        OnReplyLost = ShowNoConnection,
        RequestOutcome = static () => Post(Scripts.GetClanList, []),
        IsGrantedIn = reply => ClanItem.Read(reply)?.Name == name,
    };

    internal void DeleteClan(Action<string> answered) =>
        StartRequest(Scripts.DeleteClan, new() { { "clanname", ClanManager.ClanNameString } }, answered);

    internal void AddUserToClan(string clan, string nick, Action<string> answered) =>
        StartRequest(Scripts.AddClanUser, new() { { "clanname", clan }, { "newuser", nick } }, answered);

    internal void DeleteClanUser(string nick, Action<string> answered) =>
        StartRequest(Scripts.DeleteClanUser, new() { { "clanname", ClanManager.ClanNameString }, { "clanuser", nick } }, answered);

    internal void SetClanRole(string nick, int role, Action<string> answered)
    {
        PostParams form = new() { { "clanname", ClanManager.ClanNameString }, { "clanuser", nick }, { "clanrole", role } };
        StartRequest(Scripts.SetClanRole, form, answered);
    }

    /// <summary>Finds clans that the player's clan can challenge now, and their members. Clans of similar strength come first.</summary>
    public void FindClanForWar(string name, Action<IReadOnlyList<ClanItem>> found)
    {
        PostParams form = new() { { "challengerClanTag", ClanManager.ClanShortcutString }, { "findClan", name } };
        StartRequest(Scripts.FindClanForWar, form, reply =>
        {
            var clans = Records.Split(reply, Separator.Clan).Select(ClanItem.Read);
            found([.. clans.OfType<ClanItem>()]);
        });
    }

    /// <summary>
    /// Finds clans with this text in their name, or with this tag. The server limits the number of results and replies with names only, so
    /// the clans are then loaded one by one.
    /// </summary>
    public void FindClan(string name, Action<IReadOnlyList<ClanItem>> found)
    {
        var names = new Queue<string>();
        var clans = new List<ClanItem>();
        StartRequest(Scripts.FindClan, new() { { "findClan", name } }, reply =>
        {
            foreach (var entry in Records.SplitRecords(reply))
                if (entry.LastIndexOf('[') is > 0 and var tag) names.Enqueue(entry[..tag].Trim());
            ReadNext();
        });

        void ReadNext()
        {
            if (names.TryDequeue(out var next)) ReadClan(next, Take);
            else found(clans);
        }

        void Take(ClanItem? clan)
        {
            if (clan != null) clans.Add(clan);
            ReadNext();
        }
    }

    /// <param name="read">Called with the clan, or with null if it no longer exists.</param>
    private void ReadClan(string name, Action<ClanItem?> read) => StartRequest(
        Scripts.GetClanList, new() { { "clanname", name } },
        answered: reply => read(ClanItem.Read(reply)),
        failed: () => read(null));

    /// <param name="counted">Called with the number of members, or with null if the clan doesn't exist.</param>
    internal void CheckUserCountInCLan(string clan, Action<int?> counted) =>
        FindClan(clan, clans => counted(clans.FirstOrDefault(one => one.Name == clan)?.Users.Count));

    /// <summary>Notifies the general and the commanders of another clan, and makes their clients check for clan wars.</summary>
    internal void FindClanAndSendNotifications(string clan, string code, string text) => ReadClan(clan, found =>
    {
        var commanders = found?.Users.Where(static user => user.CanIAddOrRemoveFromBattle) ?? [];
        foreach (var user in commanders) NotifyOfWar(user.UserNick, code, text);
    });

    internal void NotifyOfWar(string nick, string code, string text) =>
        SendNotification(nick, code, text, () => ChatManager.Instance?.Call(LobbyCalls.SendCheckYourWar, "", nick));

    /// <summary>Checks whether a player can join a clan.</summary>
    /// <param name="refused">Called with the reason if the player can't join one.</param>
    internal void CheckIfUserIsFreeForClan(string nick, Action<Phrase> refused, Action free) =>
        StartRequest(Scripts.IsUserFreeForClan, new() { { "user", nick } }, reply =>
        {
            var isMe = nick == ChatManager.OwnName;
            if (reply == Answers.Yes) free();
            else if (reply == Answers.No) refused(isMe ? Words.YouHaveClan : Words.HasClanAlready);
            else refused(isMe ? Words.YouLeftClanRecently : Words.PlayerLeftClanRecently);
            // The server says that the player is in a clan, but this client doesn't know it, because the reply to joining the clan got
            // lost.
            if (isMe && reply == Answers.No && !ClanManager.HasClan) ClanManager.Setup();
        });

    /// <summary>Checks whether another player can join the current player's clan.</summary>
    /// <param name="late">Called with a message if that player has recently left a clan and has to wait.</param>
    /// <param name="taken">Called with a message if that player already has a clan.</param>
    internal void CheckIfUserISInClan(string nick, Action<Phrase> late, Action<Phrase> taken, Action free) =>
        StartRequest(Scripts.IsUserInClan, new() { { "user", nick } }, reply =>
        {
            if (reply == Answers.No) free();
            else if (reply.StartsWith(Answers.Yes, StringComparison.Ordinal)) taken(Words.HasClanAlready);
            else late(Words.PlayerLeftClanRecently);
        });

    internal void SendClanChatMessage(ChatMessage line) =>
        PostToClan(Scripts.AddClanChat, line, LobbyCalls.SendClanChatMessage);
    internal void SendClanWarChatMessage(ChatMessage line) =>
        PostToClan(Scripts.AddClanWarChat, line, LobbyCalls.SendBrigadebattleMessage);

    private void PostToClan(Script script, ChatMessage line, LobbyCall call)
    {
        PostParams form = new() { { "text", line.Content }, { "clanname", ClanManager.ClanNameString } };
        PostChatMessage(script, form, line, call, Records.Join(Separator.Field, ChatManager.OwnName, line.Content));
    }

    internal void GetClanChatMessage(int last, Action<IReadOnlyList<ChatLine>> take) =>
        StartRequest(Scripts.GetLastClanChat, CreateFetchForm(last), reply => take(ChatLine.Read(reply)));

    internal void GetNewClanWarChatMessage(int last, Action<IReadOnlyList<ChatLine>> take) =>
        StartRequest(Scripts.GetLastClanWarChat, new() { { "lastmessage", last } }, reply => take(ChatLine.Read(reply)));

    internal void GetServerTime(Action<string> answered) => StartRequest(Scripts.GetServerTime, new(), answered);
    internal void GetClanWar(Action<string> answered) => StartRequest(Scripts.GetClanWar, CreateOwnClanForm(), answered);

    private static PostParams CreateOwnClanForm() => new() { { "clanTag", ClanManager.ClanShortcutString } };

    internal void AddClanWar(string enemyTag, Action<string> answered)
    {
        var era = AppManager.era == EnumEra.modernEra ? "Modern" : "WW2";
        PostParams form = new()
        {
            { "challengerClanTag", ClanManager.ClanShortcutString }, { "invitedClanTag", enemyTag }, { "era", era },
            { "time", Clock.Local.ToString(Records.TimeFormat, CultureInfo.InvariantCulture) },
        };
        StartRequest(Scripts.AddClanWar, form, answered);
    }

    internal void ControlClanBattleWar(string room, Action<string> answered) =>
        StartRequest(Scripts.ControlClanBattleWar, new() { { "roomName", room } }, answered);

    /// <summary>Stores a change to the clan's team for a clan war.</summary>
    /// <param name="change">The players who were added or removed, and the whole team.</param>
    internal void SetRpcMessageToBackend(string type, string change, Action<string> stored) =>
        StartRequest(Scripts.SaveRpc, new() { { "msgid", type }, { "msg", change } }, stored);

    /// <summary>Fetches the newest change to the clan's team for a clan war.</summary>
    internal void GetRpcMessageToBackend(Action<string> answered) => StartRequest(Scripts.GetRpc, new() { { "random", 0 } }, answered);

    internal void GetClanStatistics(Action<string> answered) => StartRequest(Scripts.GetClanStatistic, CreateOwnClanForm(), answered);
    internal void GetBrigadeLeaderBoard(Action<string> answered) => StartRequest(Scripts.GetClanLadderBoard, CreateOwnClanForm(), answered);
}
