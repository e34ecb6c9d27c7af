using static Fenwaith.Net.EndpointField;

namespace Fenwaith.Net;

/// <summary>All requests to the backend, with their fields in the order in which they are sent.</summary>
/// <remarks>File names, field names and the order of fields are part of the protocol, so never change them.</remarks>
public static partial class Endpoints
{
    public const string Folder = "game1.3/"; // the folder of the backend's endpoints in the address of a request
    // The folder of the backend's endpoints for test builds of the game.
    public const string TestFolder = "game1.3/devel/";

    /// <summary>HTTP header with a device's random name.</summary>
    /// <remarks>The device gets a new one when it compares its profile with the server's.</remarks>
    public const string DeviceHeader = "Game-Device";

    /// <summary>Proves the sender's login in requests that don't contain the encrypted nick.</summary>
    public const string ProofText = "fenwaith";

    /// <summary>Maximum length of a profile in characters, twenty times that of a complete one.</summary>
    public const int MaxProfileLength = 512 * 1024;

    /// <summary>All requests, including those in the other parts of this class.</summary>
    public static IEnumerable<Endpoint> All =>
        typeof(Endpoints).GetFields().Select(static endpointField => endpointField.GetValue(null)).OfType<Endpoint>();

    // ---- Fields that many requests have ----

    /// <summary>The sender's nick. Some requests call it "ni".</summary>
    private static EndpointField Nick => Sender("nick");

    /// <summary>Proves who the sender is. Some requests call it "nickcrypt" or "nicr".</summary>
    private static EndpointField Proof => NickProof("nickcr");
    private static EndpointField Mail => EncryptedString("mail");

    /// <summary>The client's version, under either of two names.</summary>
    private static EndpointField Version => String("ver");
    private static EndpointField ClientVersion => String("vc");

    /// <summary>0 for a nick with a password, 1 to 3 for accounts of other services.</summary>
    private static EndpointField AccountKind => Int("acty");

    /// <summary>Never identifies the device, despite its name.</summary>
    private static EndpointField DeviceId => String("did");

    // ---- Requests with the usual replies ----

    /// <summary>A request for a list, which is empty if the server refuses it.</summary>
    private static Endpoint ListRequest(string fileName, params ImmutableArray<EndpointField> fields) =>
        new(fileName, fields) { Reply = ReplyKind.List, Refusal = Refusal.EmptyReply };

    /// <summary>A request for a text, which is empty if the server refuses it.</summary>
    private static Endpoint TextRequest(string fileName, params ImmutableArray<EndpointField> fields) =>
        new(fileName, fields) { Reply = ReplyKind.Text, Refusal = Refusal.EmptyReply };

