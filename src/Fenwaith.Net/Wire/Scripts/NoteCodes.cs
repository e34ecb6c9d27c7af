namespace Fenwaith.Net;

/// <summary>What a note in the inbox is about, as it travels.</summary>
public static class NoteCodes
{
    public const string FromServer = "1", Private = "2";
    public const string PrivateInvitation = "3", PlatoonInvitation = "4", ClanInvitation = "5", ClanExclusion = "6";

    /// <summary>An answer of a clan or to one.</summary>
    public const string ClanAnswer = "7";
    public const string ClanLeft = "8", ClanRequest = "9", WarDeclaration = "10", FromServerToOne = "11";

    /// <summary>What has happened in a clan. Even whoever has blocked its sender reads it, so it has only the games' own words.</summary>
    public static bool IsNewsOfClan(string code) => code is ClanExclusion or ClanAnswer or ClanLeft or WarDeclaration;
}
