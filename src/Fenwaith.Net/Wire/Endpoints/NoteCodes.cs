namespace Fenwaith.Net;

/// <summary>The codes with which requests and replies identify the kinds of inbox notifications.</summary>
public static class NoteCodes
{
    public const string FromServer = "1", Private = "2";
    public const string PrivateInvitation = "3", PlatoonInvitation = "4", ClanInvitation = "5", ClanExclusion = "6";
    public const string ClanReply = "7"; // a clan's answer to a request, or a player's answer to a clan's invitation
    public const string ClanLeft = "8", ClanRequest = "9", WarDeclaration = "10", FromServerToPlayer = "11";

    /// <summary>Whether this reports an event in a clan. Players get it even from senders they have blocked.</summary>
    public static bool IsClanEvent(string code) => code is ClanExclusion or ClanReply or ClanLeft or WarDeclaration;
}
