using static Fenwaith.Net.EndpointField;
using static Fenwaith.Net.Refusal;
using static Fenwaith.Net.Replies;
using static Fenwaith.Net.ReplyKind;

namespace Fenwaith.Net;

/// <content>Requests about notifications, other players, clans and chats.</content>
public static partial class Endpoints
{
    // Requests about notifications. "msgId" is the notification's number, or the code of its kind when a new one is sent.
    public static readonly Endpoint
        GetNotes = new("GetUserMessage.php", Nick, Proof, Version) { Reply = List, Refusal = EmptyReply },
        // Fetches an invitation that another game has announced.
        AwaitInvitation = new("GetCustomUserMessage.php", Nick, Proof, String("fromnick"), Int("messagetype"), Version)
        { Reply = Record, Refusal = EmptyReply },
        SendNote = new("PostUserMessage.php", Nick, Proof, String("nickto"), Int("msgId"), String("msg"), Version)
        { Refusal = HttpError },
        DeleteNote = new("DeleteUserMessage.php", Nick, Proof, Int("msgId"), Version),
        MarkNoteRead = new("MessageIsRead.php", Nick, Proof, Int("msgId"), Version),
        // Also marks all earlier notifications as viewed; older servers mark only this one and send an empty reply.
        MarkNotesViewed = new("MessageIsViewed.php", Nick, Proof, Int("msgId"), Version) { Reply = Word, KnownReplies = [Ok] };

    // Requests about other players
    public static readonly Endpoint
        FindUser = new("FindUser.php", Nick, Proof, String("findNick"), Version) { Reply = List, Refusal = EmptyReply },
        // The reply lists the nicks that have changed, each with the new one.
        GetNewNicks = new("GetNewNicks.php", Nick, Proof, String("nicks"), Version) { Reply = List, Refusal = EmptyReply },
        GetBusyList = new("GetBusyList.php", Nick, Proof, Int("listtype"), Version)
        { Reply = List, KnownReplies = [NoList], Refusal = EmptyReply },
        GetLastActivity = new("GetLastActivity.php", String("nickf"), Nick, Proof, Version) { Reply = Text, Refusal = EmptyReply },
        SaveUserList = new("SaveUserList.php", Nick, Proof, Int("ult"), String("ul"), Version),
        BanFromChats = new("AddCheatCheater.php", Nick, Proof, String("chatuser"), Version) { Reply = Word, KnownReplies = [Ok] };

    // Requests about clans
    public static readonly Endpoint
        GetClanList = new("GetClanList.php", Nick, Proof, Optional(String("clanname")), Version)
        { Reply = List, KnownReplies = [NoClan, NoSuchClan] },
        CreateClan = new("CreateClan.php", Nick, Proof, Version, String("name"), String("label"))
        { Reply = Word, KnownReplies = [Ok, ClanNameTaken, ClanTagTaken, LeftClanRecently] },
        DeleteClan = new("DeleteClan.php", Nick, Proof, String("clanname"), Version) { Refusal = HttpError },
        AddClanUser = new("AddClanUser.php", Nick, Proof, Version, String("clanname"), String("newuser")),
        DeleteClanUser = new("DeleteClanUser.php", Nick, Proof, String("clanname"), String("clanuser"), Version),
        SetClanRole = new("SetClanRole.php", Nick, Proof, String("clanname"), String("clanuser"), Int("clanrole"), Version),
        FindClan = new("FindClan.php", Nick, Proof, String("findClan"), Version) { Reply = List, Refusal = EmptyReply },
        FindClanForWar = new("FindClanForWar.php", Nick, Proof, String("challengerClanTag"), String("findClan"), Version)
        { Reply = List, Refusal = EmptyReply },
        IsUserInClan = new("IsUserInClan.php", Nick, Proof, String("user"), Version)
        { Reply = Word, KnownReplies = [No, Yes, LeftClanRecently] },
        IsUserFreeForClan = new("IsUserFreeForClan.php", Nick, Proof, String("user"), Version)
        { Reply = Word, KnownReplies = [Yes, No, LeftClanRecently] };

