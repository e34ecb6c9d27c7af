using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Requests about clans and clan wars. The server checks all permissions. If it rejects a change, players only notice when the clan is
/// loaded again.
/// </summary>
public sealed partial class BackEndManager
{
    internal void GetClanList(Action<string> onReply) => StartRequest(Endpoints.GetClanList, new(), onReply);

    internal void CreateClan(string name, string tag, Action<string> onReply) =>
        PlaceOrder(CreateClanOrder(name, ClanManager.CoinCount, onReply), new() { { "name", name }, { "label", tag } });

    private static Order CreateClanOrder(string name, int price, Action<string> onReply) => new(Endpoints.CreateClan, name, price)
    {
        OnReply = onReply,
        OnReplyLost = ShowNoConnection,
        RequestResult = static () => Post(Endpoints.GetClanList, []),
        IsOrderGranted = reply => ClanItem.Read(reply)?.Name == name,
    };

    internal void DeleteClan(Action<string> onReply) =>
        StartRequest(Endpoints.DeleteClan, new() { { "clanname", ClanManager.ClanNameString } }, onReply);

    internal void AddUserToClan(string clan, string nick, Action<string> onReply) =>
        StartRequest(Endpoints.AddClanUser, new() { { "clanname", clan }, { "newuser", nick } }, onReply);

    internal void DeleteClanUser(string nick, Action<string> onReply) =>
        StartRequest(Endpoints.DeleteClanUser, new() { { "clanname", ClanManager.ClanNameString }, { "clanuser", nick } }, onReply);

    internal void SetClanRole(string nick, int clanRole, Action<string> onReply)
    {
        PostParams form = new() { { "clanname", ClanManager.ClanNameString }, { "clanuser", nick }, { "clanrole", clanRole } };
        StartRequest(Endpoints.SetClanRole, form, onReply);
    }

    /// <summary>Finds clans that the player's clan can challenge now, and their members. Clans of similar strength come first.</summary>
    public void FindClanForWar(string name, Action<IReadOnlyList<ClanItem>> onFound)
    {
        PostParams form = new() { { "challengerClanTag", ClanManager.ClanShortcutString }, { "findClan", name } };
        StartRequest(Endpoints.FindClanForWar, form, reply =>
        {
            var clans = Records.Split(reply, Separator.Clan).Select(ClanItem.Read);
            onFound([.. clans.OfType<ClanItem>()]);
        });
    }

    /// <summary>
    /// Finds clans with this text in their name, or with this tag. The server limits the number of results and replies with names only, so
    /// the clans are then loaded one by one.
    /// </summary>
    public void FindClan(string name, Action<IReadOnlyList<ClanItem>> onFound)
    {
        var clanNames = new Queue<string>();
        var clans = new List<ClanItem>();
        StartRequest(Endpoints.FindClan, new() { { "findClan", name } }, reply =>
        {
            foreach (var entry in Records.SplitRecords(reply))
                if (entry.LastIndexOf('[') is > 0 and var tag) clanNames.Enqueue(entry[..tag].Trim());
            LoadNextClan();
        });

        void LoadNextClan()
        {
            if (clanNames.TryDequeue(out var nextName)) LoadClan(nextName, AddClan);
            else onFound(clans);
        }

        void AddClan(ClanItem? clan)
        {
            if (clan != null) clans.Add(clan);
            LoadNextClan();
        }
    }

    /// <param name="onLoaded">Called with the clan, or with null if it no longer exists.</param>
    private void LoadClan(string name, Action<ClanItem?> onLoaded) => StartRequest(
        Endpoints.GetClanList, new() { { "clanname", name } },
        onReply: reply => onLoaded(ClanItem.Read(reply)),
        onFailure: () => onLoaded(null));

    /// <param name="onCounted">Called with the number of members, or with null if the clan doesn't exist.</param>
    internal void CheckUserCountInCLan(string clan, Action<int?> onCounted) =>
        FindClan(clan, clans => onCounted(clans.FirstOrDefault(clanItem => clanItem.Name == clan)?.Users.Count));

    /// <summary>Notifies the general and the commanders of another clan, and makes their clients check for clan wars.</summary>
    internal void FindClanAndSendNotifications(string clan, string code, string text) => LoadClan(clan, loadedClan =>
    {
        var commanders = loadedClan?.Users.Where(static user => user.CanIAddOrRemoveFromBattle) ?? [];
        foreach (var user in commanders) NotifyAboutWar(user.UserNick, code, text);
    });

    internal void NotifyAboutWar(string nick, string code, string text) =>
        SendNotification(nick, code, text, () => ChatManager.Instance?.Call(LobbyCalls.SendCheckYourWar, "", nick));

