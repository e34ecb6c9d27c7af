using Except = Fenwaith.Game.ExcludedCaller;
using From = Fenwaith.Game.CallSender;
using To = Fenwaith.Game.CallTarget;

namespace Fenwaith.Game;

/// <summary>All types of remote calls between players in the lobby room. Most of them tell the receivers to load something.</summary>
/// <remarks>
/// Each type says who receives the call (To), who may send it (From), and whose calls are ignored (Except). The text of a
/// call consists of fields. Most calls between two players begin with the caller's name and the receiver's. The names in
/// quotes and the separators are part of the protocol, so they have to be the same on all clients, even where they are odd.
/// </remarks>
public static class LobbyCalls
{
    // Has to be created before the calls, which add themselves.
    private static readonly Dictionary<string, LobbyCall> _callsByName = [];

    // Private chats
    public static readonly LobbyCall PrivateChatRequested     = AddPrivate("SendPrivateRequest", Except.BlockedOrBanned);
    public static readonly LobbyCall PrivateChatDeclined      = AddPrivate("SendPrivateDenied", Except.Blocked);
    public static readonly LobbyCall PrivateChatAccepted      = AddPrivate("IamActualInPrivateChat", Except.BlockedOrBanned);
    public static readonly LobbyCall PrivateChatLeft          = AddPrivate("IDisconnectFromPrivateChat", Except.Blocked);
    public static readonly LobbyCall PrivateMessageSent       = Add("SendPrivateMessage", To.SecondField, From.FirstField, Except.Blocked);

    // Invitations to a platoon, and the answers. The one who has sent an invitation withdraws it with PlatoonLeft.
    public static readonly LobbyCall PlatoonInvitation        = AddPlatoon("SendPlatoonInvite", Except.BlockedOrBanned);
    public static readonly LobbyCall PlatoonDeclined          = AddPlatoon("SendPlatoonDenied", Except.Blocked);
    public static readonly LobbyCall PlatoonAccepted          = AddPlatoon("IamActualInPlatoonChat", Except.Banned);
    public static readonly LobbyCall PlatoonLeft              = AddPlatoon("IDisconnectFromPlatoonChat", Except.Blocked);
    public static readonly LobbyCall AlreadyInvitedToPlatoon  = AddPlatoon("IHavePlatoonRequest", Except.Blocked);
    public static readonly LobbyCall AlreadyInPlatoon         = AddPlatoon("IBusyForPlatoonRequest", Except.Blocked);
    public static readonly LobbyCall PlatoonInvitationExpired = AddPlatoon("NotAcceptPlatoon", Except.Blocked);
    public static readonly LobbyCall PlatoonVersionMismatch   = AddPlatoon("SetNonCorrectVersion", Except.None);

    // Platoons. When both players are back from a battle, their games check whether they are still in the same platoon.
    public static readonly LobbyCall ReadyStateChanged        = AddForTeammate("SendReadyInfo", Except.BlockedOrBanned, Separator.Record);
    public static readonly LobbyCall PlatoonCheck             = AddPlatoon("CheckPlatoon", Except.Banned);
    public static readonly LobbyCall PlatoonCheckReply        = AddPlatoon("MyCheckPlatoon", Except.Blocked);
    public static readonly LobbyCall PlatoonMessageSent       = AddForTeammate("SendPlatoonMessage", Except.Blocked);
    public static readonly LobbyCall PlatoonBattleMessage     = AddForTeammate("SendChatMessageForPlatoon", Except.BlockedOrBanned, Separator.Setting);

    // Calls to everybody. Only moderators may forbid a word, but the receivers have to ask the server who is one.
    public static readonly LobbyCall PublicMessageSent        = Add(Protocol.ChatLineCall, To.Everybody, From.Anybody, Except.Blocked);
    public static readonly LobbyCall WordForbidden            = Add("SendNewVulgarWord", To.Everybody, From.Anybody, Except.None);
    public static readonly LobbyCall GameClosed               = Add("SendILeftFromApp", To.Everybody, From.FirstField, Except.None);

