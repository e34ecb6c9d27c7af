using System.Runtime.CompilerServices;
using Fenwaith.Net;
using static Fenwaith.Game.CallSender;
using static Fenwaith.Game.CallTarget;

namespace Fenwaith.Game;

/// <summary>
/// All types of remote calls between players in the main menu. A call contains little more than names: messages and invitations are stored
/// on the server, and the call tells its receivers to load them. The names of the calls and the separators of their fields have to be the
/// same on all clients, so they can't be unified.
/// </summary>
public static class LobbyCalls
{
    private static readonly Dictionary<string, LobbyCall> _callsByName = [];

    // Private chats
    public static readonly LobbyCall SendPrivateRequest            = CreateChatCall(Second, Signer, Separator.Pair);
    public static readonly LobbyCall SendPrivateDenied             = CreatePersonalCall(Second, Signer, Separator.Pair);
    public static readonly LobbyCall IamActualInPrivateChat        = CreateChatCall(Second, Signer, Separator.Pair);
    public static readonly LobbyCall IDisconnectFromPrivateChat    = CreatePersonalCall(Second, Signer, Separator.Pair);
    public static readonly LobbyCall SendPrivateMessage            = CreatePersonalCall(Second, Signer, Separator.Field);

    // Platoons
    public static readonly LobbyCall SendPlatoonInvite             = CreateChatCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall SendPlatoonDenied             = CreatePersonalCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall IamActualInPlatoonChat        = CreateChatCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall IDisconnectFromPlatoonChat    = CreatePersonalCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall IHavePlatoonRequest           = CreatePersonalCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall IBusyForPlatoonRequest        = CreatePersonalCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall NotAcceptPlatoon              = CreatePersonalCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall SetNonCorrectVersion          = CreateCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall SendReadyInfo                 = CreateChatCall(Teammate, Partner, Separator.Record);
    public static readonly LobbyCall CheckPlatoon                  = CreateChatCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall MyCheckPlatoon                = CreatePersonalCall(Second, Signer, Separator.Record);
    public static readonly LobbyCall SendPlatoonMessage            = CreatePersonalCall(Teammate, Partner);
    public static readonly LobbyCall SendChatMessageForPlatoon     = CreateChatCall(Teammate, Partner, Separator.Setting);

    // Calls to everybody
    public static readonly LobbyCall SendAllChatMessage            = CreatePersonalCall(Everybody, Anybody, name: Protocol.ChatLineCall);
    // Only moderators may send this, but the receivers have to ask the server who is one.
    public static readonly LobbyCall SendNewVulgarWord             = CreateCall(Everybody, Anybody);
    public static readonly LobbyCall SendILeftFromApp              = CreateCall(Everybody, Signer);

    // Clans
    public static readonly LobbyCall SendClanChatMessage           = CreatePersonalCall(Clan, Member, Separator.Field);
    public static readonly LobbyCall SendClanInvitation            = CreateCall(First, Anybody, Separator.Field);
    public static readonly LobbyCall SendExclusionFromClan         = CreateCall(First, Officer, Separator.Field);
    public static readonly LobbyCall SendNotAcceptClanInvitation   = CreateCall(Everybody, Signer, Separator.Field);
    public static readonly LobbyCall AcceptClanInvitation          = CreateCall(Everybody, Signer, Separator.Field);
    public static readonly LobbyCall SendILeaveFromClan            = CreateCall(Everybody, Signer, Separator.Field);
    // Replies to a request to join a clan. The receiver isn't in the clan yet, so only the server can confirm that the sender is an
    // officer.
    public static readonly LobbyCall ClanAcceptUserRequest         = CreateCall(First, Anybody, Separator.Field);
    public static readonly LobbyCall ClanNotAcceptUserRequest      = CreateCall(First, Anybody, Separator.Field);
    public static readonly LobbyCall ClanInvitationDone            = CreateCall(Clan, Officer, Separator.Field);
    public static readonly LobbyCall SendRefreshClanUsers          = CreateCall(Clan, Member); // also sent by members who are leaving
    public static readonly LobbyCall SendDismissClan               = CreateCall(Clan, Officer);
    public static readonly LobbyCall SendClanRequest               = CreateCall(ChosenPlayer, Anybody);

    // Clan wars
    public static readonly LobbyCall SendCheckYourWar              = CreateCall(ChosenPlayer, Anybody);
    public static readonly LobbyCall SendBrigadebattleMessage      = CreatePersonalCall(CallTarget.WarTeam, Member, Separator.Field);
    public static readonly LobbyCall SendInvidationToBrigadeBattle = CreateCall(Clan, Member);
    public static readonly LobbyCall DeleteuserFromBrigadeBattle   = CreateCall(Clan, Member);
    public static readonly LobbyCall SendCheckErasInBrigadeWars    = CreateCall(First, Officer, Separator.Field);
    public static readonly LobbyCall SendAnswerErasInBrigadeWars   = CreateCall(Officers, Signer, Separator.Field);

    internal static IEnumerable<LobbyCall> All => _callsByName.Values;
    internal static LobbyCall? Find(string name) => _callsByName.GetValueOrDefault(name);

    private static LobbyCall CreateCall(
        CallTarget target, CallSender sender, string separator = Separator.Field, [CallerMemberName] string name = "") =>
        _callsByName[name] = new(name, target, sender, separator);

    /// <summary>
    /// Creates a call that is ignored if the caller is blocked. Banned players can send it too: it ends or declines something for which
    /// others would keep waiting, or announces a message that the server has already accepted.
    /// </summary>
    private static LobbyCall CreatePersonalCall(
        CallTarget target, CallSender sender, string separator = Separator.Field, [CallerMemberName] string name = "") =>
        _callsByName[name] = new(name, target, sender, separator) { IsPersonal = true };

    /// <summary>Creates a personal call that banned players can't send.</summary>
    private static LobbyCall CreateChatCall(
        CallTarget target, CallSender sender, string separator, [CallerMemberName] string name = "") =>
        _callsByName[name] = new(name, target, sender, separator) { IsPersonal = true, RequiresChatAccess = true };
}