    /// <summary>Checks whether a player can join a clan.</summary>
    /// <param name="onRefused">Called with the reason if the player can't join one.</param>
    internal void CheckIfUserIsFreeForClan(string nick, Action<Phrase> onRefused, Action onFree) =>
        StartRequest(Endpoints.IsUserFreeForClan, new() { { "user", nick } }, reply =>
        {
            var isOwnPlayer = nick == ChatManager.OwnName;
            if (reply == Replies.Yes) onFree();
            else if (reply == Replies.No) onRefused(isOwnPlayer ? UiText.YouHaveClan : UiText.PlayerHasClan);
            else onRefused(isOwnPlayer ? UiText.YouLeftClanRecently : UiText.PlayerLeftClanRecently);
            // The server says that the player is in a clan, but this client doesn't know it, because the reply to joining the clan got
            // lost.
            if (isOwnPlayer && reply == Replies.No && !ClanManager.HasClan) ClanManager.Setup();
        });

    /// <summary>Checks whether another player can join the current player's clan.</summary>
    /// <param name="onRecentlyLeft">Called with a message if that player has recently left a clan and has to wait.</param>
    /// <param name="onHasClan">Called with a message if that player already has a clan.</param>
    internal void CheckIfUserISInClan(string nick, Action<Phrase> onRecentlyLeft, Action<Phrase> onHasClan, Action onFree) =>
        StartRequest(Endpoints.IsUserInClan, new() { { "user", nick } }, reply =>
        {
            if (reply == Replies.No) onFree();
            else if (reply.StartsWith(Replies.Yes, StringComparison.Ordinal)) onHasClan(UiText.PlayerHasClan);
            else onRecentlyLeft(UiText.PlayerLeftClanRecently);
        });

    internal void SendClanChatMessage(ChatMessage message) =>
        PostToClan(Endpoints.AddClanChat, message, LobbyCalls.SendClanChatMessage);
    internal void SendClanWarChatMessage(ChatMessage message) =>
        PostToClan(Endpoints.AddClanWarChat, message, LobbyCalls.SendBrigadebattleMessage);

    private void PostToClan(Endpoint endpoint, ChatMessage message, LobbyCall lobbyCall)
    {
        PostParams form = new() { { "text", message.Content }, { "clanname", ClanManager.ClanNameString } };
        PostChatMessage(endpoint, form, message, lobbyCall, Records.Join(Separator.Field, ChatManager.OwnName, message.Content));
    }

    internal void GetClanChatMessage(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        StartRequest(Endpoints.GetLastClanChat, CreateFetchForm(lastMessageNumber), reply => onMessages(ServerChatMessage.Read(reply)));

    internal void GetNewClanWarChatMessage(int lastMessageNumber, Action<IReadOnlyList<ServerChatMessage>> onMessages) =>
        StartRequest(Endpoints.GetLastClanWarChat, new() { { "lastmessage", lastMessageNumber } },
            reply => onMessages(ServerChatMessage.Read(reply)));

    internal void GetServerTime(Action<string> onReply) => StartRequest(Endpoints.GetServerTime, new(), onReply);
    internal void GetClanWar(Action<string> onReply) => StartRequest(Endpoints.GetClanWar, CreateOwnClanForm(), onReply);

    private static PostParams CreateOwnClanForm() => new() { { "clanTag", ClanManager.ClanShortcutString } };

    internal void AddClanWar(string enemyTag, Action<string> onReply)
    {
        var era = AppManager.era == EnumEra.modernEra ? "Modern" : "WW2";
        PostParams form = new()
        {
            { "challengerClanTag", ClanManager.ClanShortcutString }, { "invitedClanTag", enemyTag }, { "era", era },
            { "time", Clock.Local.ToString(Records.TimeFormat, CultureInfo.InvariantCulture) },
        };
        StartRequest(Endpoints.AddClanWar, form, onReply);
    }

    internal void ControlClanBattleWar(string roomName, Action<string> onReply) =>
        StartRequest(Endpoints.ControlClanBattleWar, new() { { "roomName", roomName } }, onReply);

    /// <summary>Stores a change to the clan's team for a clan war.</summary>
    /// <param name="change">The players who were added or removed, and the whole team.</param>
    internal void SetRpcMessageToBackend(string type, string change, Action<string> onStored) =>
        StartRequest(Endpoints.SaveRpc, new() { { "msgid", type }, { "msg", change } }, onStored);

    /// <summary>Fetches the newest change to the clan's team for a clan war.</summary>
    internal void GetRpcMessageToBackend(Action<string> onReply) => StartRequest(Endpoints.GetRpc, new() { { "random", 0 } }, onReply);

    internal void GetClanStatistics(Action<string> onReply) => StartRequest(Endpoints.GetClanStatistic, CreateOwnClanForm(), onReply);
    internal void GetBrigadeLeaderBoard(Action<string> onReply) => StartRequest(Endpoints.GetClanLadderBoard, CreateOwnClanForm(), onReply);
}
