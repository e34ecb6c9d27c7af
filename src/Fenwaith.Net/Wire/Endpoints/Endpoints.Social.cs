using static Fenwaith.Net.EndpointField;

namespace Fenwaith.Net;

/// <content>Requests about notifications, other players, clans and chats. The order of their fields is fixed.</content>
public static partial class Endpoints
{
    // ---- Notifications in a player's inbox. "msgId" is their number. ----

    public static readonly Endpoint GetNotes = ListRequest("GetUserMessage.php", Nick, Proof, Version);

    /// <summary>Fetches an invitation that another game has announced.</summary>
    public static readonly Endpoint AwaitInvitation = new("GetCustomUserMessage.php",
        Nick, Proof, String("fromnick"), Int("messagetype"), Version)
    { Reply = ReplyKind.Record, Refusal = Refusal.EmptyReply };

    /// <summary>Sends a notification to another player. Here, "msgId" is one of <see cref="NoteCodes"/>.</summary>
    public static readonly Endpoint SendNote = new("PostUserMessage.php",
        Nick, Proof, String("nickto"), Int("msgId"), String("msg"), Version)
    { Refusal = Refusal.HttpError };
    public static readonly Endpoint DeleteNote = new("DeleteUserMessage.php", Nick, Proof, Int("msgId"), Version);
    public static readonly Endpoint MarkNoteRead = new("MessageIsRead.php", Nick, Proof, Int("msgId"), Version);

    /// <summary>Marks this notification and all earlier ones as viewed.</summary>
    /// <remarks>Older servers mark only this one, and reply nothing.</remarks>
    public static readonly Endpoint MarkNotesViewed = ConfirmedRequest("MessageIsViewed.php",
        Nick, Proof, Int("msgId"), Version);

    // ---- Other players ----

    public static readonly Endpoint FindUser = ListRequest("FindUser.php", Nick, Proof, String("findNick"), Version);

    /// <summary>The reply lists which of the nicks have changed, each with the new one.</summary>
    public static readonly Endpoint GetNewNicks = ListRequest("GetNewNicks.php", Nick, Proof, String("nicks"), Version);

    /// <summary>Lists the players in one of the sender's lists, such as their friends, who are in a battle.</summary>
    public static readonly Endpoint GetBusyList = new("GetBusyList.php", Nick, Proof, Int("listtype"), Version)
    { Reply = ReplyKind.List, KnownReplies = [Replies.NoList], Refusal = Refusal.EmptyReply };
    public static readonly Endpoint GetLastActivity = TextRequest("GetLastActivity.php",
        String("nickf"), Nick, Proof, Version);

    /// <summary>Saves a list of players, such as friends: "ult" is its kind, and "ul" contains the nicks.</summary>
    public static readonly Endpoint SaveUserList = new("SaveUserList.php",
        Nick, Proof, Int("ult"), String("ul"), Version);
    public static readonly Endpoint BanFromChats = ConfirmedRequest("AddCheatCheater.php",
        Nick, Proof, String("chatuser"), Version);

    // ---- Clans. "clanuser" and "user" are the players that the request is about. ----

    /// <summary>Lists the members of a clan, by default of the sender's own.</summary>
    public static readonly Endpoint GetClanList = new("GetClanList.php",
        Nick, Proof, Optional(String("clanname")), Version)
    { Reply = ReplyKind.List, KnownReplies = [Replies.NoClan, Replies.NoSuchClan] };
    public static readonly Endpoint CreateClan = new("CreateClan.php",
        Nick, Proof, Version, String("name"), String("label"))
    {
        Reply = ReplyKind.Word,
        KnownReplies = [Replies.Ok, Replies.ClanNameTaken, Replies.ClanTagTaken, Replies.LeftClanRecently],
    };
    public static readonly Endpoint DeleteClan = new("DeleteClan.php", Nick, Proof, String("clanname"), Version)
    { Refusal = Refusal.HttpError };
    public static readonly Endpoint AddClanUser = new("AddClanUser.php",
        Nick, Proof, Version, String("clanname"), String("newuser"));
    public static readonly Endpoint DeleteClanUser = new("DeleteClanUser.php",
        Nick, Proof, String("clanname"), String("clanuser"), Version);

    /// <summary>Changes the rank of a clan member to one of <see cref="ClanRoles"/>.</summary>
    public static readonly Endpoint SetClanRole = new("SetClanRole.php",
        Nick, Proof, String("clanname"), String("clanuser"), Int("clanrole"), Version);
    public static readonly Endpoint FindClan = ListRequest("FindClan.php", Nick, Proof, String("findClan"), Version);
    public static readonly Endpoint FindClanForWar = ListRequest("FindClanForWar.php",
        Nick, Proof, String("challengerClanTag"), String("findClan"), Version);

