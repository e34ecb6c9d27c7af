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
    public static readonly LobbyCall SendPrivateRequest            = Talk(Second,    Signer,        Separator.Pair);
    public static readonly LobbyCall SendPrivateDenied             = End(Second,     Signer,        Separator.Pair);
    public static readonly LobbyCall IamActualInPrivateChat        = Talk(Second,    Signer,        Separator.Pair);
    public static readonly LobbyCall IDisconnectFromPrivateChat    = End(Second,     Signer,        Separator.Pair);
    public static readonly LobbyCall SendPrivateMessage            = Line(Second,    Signer,        Separator.Field);

    // Platoons
    public static readonly LobbyCall SendPlatoonInvite             = Talk(Second,    Signer,        Separator.Record);
    public static readonly LobbyCall SendPlatoonDenied             = End(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall IamActualInPlatoonChat        = Talk(Second,    Signer,        Separator.Record);
    public static readonly LobbyCall IDisconnectFromPlatoonChat    = End(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall IHavePlatoonRequest           = End(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall IBusyForPlatoonRequest        = End(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall NotAcceptPlatoon              = End(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall SetNonCorrectVersion          = Call(Second,    Signer,        Separator.Record);
    public static readonly LobbyCall SendReadyInfo                 = Talk(Mate,      Partner,       Separator.Record);
    public static readonly LobbyCall CheckPlatoon                  = Talk(Second,    Signer,        Separator.Record);
    public static readonly LobbyCall MyCheckPlatoon                = End(Second,     Signer,        Separator.Record);
    public static readonly LobbyCall SendPlatoonMessage            = Line(Mate,      Partner);
    public static readonly LobbyCall SendChatMessageForPlatoon     = Talk(Mate,      Partner,       Separator.Setting);

    // Everybody
    public static readonly LobbyCall SendAllChatMessage            = Line(Everybody, Anybody, name: Wire.ChatLineCall);
    public static readonly LobbyCall SendNewVulgarWord             = Call(Everybody, Anybody); // only the server can confirm that the caller is a moderator
    public static readonly LobbyCall SendILeftFromApp              = Call(Everybody, Signer);

    // Clans
    public static readonly LobbyCall SendClanChatMessage           = Line(Clan,      Member,        Separator.Field);
    public static readonly LobbyCall SendClanInvitation            = Call(First,     Anybody,       Separator.Field);
    public static readonly LobbyCall SendExclusionFromClan         = Call(First,     Officer,       Separator.Field);
    public static readonly LobbyCall SendNotAcceptClanInvitation   = Call(Everybody, Signer,        Separator.Field);
    public static readonly LobbyCall AcceptClanInvitation          = Call(Everybody, Signer,        Separator.Field);
    public static readonly LobbyCall SendILeaveFromClan            = Call(Everybody, Signer,        Separator.Field);
    public static readonly LobbyCall ClanAcceptUserRequest         = Call(First,     Anybody,       Separator.Field); // the receiver isn't in the clan yet, so only the server can confirm it
    public static readonly LobbyCall ClanNotAcceptUserRequest      = Call(First,     Anybody,       Separator.Field);
    public static readonly LobbyCall ClanInvitationDone            = Call(Clan,      Officer,       Separator.Field);
    public static readonly LobbyCall SendRefreshClanUsers          = Call(Clan,      Member); // also from a member who is leaving
    public static readonly LobbyCall SendDismissClan               = Call(Clan,      Officer);
    public static readonly LobbyCall SendClanRequest               = Call(Chosen,    Anybody);

    // Clan wars
    public static readonly LobbyCall SendCheckYourWar              = Call(Chosen,    Anybody);
    public static readonly LobbyCall SendBrigadebattleMessage      = Line(WarTeam,   Member,        Separator.Field);
    public static readonly LobbyCall SendInvidationToBrigadeBattle = Call(Clan,      Member);
    public static readonly LobbyCall DeleteuserFromBrigadeBattle   = Call(Clan,      Member);
    public static readonly LobbyCall SendCheckErasInBrigadeWars    = Call(First,     Officer,       Separator.Field);
    public static readonly LobbyCall SendAnswerErasInBrigadeWars   = Call(Officers,  Signer,        Separator.Field);

    internal static IEnumerable<LobbyCall> All => _all.Values;
    internal static LobbyCall? Find(string name) => _all.GetValueOrDefault(name);

    private static LobbyCall Call(CallTarget to, CallSender by, string separator = Separator.Field, [CallerMemberName] string name = "") =>
        _all[name] = new(name, to, by, separator);

    /// <summary>A call that requires access to the chat.</summary>
    private static LobbyCall Talk(CallTarget to, CallSender by, string separator, [CallerMemberName] string name = "") =>
        _all[name] = new(name, to, by, separator) { RequiresChatAccess = true, IsPersonal = true };

    /// <summary>A call that ends or declines something. Banned players can make it too, or others would keep waiting for them.</summary>
    private static LobbyCall End(CallTarget to, CallSender by, string separator, [CallerMemberName] string name = "") =>
        _all[name] = new(name, to, by, separator) { IsPersonal = true };

    /// <summary>A call that announces a new chat message.</summary>
    private static LobbyCall Line(CallTarget to, CallSender by, string separator = Separator.Field, [CallerMemberName] string name = "") =>
        _all[name] = new(name, to, by, separator) { IsPersonal = true };
}