    // Requests about clan wars
    public static readonly Endpoint
        GetServerTime = new("GetServerTime.php") { IsGetRequest = true, Reply = Text },
        GetClanWar = new("GetClanWar.php", Nick, Proof, String("clanTag"), Version) { Reply = List },
        AddClanWar = new("AddClanWar.php",
            Nick, Proof, String("challengerClanTag"), String("invitedClanTag"), String("era"), String("time"), Version)
        { Reply = Word, KnownReplies = [SameClans, ClanNotReady, WarDate], Refusal = HttpError },
        ControlClanBattleWar = new("ControlClanBattleWar.php", Nick, Version, Proof, String("roomName"))
        { Reply = Word, KnownReplies = [Ok] },
        UploadClanWarResult = new("UploadClanWarResult.php",
            Nick, Proof, String("clanTag"), Version, String("room"), String("result"), Int("kill"), Int("damage"), Int("teamid")),
        GetClanStatistic = new("GetClanStatistic.php", Nick, Proof, String("clanTag"), Version) { Reply = Record, Refusal = EmptyReply },
        GetClanLadderBoard = new("GetClanLadderBoard.php", Nick, Proof, String("clanTag"), Version) { Reply = List, Refusal = EmptyReply },
        // Adds a player to the clan's team for a war, or removes one. The reply is the number of the new team.
        ChangeWarTeam = new("SaveRpc.php", Nick, Proof, String("msgid"), String("msg"), Version) { Reply = Text, Refusal = EmptyReply },
        // Fetches the team with the number "random", or the newest one if it is 0.
        GetWarTeam = new("GetRpc.php", Nick, Proof, String("msgid"), Int("random"), String("fromnick"), Version)
        { Reply = Text, KnownReplies = [NoMessage], Refusal = NoMessageReply };

    // Requests of the chats. A message is stored on the backend first. Then its readers are notified, and fetch it.
    public static readonly Endpoint
        AddGlobalChat = new("AddGlobalChat.php", Nick, Proof, String("text"), Version) { Reply = Word, KnownReplies = [Ok] },
        GetNewGlobalChatMessage = new("GetNewGlobalChatMessage.php",
            Nick, Proof, Optional(Int("number")), Optional(Int("lastmessage")), Version)
        { Reply = List, Refusal = EmptyReply },
        AddPrivateChat = new("AddPrivateChat.php", Nick, String("tonick"), Proof, String("text"), Version)
        { Reply = Word, KnownReplies = [Ok] },
        GetPrivateChatMessage = new("GetPrivateChatMessage.php", Nick, Proof, String("fromuser"), Int("lastmessage"), Version)
        { Reply = List, Refusal = EmptyReply },
        AddPlatoonChat = new("AddPlatoonChat.php", Nick, Proof, Version, String("text"), String("tonick"))
        { Reply = Word, KnownReplies = [Ok] },
        GetPlatoonChatMessage = new("GetPlatoonChatMessage.php", Nick, Proof, Version, String("fromnick"))
        { Reply = Text, Refusal = EmptyReply },
        AddClanChat = new("AddClanChat.php", Nick, Proof, Version, String("text"), String("clanname"))
        { Reply = Word, KnownReplies = [Ok] },
        AddClanWarChat = new("AddClanWarChat.php", Nick, Proof, Version, String("text"), String("clanname"))
        { Reply = Word, KnownReplies = [Ok] },
        GetLastClanChat = new("GetLastClanChat.php",
            Nick, Proof, Version, Optional(Int("number")), Optional(Int("lastmessage")), String("clanname"))
        { Reply = List, Refusal = EmptyReply },
        GetLastClanWarChat = new("GetLastClanWarChat.php", Nick, Proof, Version, Int("lastmessage"), String("clanname"))
        { Reply = List, Refusal = EmptyReply };
}
