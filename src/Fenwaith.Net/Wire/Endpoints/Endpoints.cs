using static Fenwaith.Net.EndpointField;
using static Fenwaith.Net.Refusal;
using static Fenwaith.Net.Replies;
using static Fenwaith.Net.ReplyKind;

namespace Fenwaith.Net;

/// <summary>All requests to the backend, with their fields in the order in which they are sent.</summary>
/// <remarks>
/// File names, field names and the order of fields are part of the protocol, so never change them. Many fields are only for the event log.
/// These are in many requests: "nick" or "ni" is the sender, and "nickcr", "nickcrypt" or "nicr" proves it. "ver" and "vc" are the client's
/// version. "acty" is the kind of account: 0 for a nick with a password, 1 to 3 for accounts of other services. "did" never identifies the
/// device. "id" is a name derived from the device's secret, never the secret itself, which nobody else may see.
/// </remarks>
public static partial class Endpoints
{
    /// <summary>The folder of the backend's endpoints in the address of a request.</summary>
    public const string Folder = "game1.3/";

    /// <summary>The folder of the backend's endpoints for test builds of the game.</summary>
    public const string TestFolder = "game1.3/devel/";

    /// <summary>HTTP header with a device's name. It gets a new random one when it compares its profile with the server's.</summary>
    public const string DeviceHeader = "Game-Device";

    /// <summary>A fixed string that proves the sender's login in requests that don't contain the encrypted nick.</summary>
    public const string ProofText = "fenwaith";

    /// <summary>
    /// Maximum length of a profile on a server, in characters. The profile of a player who owns everything is a twentieth as long. Clients
    /// accept only four fifths of this length from a server, to leave room for changes.
    /// </summary>
    public const int MaxProfileLength = 512 * 1024;

    /// <summary>All requests, including those in the other parts of this class.</summary>
    public static IEnumerable<Endpoint> All =>
        typeof(Endpoints).GetFields().Select(static endpointField => endpointField.GetValue(null)).OfType<Endpoint>();

    // Fields that many requests have
    private static EndpointField Nick => Sender("nick");
    private static EndpointField Proof => NickProof("nickcr");
    private static EndpointField Mail => EncryptedString("mail");
    private static EndpointField Version => String("ver");
    private static EndpointField AccountKind => Int("acty");

    // Requests about accounts
    public static readonly Endpoint
        // "sid" is the secret of a sign-in that another service has confirmed, or the name of the device's sign-in. "psw" is the password,
        // or the device's secret if it was signed out. "des" is empty, because a computer's name often contains its owner's.
        LogIn = new("LogIn.php",
            AccountKind, String("sid"), Sender("ni"), Version, Mail, NickProof("nickcrypt"), EncryptedString("sys"), EncryptedString("des"),
            EncryptedString("gpu"), Optional(String("psw")))
        {
            Reply = Word,
            KnownReplies = [Ok, NoSuchNick, WrongPassword, SignedInElsewhere, PasswordChanged, NoSuchSocialId, Banned, VersionTooOld, Info],
            Refusal = None, // the proof is checked separately, because the reply tells the player what is wrong
        },
        CreateAccount = new("CreateAccount.php",
            Sender("ni"), String("psw"), String("mail"), AccountKind, String("goid"), Version, String("sNick"))
        { Reply = Word, KnownReplies = [True, BannedDevice] },
        CheckNick = new("IsExistNick.php", Nick, Optional(String("mail")), Optional(Int("acty")), Optional(String("ver")))
        { Reply = Word, KnownReplies = [True, False, MailTaken, SameAccount, NoSuchSocialId] },
        // "FALSE" is followed by the name of the player who already uses that service's account.
        LinkServiceAccount = new("MigrateToGoogle.php", Nick, AccountKind, String("goog"), Version, String("sNick"), NickProof("nickcrypt"))
        { Reply = Word, KnownReplies = [Ok, False], Refusal = HttpError },
        // The reply contains the address of the service's sign-in page, and the id under which our server is registered with the service.
        GetService = new("GetService.php", AccountKind, Version) { Reply = Text },
        // "TRUE" is followed by the player's name at the service.
        ConfirmService = new("ConfirmService.php",
            AccountKind, String("sid"), String("code"), String("secret"), Int("port"), String("server"), Version)
        { Reply = Word, KnownReplies = [True, False] },
        // The mail address is encrypted with itself as the key; a second request contains the code from the mail and a new password.
        ForgotPassword = new("ForgotPassword.php", Sender("ni"), Mail, Version, Optional(String("code")), Optional(String("psw")))
        { Reply = Word, KnownReplies = [Ok, WrongPassword] },
        ChangePassword = new("ChangePassword.php", Nick, AccountKind, Mail, EncryptedString("npsw"), NickProof("nickcrypt"), Version)
        { Reply = Word, KnownReplies = [Ok] },
        ChangeEmail = new("ChangeEmail.php", Nick, AccountKind, Mail, EncryptedString("nmail"), Version, Proof)
        { Reply = Word, KnownReplies = [Ok] },
        ChangeNick = new("ChangeNick.php",
            Nick, AccountKind, Mail, EncryptedString("nnick"), NickProof("nickcrypt"), Version, Int("coins"), Int("free"))
        { Reply = Word, KnownReplies = [Ok, NickChangeCostsCoins] },
        // An empty reply means yes; "crc" contains a fixed text instead of the nick, also encrypted.
        SendUserInfo = new("SendUserInfo.php", Nick, Mail, TextProof("crc"), Version) { Reply = Word, KnownReplies = [False] };