    /// <summary>Asks whether a player has a clan, so that they can't be invited.</summary>
    public static readonly Endpoint IsUserInClan = new("IsUserInClan.php", Nick, Proof, String("user"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.No, Replies.Yes, Replies.LeftClanRecently] };

    /// <summary>Asks the opposite: whether a player has no clan, so that they can join one.</summary>
    public static readonly Endpoint IsUserFreeForClan = new("IsUserFreeForClan.php",
        Nick, Proof, String("user"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Yes, Replies.No, Replies.LeftClanRecently] };

    // ---- Clan wars ----

    public static readonly Endpoint GetServerTime = new("GetServerTime.php") { IsGetRequest = true, Reply = ReplyKind.Text };
    public static readonly Endpoint GetClanWar = new("GetClanWar.php", Nick, Proof, String("clanTag"), Version)
    { Reply = ReplyKind.List };
    public static readonly Endpoint AddClanWar = new("AddClanWar.php",
        Nick, Proof, String("challengerClanTag"), String("invitedClanTag"), String("era"), String("time"), Version)
    {
        Reply = ReplyKind.Word,
        KnownReplies = [Replies.SameClans, Replies.ClanNotReady, Replies.WarDate],
        Refusal = Refusal.HttpError,
    };

    /// <summary>Asks whether the player may enter the room of a war.</summary>
    public static readonly Endpoint EnterWar = ConfirmedRequest("ControlClanBattleWar.php",
        Nick, Version, Proof, String("roomName"));
    public static readonly Endpoint UploadClanWarResult = new("UploadClanWarResult.php",
        Nick, Proof, String("clanTag"), Version, String("room"), String("result"), Int("kill"), Int("damage"), Int("teamid"));
    public static readonly Endpoint GetClanStatistic = new("GetClanStatistic.php",
        Nick, Proof, String("clanTag"), Version)
    { Reply = ReplyKind.Record, Refusal = Refusal.EmptyReply };
    public static readonly Endpoint GetClanRanking = ListRequest("GetClanLadderBoard.php",
        Nick, Proof, String("clanTag"), Version);

    /// <summary>Changes the clan's team for a war by one player. The reply is the number of the new team.</summary>
    public static readonly Endpoint ChangeWarTeam = TextRequest("SaveRpc.php",
        Nick, Proof, String("msgid"), String("msg"), Version);

    /// <summary>Fetches the clan's team for a war. "random" is the team's number, or 0 for the newest one.</summary>
    public static readonly Endpoint GetWarTeam = new("GetRpc.php",
        Nick, Proof, String("msgid"), Int("random"), String("fromnick"), Version)
    { Reply = ReplyKind.Text, KnownReplies = [Replies.NoMessage], Refusal = Refusal.NoMessageReply };

    // ---- Chats. A message is stored on the backend first. Then its readers are notified, and fetch it. ----

    public static readonly Endpoint AddGlobalChat = ConfirmedRequest("AddGlobalChat.php",
        Nick, Proof, String("text"), Version);

    /// <summary>Fetches the newest public messages, at most "number", or those after "lastmessage".</summary>
    public static readonly Endpoint GetNewGlobalChatMessage = ListRequest("GetNewGlobalChatMessage.php",
        Nick, Proof, Optional(Int("number")), Optional(Int("lastmessage")), Version);
    public static readonly Endpoint AddPrivateChat = ConfirmedRequest("AddPrivateChat.php",
        Nick, String("tonick"), Proof, String("text"), Version);
    public static readonly Endpoint GetPrivateChatMessage = ListRequest("GetPrivateChatMessage.php",
        Nick, Proof, String("fromuser"), Int("lastmessage"), Version);
    public static readonly Endpoint AddPlatoonChat = ConfirmedRequest("AddPlatoonChat.php",
        Nick, Proof, Version, String("text"), String("tonick"));
    public static readonly Endpoint GetPlatoonChatMessage = TextRequest("GetPlatoonChatMessage.php",
        Nick, Proof, Version, String("fromnick"));
    public static readonly Endpoint AddClanChat = ConfirmedRequest("AddClanChat.php",
        Nick, Proof, Version, String("text"), String("clanname"));
    public static readonly Endpoint AddClanWarChat = ConfirmedRequest("AddClanWarChat.php",
        Nick, Proof, Version, String("text"), String("clanname"));
    public static readonly Endpoint GetLastClanChat = ListRequest("GetLastClanChat.php",
        Nick, Proof, Version, Optional(Int("number")), Optional(Int("lastmessage")), String("clanname"));
    public static readonly Endpoint GetLastClanWarChat = ListRequest("GetLastClanWarChat.php",
        Nick, Proof, Version, Int("lastmessage"), String("clanname"));
}
