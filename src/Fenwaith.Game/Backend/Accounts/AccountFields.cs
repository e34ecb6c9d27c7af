namespace Fenwaith.Game;

/// <summary>Names of the fields in requests about accounts, as the server expects them.</summary>
internal static class AccountFields
{
    public const string Nick = "ni", Password = "psw", NewPassword = "npsw", Mail = "mail", NewMail = "nmail", ResetCode = "code";

    /// <summary>Identifies the player without a password: the id of this machine's secret, or of an external account.</summary>
    public const string SignInId = "sid";

    // An external account, such as one on a social network
    public const string ServiceKind = "acty", ServiceUserName = "sNick", LinkedId = "goog"; // of any service, not only Google's
}