    // Requests about profiles
    public static readonly Endpoint
        // Sends the progress of the device's profile. The reply is the server's profile if that one is better. "prt" and "weapons" are the
        // numbers of owned vehicles and weapons, "tupg" and "wupg" the sums of their upgrade levels, and "platbat" is the number of premium
        // battles. "has" lists the devices whose changes the device's profile contains.
        CompareProfile = new("IsBetterBackup.php",
            Sender("ni"), Int(ProfileKeys.Vasks), Int(ProfileKeys.Coins), Int(ProfileKeys.Golds), Int(ProfileKeys.XP), Int("prt"),
            Int("weapons"), Int("tupg"), Int("wupg"), NickProof("nicr"), Int("platbat"), Version, Optional(String("has")))
        { Reply = EncryptedJson, Refusal = EmptyReply },
        UploadProfile = new("UploadUserData.php",
            String("vc"), String("id"), String("did"), String("mac"), Nick, Int("coins"), Int("marketId"), Version, Proof,
            Optional(EncryptedString("email")), AccountKind, Profile("cs"));

    // Requests about versions, settings of the game, messages, bans and logs
    public static readonly Endpoint
        GetLastVersion = new("GetLastVersion.php", String("system"), Version, String("netww2"), String("netmodern")) { Reply = Record },
        // "own" is the encrypted nick, so that only the player themselves can get a greeting.
        GetGameProperties = new("GetGameProperties.php", Version, Nick, Optional(EncryptedString("own"))) { Reply = Text },
        BackendMessage = new("BackendMessage.php", String("vc"), Int("lbm"), String("lng"), String("id"), Int("b"))
        { IsGetRequest = true, Reply = Json },
        // The reply is ignored: this request only feeds the server's statistics.
        LastVersion = new("LastVersion.php", String("vc"), Int("b")) { IsGetRequest = true },
        BadWords = new("BadWords.php") { IsGetRequest = true, Reply = Text },
        PostNews = new("PostNews.php", Sender("ni"), Proof, Mail, Int("news"), AccountKind, Version),
        IsUserBanned = new("IsUserBanned.php", Nick, Version, Proof) { IsAllowedWhenBanned = true, Reply = Word, KnownReplies = [Yes] },
        // Moderators ban players from the game with either of these two.
        BanPlayer = new("UserBanned.php", String("chnick"), String("reason"), Nick, Proof, Version)
        { Reply = Word, KnownReplies = [BannedNick], Refusal = HttpError },
        BanPlayerByNick = new("UserBannedFromNick.php", String("chnick"), String("reason"), Nick, Proof, Version)
        { Reply = Word, KnownReplies = [BannedNick], Refusal = HttpError },
        BackEndLog = new("BackEndLog.php", String("msg"), Nick, Proof, Version),
        LogDebugNet = new("LogDebugNet.php",
            String("rona"), String("mnick"), String("onick"), Int("type"), String("text"), String("score"), Bool("isteama"), Bool("isai")),
        Analytics = new("Analytics.php", String("text"), Version);
}