    // Clans. ClanNoteSent tells a player that there is a new notification about a clan in their inbox.
    public static readonly LobbyCall ClanMessageSent          = Add("SendClanChatMessage", To.Clan, From.ClanMember, Except.Blocked);
    public static readonly LobbyCall ClanMembersChanged       = Add("SendRefreshClanUsers", To.Clan, From.ClanMember, Except.None);
    public static readonly LobbyCall ClanDisbanded            = Add("SendDismissClan", To.Clan, From.ClanOfficer, Except.None);
    public static readonly LobbyCall ClanLeft                 = Add("SendILeaveFromClan", To.Everybody, From.FirstField, Except.None);
    public static readonly LobbyCall ClanExclusion            = Add("SendExclusionFromClan", To.FirstField, From.ClanOfficer, Except.None);
    public static readonly LobbyCall ClanNoteSent             = Add("SendClanRequest", To.ChosenPlayer, From.Anybody, Except.None);
    public static readonly LobbyCall ClanInvitation           = Add("SendClanInvitation", To.FirstField, From.Anybody, Except.None);
    public static readonly LobbyCall ClanInvitationAccepted   = Add("AcceptClanInvitation", To.Everybody, From.FirstField, Except.None);
    public static readonly LobbyCall ClanInvitationDeclined   = Add("SendNotAcceptClanInvitation", To.Everybody, From.FirstField, Except.None);

    // Answers to a request to join a clan. The receiver isn't in the clan yet, so only the server can confirm that the sender is an officer.
    public static readonly LobbyCall JoinRequestAccepted      = Add("ClanAcceptUserRequest", To.FirstField, From.Anybody, Except.None);
    public static readonly LobbyCall JoinRequestDeclined      = Add("ClanNotAcceptUserRequest", To.FirstField, From.Anybody, Except.None);
    public static readonly LobbyCall JoinRequestAnswered      = Add("ClanInvitationDone", To.Clan, From.ClanOfficer, Except.None);

    // Clan wars. Before officers add a player to the team, they ask for the era of the player's vehicle.
    public static readonly LobbyCall WarsChanged              = Add("SendCheckYourWar", To.ChosenPlayer, From.Anybody, Except.None);
    public static readonly LobbyCall WarMessageSent           = Add("SendBrigadebattleMessage", To.WarTeam, From.ClanMember, Except.Blocked);
    public static readonly LobbyCall FighterAdded             = Add("SendInvidationToBrigadeBattle", To.Clan, From.ClanMember, Except.None);
    public static readonly LobbyCall FighterRemoved           = Add("DeleteuserFromBrigadeBattle", To.Clan, From.ClanMember, Except.None);
    public static readonly LobbyCall EraRequested             = Add("SendCheckErasInBrigadeWars", To.FirstField, From.ClanOfficer, Except.None);
    public static readonly LobbyCall EraReply                 = Add("SendAnswerErasInBrigadeWars", To.Officers, From.FirstField, Except.None);

    internal static IEnumerable<LobbyCall> All => _callsByName.Values;
    internal static LobbyCall? Find(string name) => _callsByName.GetValueOrDefault(name);

    private static LobbyCall Add(string name, To receiver, From sender, Except excluded, string separator = Separator.Field) =>
        _callsByName[name] = new(name, receiver, sender, excluded, separator);

    /// <summary>Adds a call about a private chat. Like calls about platoons, it names the caller first and then the receiver.</summary>
    private static LobbyCall AddPrivate(string name, Except excluded) =>
        Add(name, To.SecondField, From.FirstField, excluded, Separator.Pair);

    private static LobbyCall AddForTeammate(string name, Except excluded, string separator = Separator.Field) =>
        Add(name, To.Teammate, From.Teammate, excluded, separator);

    private static LobbyCall AddPlatoon(string name, Except excluded) =>
        Add(name, To.SecondField, From.FirstField, excluded, Separator.Record);
}
