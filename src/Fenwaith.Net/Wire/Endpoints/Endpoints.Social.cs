using static Fenwaith.Net.EndpointField;

namespace Fenwaith.Net;

/// <content>Requests about notifications, other players, clans and chats.</content>
public static partial class Endpoints
{
    // ---- Notifications in a player's inbox. "msgId" is their number. ----

    public static readonly Endpoint GetNotes = new("GetUserMessage.php", Nick, Proof, Version)
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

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

    /// <summary>
    /// Marks this notification and all earlier ones as viewed. Older servers mark only this one, and send an empty reply.
    /// </summary>
    public static readonly Endpoint MarkNotesViewed = new("MessageIsViewed.php", Nick, Proof, Int("msgId"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    // ---- Other players ----

    public static readonly Endpoint FindUser = new("FindUser.php", Nick, Proof, String("findNick"), Version)
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    /// <summary>The reply lists which of the nicks have changed, each with the new one.</summary>
    public static readonly Endpoint GetNewNicks = new("GetNewNicks.php", Nick, Proof, String("nicks"), Version)
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    /// <summary>Lists the players in one of the sender's lists, such as their friends, who are in a battle.</summary>
    public static readonly Endpoint GetBusyList = new("GetBusyList.php", Nick, Proof, Int("listtype"), Version)
    { Reply = ReplyKind.List, KnownReplies = [Replies.NoList], Refusal = Refusal.EmptyReply };

    public static readonly Endpoint GetLastActivity = new("GetLastActivity.php", String("nickf"), Nick, Proof, Version)
    { Reply = ReplyKind.Text, Refusal = Refusal.EmptyReply };

    /// <summary>Saves one of the sender's lists of players: its kind, and the nicks.</summary>
    public static readonly Endpoint SaveUserList = new("SaveUserList.php", Nick, Proof, Int("ult"), String("ul"), Version);

    /// <summary>A moderator bans a player from all chats.</summary>
    public static readonly Endpoint BanFromChats = new("AddCheatCheater.php", Nick, Proof, String("chatuser"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    // ---- Clans. "clanuser" and "user" are the players that the request is about. ----

    /// <summary>Lists the members of a clan, by default of the sender's own.</summary>
    public static readonly Endpoint GetClanList = new("GetClanList.php", Nick, Proof, Optional(String("clanname")), Version)
    { Reply = ReplyKind.List, KnownReplies = [Replies.NoClan, Replies.NoSuchClan] };

    public static readonly Endpoint CreateClan = new("CreateClan.php", Nick, Proof, Version, String("name"), String("label"))
    {
        Reply = ReplyKind.Word,
        KnownReplies = [Replies.Ok, Replies.ClanNameTaken, Replies.ClanTagTaken, Replies.LeftClanRecently],
    };

    public static readonly Endpoint DeleteClan = new("DeleteClan.php", Nick, Proof, String("clanname"), Version)
    { Refusal = Refusal.HttpError };

    public static readonly Endpoint AddClanUser = new("AddClanUser.php", Nick, Proof, Version, String("clanname"), String("newuser"));

    public static readonly Endpoint DeleteClanUser = new("DeleteClanUser.php",
        Nick, Proof, String("clanname"), String("clanuser"), Version);

    /// <summary>Changes the rank of a clan member to one of <see cref="ClanRoles"/>.</summary>
    public static readonly Endpoint SetClanRole = new("SetClanRole.php",
        Nick, Proof, String("clanname"), String("clanuser"), Int("clanrole"), Version);

    public static readonly Endpoint FindClan = new("FindClan.php", Nick, Proof, String("findClan"), Version)
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    public static readonly Endpoint FindClanForWar = new("FindClanForWar.php",
        Nick, Proof, String("challengerClanTag"), String("findClan"), Version)
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    public static readonly Endpoint IsUserInClan = new("IsUserInClan.php", Nick, Proof, String("user"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.No, Replies.Yes, Replies.LeftClanRecently] };

    public static readonly Endpoint IsUserFreeForClan = new("IsUserFreeForClan.php", Nick, Proof, String("user"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Yes, Replies.No, Replies.LeftClanRecently] };

    // ---- Clan wars ----

    public static readonly Endpoint GetServerTime = new("GetServerTime.php") { IsGetRequest = true, Reply = ReplyKind.Text };

    /// <summary>Lists the clan's next war and the previous ones.</summary>
    public static readonly Endpoint GetClanWar = new("GetClanWar.php", Nick, Proof, String("clanTag"), Version)
    { Reply = ReplyKind.List };

    /// <summary>Declares war on another clan.</summary>
    public static readonly Endpoint AddClanWar = new("AddClanWar.php",
        Nick, Proof, String("challengerClanTag"), String("invitedClanTag"), String("era"), String("time"), Version)
    {
        Reply = ReplyKind.Word,
        KnownReplies = [Replies.SameClans, Replies.ClanNotReady, Replies.WarDate],
        Refusal = Refusal.HttpError,
    };

    /// <summary>Asks whether the player may enter the room of a war.</summary>
    public static readonly Endpoint ControlClanBattleWar = new("ControlClanBattleWar.php", Nick, Version, Proof, String("roomName"))
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    public static readonly Endpoint UploadClanWarResult = new("UploadClanWarResult.php",
        Nick, Proof, String("clanTag"), Version, String("room"), String("result"), Int("kill"), Int("damage"), Int("teamid"));

    public static readonly Endpoint GetClanStatistic = new("GetClanStatistic.php", Nick, Proof, String("clanTag"), Version)
    { Reply = ReplyKind.Record, Refusal = Refusal.EmptyReply };

    public static readonly Endpoint GetClanLadderBoard = new("GetClanLadderBoard.php", Nick, Proof, String("clanTag"), Version)
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    /// <summary>Adds a player to the clan's team for a war, or removes one. The reply is the number of the new team.</summary>
    public static readonly Endpoint ChangeWarTeam = new("SaveRpc.php", Nick, Proof, String("msgid"), String("msg"), Version)
    { Reply = ReplyKind.Text, Refusal = Refusal.EmptyReply };

    /// <summary>Fetches the clan's team for a war. "random" is the number of the team, or 0 for the newest one.</summary>
    public static readonly Endpoint GetWarTeam = new("GetRpc.php",
        Nick, Proof, String("msgid"), Int("random"), String("fromnick"), Version)
    { Reply = ReplyKind.Text, KnownReplies = [Replies.NoMessage], Refusal = Refusal.NoMessageReply };

    // ---- Chats. A message is stored on the backend first. Then its readers are notified, and fetch it. ----

    public static readonly Endpoint AddGlobalChat = new("AddGlobalChat.php", Nick, Proof, String("text"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    /// <summary>Fetches public messages: the newest ones, at most "number" of them, or those after "lastmessage".</summary>
    public static readonly Endpoint GetNewGlobalChatMessage = new("GetNewGlobalChatMessage.php",
        Nick, Proof, Optional(Int("number")), Optional(Int("lastmessage")), Version)
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    public static readonly Endpoint AddPrivateChat = new("AddPrivateChat.php", Nick, String("tonick"), Proof, String("text"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    public static readonly Endpoint GetPrivateChatMessage = new("GetPrivateChatMessage.php",
        Nick, Proof, String("fromuser"), Int("lastmessage"), Version)
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    public static readonly Endpoint AddPlatoonChat = new("AddPlatoonChat.php", Nick, Proof, Version, String("text"), String("tonick"))
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    public static readonly Endpoint GetPlatoonChatMessage = new("GetPlatoonChatMessage.php", Nick, Proof, Version, String("fromnick"))
    { Reply = ReplyKind.Text, Refusal = Refusal.EmptyReply };

    public static readonly Endpoint AddClanChat = new("AddClanChat.php", Nick, Proof, Version, String("text"), String("clanname"))
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    public static readonly Endpoint AddClanWarChat = new("AddClanWarChat.php", Nick, Proof, Version, String("text"), String("clanname"))
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    public static readonly Endpoint GetLastClanChat = new("GetLastClanChat.php",
        Nick, Proof, Version, Optional(Int("number")), Optional(Int("lastmessage")), String("clanname"))
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    public static readonly Endpoint GetLastClanWarChat = new("GetLastClanWarChat.php",
        Nick, Proof, Version, Int("lastmessage"), String("clanname"))
    { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };
}
