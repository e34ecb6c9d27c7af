using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Clans and their wars. The server decides who may do what; a refusal shows when the clan is read again.</summary>
public sealed partial class BackEndManager
{
    internal void GetClanList(Action<string> answered) => Ask(Scripts.GetClanList, new(), answered);

    internal void CreateClan(string name, string tag, Action<string> answered) => Place(new(Scripts.CreateClan, ClanManager.CoinCount)
    {
        Answered = answered,
        Unanswered = static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection(),
        LookUp = static () => Post(Scripts.GetClanList, []),
        IsGrantedIn = reply => ClanItem.Read(reply)?.Name == name,
    }, new() { { "name", name }, { "label", tag } });

    internal void DeleteClan(Action<string> answered) => Ask(Scripts.DeleteClan, new() { { "clanname", ClanManager.ClanNameString } }, answered);

    internal void AddUserToClan(string clan, string nick, Action<string> answered) => Ask(Scripts.AddClanUser, new() { { "clanname", clan }, { "newuser", nick } }, answered);
    internal void DeleteClanUser(string nick, Action<string> answered) => Ask(Scripts.DeleteClanUser, new() { { "clanname", ClanManager.ClanNameString }, { "clanuser", nick } }, answered);

    internal void SetClanRole(string nick, int role, Action<string> answered) =>
        Ask(Scripts.SetClanRole, new() { { "clanname", ClanManager.ClanNameString }, { "clanuser", nick }, { "clanrole", role } }, answered);

    /// <summary>Other clans with that part of a name, each with its members.</summary>
    public void FindClans(string name, Action<IReadOnlyList<ClanItem>> found) => Ask(Scripts.FindClanForWar, new() { { "challengerClanTag", ClanManager.ClanShortcutString }, { "findClan", name } },
        reply => found([.. Records.Split(reply, Separator.Clan).Select(ClanItem.Read).OfType<ClanItem>()]));

    /// <param name="refused">Told why he can't join a clan.</param>
    internal void CheckIfUserIsFreeForClan(string nick, Action<Phrase> refused, Action free) => Ask(Scripts.IsUserFreeForClan, new() { { "user", nick } }, reply =>
    {
        if (reply == Answers.Yes) free();
        else refused(reply != Answers.No ? Words.LeftClanLately : nick == ChatManager.OwnName ? Words.YouHaveClan : Words.HasClanAlready);
    });

    // ---- chat ----

    internal void SendClanChatMessage(string text) => Ask(Scripts.AddClanChat, new() { { "text", text }, { "clanname", ClanManager.ClanNameString } },
        reply => Wake(reply, LobbyCalls.SendClanChatMessage, Records.Join(Separator.Field, ChatManager.OwnName, text)));

    internal void SendClanWarChatMessage(string text) => Ask(Scripts.AddClanWarChat, new() { { "text", text }, { "clanname", ClanManager.ClanNameString } },
        reply => Wake(reply, LobbyCalls.SendBrigadebattleMessage, Records.Join(Separator.Field, ChatManager.OwnName, text)));

    internal void GetClanChatMessage(int last, Action<IReadOnlyList<ChatLine>> take) =>
        Ask(Scripts.GetLastClanChat, last > 0 ? new() { { "lastmessage", last } } : new() { { "number", StaticIdentifiers.MaxMessages } }, reply => take(ChatLine.Read(reply)));

    internal void GetNewClanWarChatMessage(int last, Action<IReadOnlyList<ChatLine>> take) => Ask(Scripts.GetLastClanWarChat, new() { { "lastmessage", last } }, reply => take(ChatLine.Read(reply)));

    // ---- wars ----

    internal void GetServerTime(Action<string> answered) => Ask(Scripts.GetServerTime, new(), answered);
    internal void GetClanWar(Action<string> answered) => Ask(Scripts.GetClanWar, new() { { "clanTag", ClanManager.ClanShortcutString } }, answered);

    internal void AddClanWar(string enemyTag, Action<string> answered) => Ask(Scripts.AddClanWar,
        new() { { "challengerClanTag", ClanManager.ClanShortcutString }, { "invitedClanTag", enemyTag }, { "era", AppManager.era == EnumEra.modernEra ? "Modern" : "WW2" } }, answered);

    internal void ControlClanBattleWar(string room, Action<string> answered) => Ask(Scripts.ControlClanBattleWar, new() { { "roomName", room } }, answered);

    /// <param name="change">Whom it adds or takes out, and the whole team.</param>
    internal void SetRpcMessageToBackend(string type, string change, Action<string> stored) => Ask(Scripts.SaveRpc, new() { { "msgid", type }, { "msg", change } }, stored);

    /// <param name="answered">Gets the newest change.</param>
    internal void GetRpcMessageToBackend(Action<string> answered) => Ask(Scripts.GetRpc, new() { { "random", 0 } }, answered);

    internal void GetClanStatistics(Action<string> answered) => Ask(Scripts.GetClanStatistic, new() { { "clanTag", ClanManager.ClanShortcutString } }, answered);
    internal void GetBrigadeLeaderBoard(Action<string> answered) => Ask(Scripts.GetClanLadderBoard, new() { { "clanTag", ClanManager.ClanShortcutString } }, answered);
}
