using System.Runtime.CompilerServices;
using Fenwaith.Net;
using static Fenwaith.Game.CallSender;
using static Fenwaith.Game.CallTarget;

namespace Fenwaith.Game;

/// <summary>
/// All remote calls between clients in the menu. A call contains little more than names. Messages and agreements are stored on the server,
/// and the call tells the receivers to fetch them. Names and texts have to be the same on all clients that play together.
/// </summary>
public static class LobbyCalls
{
    private static readonly Dictionary<string, LobbyCall> _all = [];

    //                                                                    receivers  callers        separator

    // Private talks
    public static readonly LobbyCall SendPrivateRequest            = CreateChatCall(Second,    Signer,        Separator.Pair);
    public static readonly LobbyCall SendPrivateDenied             = CreateEndingCall(Second,     Signer,        Separator.Pair);
    public static readonly LobbyCall IamActualInPrivateChat        = CreateChatCall(Second,    Signer,        Separator.Pair);
    public static readonly LobbyCall IDisconnectFromPrivateChat    = CreateEndingCall(Second,     Signer,        Separator.Pair);
    public static readonly LobbyCall SendPrivateMessage            = CreateMessageCall(Second,    Signer,        Separator.Field);

    // Platoons
    public static readonly LobbyCall SendPlatoonInvite             = CreateChatCall(Second,    Signer,        Separator.Record);
    public static readonly LobbyCall SendPlatoonDenied             = CreateEndingCall(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall IamActualInPlatoonChat        = CreateChatCall(Second,    Signer,        Separator.Record);
    public static readonly LobbyCall IDisconnectFromPlatoonChat    = CreateEndingCall(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall IHavePlatoonRequest           = CreateEndingCall(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall IBusyForPlatoonRequest        = CreateEndingCall(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall NotAcceptPlatoon              = CreateEndingCall(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall SetNonCorrectVersion          = CreateCall(Second,    Signer,        Separator.Record);
    public static readonly LobbyCall SendReadyInfo                 = CreateChatCall(Mate,      Partner,       Separator.Record);
    public static readonly LobbyCall CheckPlatoon                  = CreateChatCall(Second,    Signer,        Separator.Record);
    public static readonly LobbyCall MyCheckPlatoon                = CreateEndingCall(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall SendPlatoonMessage            = CreateMessageCall(Mate,      Partner);
    public static readonly LobbyCall SendChatMessageForPlatoon     = CreateChatCall(Mate,      Partner,       Separator.Setting);

    // Everybody
    public static readonly LobbyCall SendAllChatMessage            = CreateMessageCall(Everybody, Anybody, name: Wire.ChatLineCall);
    public static readonly LobbyCall SendNewVulgarWord             = CreateCall(Everybody, Anybody); // only the server can confirm that the caller is a moderator
    public static readonly LobbyCall SendILeftFromApp              = CreateCall(Everybody, Signer);

    // Clans
    public static readonly LobbyCall SendClanChatMessage           = CreateMessageCall(Clan,      Member,        Separator.Field);
    public static readonly LobbyCall SendClanInvitation            = CreateCall(First,     Anybody,       Separator.Field);
    public static readonly LobbyCall SendExclusionFromClan         = CreateCall(First,     Officer,       Separator.Field);
    public static readonly LobbyCall SendNotAcceptClanInvitation   = CreateCall(Everybody, Signer,        Separator.Field);
    public static readonly LobbyCall AcceptClanInvitation          = CreateCall(Everybody, Signer,        Separator.Field);
    public static readonly LobbyCall SendILeaveFromClan            = CreateCall(Everybody, Signer,        Separator.Field);
    public static readonly LobbyCall ClanAcceptUserRequest         = CreateCall(First,     Anybody,       Separator.Field); // the receiver isn't in the clan yet, so only the server can confirm it
    public static readonly LobbyCall ClanNotAcceptUserRequest      = CreateCall(First,     Anybody,       Separator.Field);
    public static readonly LobbyCall ClanInvitationDone            = CreateCall(Clan,      Officer,       Separator.Field);
    public static readonly LobbyCall SendRefreshClanUsers          = CreateCall(Clan,      Member); // also from a member who is leaving
    public static readonly LobbyCall SendDismissClan               = CreateCall(Clan,      Officer);
    public static readonly LobbyCall SendClanRequest               = CreateCall(Chosen,    Anybody);

    // Clan wars
    public static readonly LobbyCall SendCheckYourWar              = CreateCall(Chosen,    Anybody);
    public static readonly LobbyCall SendBrigadebattleMessage      = CreateMessageCall(WarTeam,   Member,        Separator.Field);
    public static readonly LobbyCall SendInvidationToBrigadeBattle = CreateCall(Clan,      Member);
    public static readonly LobbyCall DeleteuserFromBrigadeBattle   = CreateCall(Clan,      Member);
    public static readonly LobbyCall SendCheckErasInBrigadeWars    = CreateCall(First,     Officer,       Separator.Field);
    public static readonly LobbyCall SendAnswerErasInBrigadeWars   = CreateCall(Officers,  Signer,        Separator.Field);

    internal static IEnumerable<LobbyCall> All => _all.Values;
    internal static LobbyCall? Find(string name) => _all.GetValueOrDefault(name);

    private static LobbyCall CreateCall(CallTarget to, CallSender by, string separator = Separator.Field, [CallerMemberName] string name = "") =>
        _all[name] = new(name, to, by, separator);

    /// <summary>A call that requires access to the chat.</summary>
    private static LobbyCall CreateChatCall(CallTarget to, CallSender by, string separator, [CallerMemberName] string name = "") =>
        _all[name] = new(name, to, by, separator) { RequiresChatAccess = true, IsPersonal = true };

    /// <summary>A call that ends or declines something. Banned players can make it too, or others would keep waiting for them.</summary>
    private static LobbyCall CreateEndingCall(CallTarget to, CallSender by, string separator, [CallerMemberName] string name = "") =>
        _all[name] = new(name, to, by, separator) { IsPersonal = true };

    /// <summary>A call that announces a new chat message.</summary>
    private static LobbyCall CreateMessageCall(CallTarget to, CallSender by, string separator = Separator.Field, [CallerMemberName] string name = "") =>
        _all[name] = new(name, to, by, separator) { IsPersonal = true };
}