    /// <summary>A request to change something. The reply is "OK" if that has worked.</summary>
    private static Endpoint ConfirmedRequest(string fileName, params ImmutableArray<EndpointField> fields) =>
        new(fileName, fields) { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok] };

    // ---- Accounts ----

    public static readonly Endpoint LogIn = new("LogIn.php",
        AccountKind,
        // The secret of a sign-in that another service has confirmed, or the name of the device's sign-in.
        String("sid"),
        Sender("ni"), Version, Mail, NickProof("nickcrypt"),
        // The system; empty, because a computer's name often contains its owner's.
        EncryptedString("sys"), EncryptedString("des"),
        EncryptedString("gpu"),
        Optional(String("psw"))) // the password, or the device's secret if it was signed out
    {
        Reply = ReplyKind.Word,
        KnownReplies =
        [
            Replies.Ok, Replies.NoSuchNick, Replies.WrongPassword, Replies.SignedInElsewhere, Replies.PasswordChanged,
            Replies.NoSuchSocialId, Replies.Banned, Replies.VersionTooOld, Replies.Info,
        ],
        Refusal = Refusal.None, // the proof is checked separately, because the reply tells the player what is wrong
    };
    public static readonly Endpoint CreateAccount = new("CreateAccount.php",
        Sender("ni"), String("psw"), String("mail"), AccountKind, String("goid"), Version, String("sNick"))
    { Reply = ReplyKind.Word, KnownReplies = [Replies.True, Replies.BannedDevice] };
    public static readonly Endpoint CheckNick = new("IsExistNick.php",
        Nick, Optional(String("mail")), Optional(AccountKind), Optional(Version))
    {
        Reply = ReplyKind.Word,
        KnownReplies = [Replies.True, Replies.False, Replies.MailTaken, Replies.SameAccount, Replies.NoSuchSocialId],
    };

    /// <summary>Links the account to another service's. After "FALSE" comes the player who already uses it.</summary>
    public static readonly Endpoint LinkServiceAccount = new("MigrateToGoogle.php",
        Nick, AccountKind, String("goog"), Version, String("sNick"), NickProof("nickcrypt"))
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok, Replies.False], Refusal = Refusal.HttpError };

    /// <summary>The reply has the address of a service's sign-in page, and our server's id there.</summary>
    public static readonly Endpoint GetService = new("GetService.php", AccountKind, Version) { Reply = ReplyKind.Text };

    /// <summary>Confirms a sign-in through another service. "TRUE" is followed by the player's name there.</summary>
    public static readonly Endpoint ConfirmService = new("ConfirmService.php",
        AccountKind, String("sid"), String("code"), String("secret"), Int("port"), String("server"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.True, Replies.False] };

    /// <summary>Asks for a mail with a code, then sets a new password. The address is its own encryption key.</summary>
    public static readonly Endpoint ForgotPassword = new("ForgotPassword.php",
        Sender("ni"), Mail, Version, Optional(String("code")), Optional(String("psw")))
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok, Replies.WrongPassword] };
    public static readonly Endpoint ChangePassword = ConfirmedRequest("ChangePassword.php",
        Nick, AccountKind, Mail, EncryptedString("npsw"), NickProof("nickcrypt"), Version);
    public static readonly Endpoint ChangeEmail = ConfirmedRequest("ChangeEmail.php",
        Nick, AccountKind, Mail, EncryptedString("nmail"), Version, Proof);
    public static readonly Endpoint ChangeNick = new("ChangeNick.php",
        Nick, AccountKind, Mail, EncryptedString("nnick"), NickProof("nickcrypt"), Version, Int("coins"), Int("free"))
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Ok, Replies.NickChangeCostsCoins] };

    /// <summary>Saves the account's mail address. An empty reply means that it worked.</summary>
    public static readonly Endpoint SendUserInfo = new("SendUserInfo.php", Nick, Mail, TextProof("crc"), Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.False] };

    // ---- Profiles ----

    /// <summary>Sends the device's progress. The reply is the server's profile if that is better.</summary>
    public static readonly Endpoint CompareProfile = new("IsBetterBackup.php",
        Sender("ni"), Int(ProfileKeys.RankPoints), Int(ProfileKeys.Coins), Int(ProfileKeys.Gold), Int(ProfileKeys.XP),
        Int("prt"), Int("weapons"), // the numbers of owned vehicles and weapons
        Int("tupg"), Int("wupg"), // the sums of their upgrade levels
        NickProof("nicr"),
        Int("platbat"), // the number of premium battles
        Version,
        Optional(String("has"))) // the devices whose changes the device's profile contains
    { Reply = ReplyKind.EncryptedJson, Refusal = Refusal.EmptyReply };
    public static readonly Endpoint UploadProfile = new("UploadUserData.php",
        ClientVersion,
        String("id"), // a name derived from the device's secret, never the secret itself, which nobody else may see
        DeviceId, String("mac"), Nick, Int("coins"), Int("marketId"), Version, Proof, Optional(EncryptedString("email")), AccountKind,
        Profile("cs"));

    // ---- Versions, settings of the game, and news ----

    public static readonly Endpoint GetLastVersion = new("GetLastVersion.php",
        String("system"), Version, String("netww2"), String("netmodern"))
    { Reply = ReplyKind.Record };

    /// <summary>Like <see cref="GetLastVersion"/>, but only for the server's statistics.</summary>
    public static readonly Endpoint ReportVersionCheck = new("LastVersion.php", ClientVersion, Int("b"))
    { IsGetRequest = true };
    public static readonly Endpoint GetGameProperties = new("GetGameProperties.php",
        Version, Nick,
        Optional(EncryptedString("own"))) // the encrypted nick, so that only the player themselves can get a greeting
    { Reply = ReplyKind.Text };

    /// <summary>Fetches the developers' newest message to all players, if its number is above "lbm".</summary>
    public static readonly Endpoint GetDeveloperMessage = new("BackendMessage.php",
        ClientVersion, Int("lbm"), String("lng"), String("id"),
        Int("b")) // different each time, so that no cache answers the request
    { IsGetRequest = true, Reply = ReplyKind.Json };
    public static readonly Endpoint PostNews = new("PostNews.php",
        Sender("ni"), Proof, Mail, Int("news"), AccountKind, Version);
    public static readonly Endpoint BadWords = new("BadWords.php") { IsGetRequest = true, Reply = ReplyKind.Text };

    // ---- Bans ----

    public static readonly Endpoint IsUserBanned = new("IsUserBanned.php", Nick, Version, Proof)
    { IsAllowedWhenBanned = true, Reply = ReplyKind.Word, KnownReplies = [Replies.Yes] };

    /// <summary>A moderator bans a player from the game, for what they have done or for their nick.</summary>
    public static readonly Endpoint
        BanPlayer = CreateBanRequest("UserBanned.php"),
        BanPlayerForNick = CreateBanRequest("UserBannedFromNick.php");

    // ---- Logs ----

    public static readonly Endpoint BackEndLog = new("BackEndLog.php", String("msg"), Nick, Proof, Version);
    public static readonly Endpoint Analytics = new("Analytics.php", String("text"), Version);
    public static readonly Endpoint LogBattleEvent = new("LogDebugNet.php",
        String("rona"), String("mnick"), String("onick"), // the room, the player's own nick, and the other player's
        Int("type"), String("text"), String("score"), Bool("isteama"), Bool("isai"));

    private static Endpoint CreateBanRequest(string fileName) => new(fileName,
        String("chnick"), String("reason"), Nick, Proof, Version)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.BannedNick], Refusal = Refusal.HttpError };
}
