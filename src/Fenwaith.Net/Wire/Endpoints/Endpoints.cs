using static Fenwaith.Net.EndpointField;
using static Fenwaith.Net.Refusal;
using static Fenwaith.Net.Replies;
using static Fenwaith.Net.ReplyKind;

namespace Fenwaith.Net;

/// <summary>All requests that clients send to the backend. The details of each reply are described in the code that reads it.</summary>
/// <remarks>
/// "nick" or "ni" is the sender, "ver" and "vc" are the client's version, and "acty" is the kind of account: 0 for a nick with a password,
/// 1 to 3 for accounts of other services. "did" never identifies the device. "id" is a name derived from the device's secret, never the
/// secret itself, which nobody else may see. "des" is empty, because a computer's name often contains its owner's.
/// </remarks>
public static class Endpoints
{
    /// <summary>The folder of the backend's endpoints in the address of a request.</summary>
    public const string Folder = "game1.3/";

    /// <summary>The folder of the backend's endpoints for test builds of the game.</summary>
    public const string TestFolder = "game1.3/devel/";

    /// <summary>
    /// HTTP header with a random name for the device, to tell apart devices that use the same account. A device picks a new name each time
    /// it compares its profile with the server's.
    /// </summary>
    public const string DeviceHeader = "Game-Device";

    /// <summary>
    /// A fixed string that is sent encrypted to prove the sender's login, in requests that don't contain the encrypted nick.
    /// </summary>
    public const string ProofText = "fenwaith";

    /// <summary>Game property for whether players can sign up on this server with an account of a games service.</summary>
    public const string HasGamesAccount = "gamesaccount";

    /// <summary>Game property for whether players can sign up on this server with an account of a social network.</summary>
    public const string HasSocialNetwork = "socialnetwork";

    /// <summary>
    /// Price of a name change in coins; the first one is free. The game and the server each subtract it from their own copy of the profile.
    /// </summary>
    public const int NickChangePrice = 700_000;

    /// <summary>Price of a new clan in coins, which both sides subtract in the same way.</summary>
    public const int ClanPrice = 1_000_000;

    // Fields that many requests have
    private static readonly EndpointField Nick = Sender("nick"), Proof = NickProof("nickcr"), Mail = Encrypted("mail");
    private static readonly EndpointField Version = String("ver"), AccountKind = Int("acty");

    // Requests about accounts

    // "sid" is the secret of a sign-in that another service has confirmed, or the name of the device's sign-in; "psw" is the password, or
    // the device's secret if it was signed out.
    public static readonly Endpoint LogIn = new("LogIn.php",
        AccountKind, String("sid"), Sender("ni"), Version, Mail, NickProof("nickcrypt"), Encrypted("sys"), Encrypted("des"),
        Encrypted("gpu"), Optional(String("psw")))
    {
        Reply = Word,
        KnownReplies = [Ok, NoSuchNick, WrongPassword, SignedInElsewhere, PasswordChanged, NoSuchSocialId, Banned, VersionTooOld, Info],
        Refusal = None,
    };

    public static readonly Endpoint CreateAccount = new("CreateAccount.php",
        Sender("ni"), String("psw"), String("mail"), AccountKind, String("goid"), Version, String("sNick"))
    { Reply = Word, KnownReplies = [True, BannedDevice] };

    public static readonly Endpoint IsExistNick = new("IsExistNick.php",
        Nick, Optional(String("mail")), Optional(Int("acty")), Optional(String("ver")))
    { Reply = Word, KnownReplies = [True, False, MailTaken, SameAccount, NoSuchSocialId] };

    // "FALSE" is followed by the name of the player who already uses that service's account.
    public static readonly Endpoint MigrateToGoogle = new("MigrateToGoogle.php",
        Nick, AccountKind, String("goog"), Version, String("sNick"), NickProof("nickcrypt"))
    { Reply = Word, KnownReplies = [Ok, False], Refusal = Forbidden };

    // The reply contains the address of the service's sign-in page, and the id under which our server is registered with the service.
    public static readonly Endpoint GetService = new("GetService.php", AccountKind, Version) { Reply = Text };

    // "TRUE" is followed by the player's name at the service.
    public static readonly Endpoint ConfirmService = new("ConfirmService.php",
        AccountKind, String("sid"), String("code"), String("secret"), Int("port"), String("server"), Version)
    { Reply = Word, KnownReplies = [True, False] };

    // The mail address is encrypted with itself as the key; a second request contains the code from the mail and a new password.
    public static readonly Endpoint ForgotPassword = new("ForgotPassword.php",
        Sender("ni"), Mail, Version, Optional(String("code")), Optional(String("psw")))
    { Reply = Word, KnownReplies = [Ok, WrongPassword] };

    public static readonly Endpoint ChangePassword = new("ChangePassword.php",
        Nick, AccountKind, Mail, Encrypted("npsw"), NickProof("nickcrypt"), Version)
    { Reply = Word, KnownReplies = [Ok] };

    public static readonly Endpoint ChangeEmail = new("ChangeEmail.php", Nick, AccountKind, Mail, Encrypted("nmail"), Version, Proof)
    { Reply = Word, KnownReplies = [Ok] };

    public static readonly Endpoint ChangeNick = new("ChangeNick.php",
        Nick, AccountKind, Mail, Encrypted("nnick"), NickProof("nickcrypt"), Version, Int("coins"), Int("free"))
    { Reply = Word, KnownReplies = [Ok, NickChangeCostsCoins] };

    // An empty reply means yes; "crc" contains a fixed text instead of the nick, also encrypted.
    public static readonly Endpoint SendUserInfo = new("SendUserInfo.php", Nick, Mail, TextProof("crc"), Version)
    { Reply = Word, KnownReplies = [False] };

    // Requests about profiles

    // "has" lists the devices whose changes this profile contains.
    public static readonly Endpoint IsBetterBackup = new("IsBetterBackup.php",
        Sender("ni"), Int("rabl"), Int("unsi"), Int("goldunsi"), Int("uesa"), Int("prt"), Int("weapons"), Int("tupg"), Int("wupg"),
        NickProof("nicr"), Int("platbat"), Version, Optional(String("has")))
    { Reply = EncryptedJson, Refusal = Empty };

    public static readonly Endpoint UploadUserData = new("UploadUserData.php",
        String("vc"), String("id"), String("did"), String("mac"), Nick, Int("coins"), Int("marketId"), Version, Proof,
        Optional(Encrypted("email")), AccountKind, Profile("cs"));

    // Requests about versions, settings of the game, messages, bans and logs

    public static readonly Endpoint GetLastVersion = new("GetLastVersion.php",
        String("system"), Version, String("netww2"), String("netmodern"))
    { Reply = Record };

    // "own" is the encrypted nick, so that only the player themselves can get a greeting.
    public static readonly Endpoint GetGameProperties = new("GetGameProperties.php", Version, Nick, Optional(Encrypted("own")))
    { Reply = Text };

    public static readonly Endpoint BackendMessage = new("BackendMessage.php",
        String("vc"), Int("lbm"), String("lng"), String("id"), Int("b"))
    { IsGetRequest = true, Reply = Json };

    public static readonly Endpoint LastVersion = new("LastVersion.php", String("vc"), Int("b")) { IsGetRequest = true };
    public static readonly Endpoint BadWords = new("BadWords.php") { IsGetRequest = true, Reply = Text };
    public static readonly Endpoint PostNews = new("PostNews.php", Sender("ni"), Proof, Mail, Int("news"), AccountKind, Version);

    public static readonly Endpoint IsUserBanned = new("IsUserBanned.php", Nick, Version, Proof)
    { IsAllowedWhenBanned = true, Reply = Word, KnownReplies = [Yes] };

    // Only moderators send this request.
    public static readonly Endpoint UserBanned = new("UserBanned.php", String("chnick"), String("reason"), Nick, Proof, Version)
    { Reply = Word, KnownReplies = [BannedNick], Refusal = Forbidden };

    public static readonly Endpoint UserBannedFromNick = new("UserBannedFromNick.php",
        String("chnick"), String("reason"), Nick, Proof, Version)
    { Reply = Word, KnownReplies = [BannedNick], Refusal = Forbidden };

    public static readonly Endpoint BackEndLog = new("BackEndLog.php", String("msg"), Nick, Proof, Version);

    public static readonly Endpoint LogDebugNet = new("LogDebugNet.php",
        String("rona"), String("mnick"), String("onick"), Int("type"), String("text"), String("score"), Bool("isteama"), Bool("isai"));

    public static readonly Endpoint Analytics = new("Analytics.php", String("text"), Version);

    // Requests about battles

    public static readonly Endpoint UploadGameResults = new("UploadGameResults.php",
        Nick, Proof, AccountKind, Int("isBW"), String("did"), String("vc"), String("gr"), Int("gd"), Real("ld"), Real("fps"), Int("php"),
        String("rona"), Mail, Int("ti"), Int("st"), Int("hi"), Int("da"), Int("ki"), Real("ta"), Int("br"), Int("co"), Int("tc"),
        Int("gold"), Int("cb"), Int("xp"), Int("tp"), Int("mp"), Version)
    { IsAllowedWhenBanned = true, Reply = Word, KnownReplies = [Cheater] };

    public static readonly Endpoint TankStatistic = new("TankStatistic.php",
        AccountKind, Nick, EncryptedInt("coin"), EncryptedInt("xp"), EncryptedInt("vasks"), EncryptedInt("tid"), Encrypted("ts"), Mail,
        Version, Proof);

    // Requests about purchases and upgrades

    public static readonly Endpoint PurchaseTank = new("PurchaseTank.php",
        Nick, EncryptedInt("coin"), EncryptedInt("tank"), EncryptedInt("pw"), EncryptedInt("sw"), Mail, Version, Proof, AccountKind);

    public static readonly Endpoint PurchaseWeapon = new("PurchaseWeapon.php",
        Nick, EncryptedInt("coin"), EncryptedInt("weapon"), Mail, Version, Proof, AccountKind);

    public static readonly Endpoint PurchaseBooster = new("PurchaseBooster.php", Nick, Proof, Version, Int("booster"), Int("tank"));

    public static readonly Endpoint PurchaseProduct = new("PurchaseProduct.php",
        Nick, String("orderId"), Encrypted("productId"), Int("marketId"), EncryptedInt("coins"), Version, Proof)
    { Reply = Word, KnownReplies = [Yes] };

    public static readonly Endpoint TankUpgrades = new("TankUpgrades.php",
        AccountKind, Nick, EncryptedInt("coin"), Mail, EncryptedInt("fp"), EncryptedInt("pr"), EncryptedInt("cs"), EncryptedInt("mo"),
        EncryptedInt("vr"), EncryptedInt("tid"), Version, Proof, EncryptedInt("pweapon"), EncryptedInt("sweapon"), Encrypted("protime"),
        Encrypted("engtime"), Encrypted("rantime"), Encrypted("propur"), Encrypted("engpur"), Encrypted("ranpur"));

    public static readonly Endpoint WeaponUpgrade = new("WeaponUpgrade.php",
        AccountKind, Nick, EncryptedInt("coin"), EncryptedInt("level"), EncryptedInt("maxpurchases"), EncryptedInt("wid"), Version, Proof,
        Encrypted("upgtime"));

    // Requests about the wallet: its balances ("Save...", "PurchaseCoins") and the events that changed them

    public static readonly Endpoint ChangeAccountPrice = new("ChangeAccountPrice.php", Nick, Proof, String("type"), Int("price"), Version);
    public static readonly Endpoint ClickAds = new("ClickAds.php", Nick, String("id"), String("did"), Version, Proof, String("rona"));
    public static readonly Endpoint PostShoppingEvent = new("PostShoppingEvent.php", String("reason"), Nick, Proof, Version);
    public static readonly Endpoint PurchaseCoins = new("PurchaseCoins.php", Int("coin"), Int("gold"), Nick, Proof, Version);
    public static readonly Endpoint ConsumeGolds = new("ConsumeGolds.php", Int("coin"), Int("gold"), Nick, Proof, Version, Int("reason"));

    public static readonly Endpoint AddGoldsAndCoins = new("AddGoldsAndCoins.php",
        Int("coin"), Int("gold"), Nick, Proof, Version, Int("reason"));

    public static readonly Endpoint SaveCoins = new("SaveCoins.php", Nick, Proof, Int("coins"), Version);
    public static readonly Endpoint SaveGold = new("SaveGold.php", Nick, Proof, Int("gold"), Version);
    public static readonly Endpoint SavePlatinumBattles = new("SavePlatinumBattles.php", Nick, Proof, Int("battles"), Version);

    // Requests for prices that the server may change

    public static readonly Endpoint GetMedalPrice = new("GetMedalPrice.php", Nick, Proof, Version)
    { Reply = EncryptedPrices, Refusal = Empty };

    public static readonly Endpoint GetAchievementPrice = new("GetAchievementPrice.php", Nick, Proof, Version)
    { Reply = EncryptedPrices, Refusal = Empty };

    public static readonly Endpoint GetTierPrice = new("GetTierPrice.php", Nick, Proof, Version)
    { Reply = EncryptedPrices, Refusal = Empty };

    // Requests that save settings and progress. Most fields are named like the profile's keys.

    public static readonly Endpoint UploadSetup = new("UploadSetup.php",
        Nick, Proof, Mail, EncryptedBool("iva"), EncryptedInt("jb"), EncryptedInt("fb"), EncryptedBool("mus"), Encrypted("vm"),
        EncryptedBool("vme"), EncryptedBool("gq"), EncryptedReal("as"), Encrypted("did"), Version, Bool("autoaim"), Int("semiaim"),
        AccountKind);

    public static readonly Endpoint UploadSetupBlaster = new("UploadSetupBlaster.php",
        Nick, Proof, EncryptedInt("blaster1"), EncryptedInt("blaster2"), EncryptedInt("blaster3"), EncryptedInt("blaster4"),
        EncryptedInt("blaster5"), EncryptedInt("blaster6"), EncryptedInt("blaster7"), EncryptedInt("blaster9"), EncryptedInt("blaster10"),
        EncryptedInt("blaster11"), EncryptedInt("blaster12"), Version);

    public static readonly Endpoint SaveArangeControl = new("SaveArangeControl.php",
        AccountKind, Nick, Version, Proof, Int("joyx"), Int("joyy"), Int("firex"), Int("firey"), Int("firex2"), Int("firey2"),
        Int("firex3"), Int("firey3"), Int("shieldx"), Int("shieldy"));

    public static readonly Endpoint SaveTapPointer = new("SaveTapPointer.php", Nick, Proof, Version, Int("heha"));

    public static readonly Endpoint UploadUserMedals = new("UploadUserMedals.php",
        Nick, Proof, Version, Int("mek"), Int("magk"), Int("mtkk"), Int("mdk"));

    public static readonly Endpoint UploadUserAchievement = new("UploadUserAchievement.php",
        Nick, Proof, Version, Int("aok"), Int("ask"), Int("lwck"), Int("ldck"), Int("lbck"), Int("lkck"), Int("luidk"), Bool("lawk"),
        Int("lavk"), Int("lfuk"), Bool("fuwk"));

    public static readonly Endpoint PostFacebook = new("PostFacebook.php", Nick, Proof, Version);

    public static readonly Endpoint GetLadderBoard = new("GetLadderBoard.php", Int("vask"), Nick, Proof, Version)
    { Reply = Text, Refusal = Empty };

    // Requests about notifications. "msgId" is the notification's number, or the code of its kind when a new one is sent.

    public static readonly Endpoint GetUserMessage = new("GetUserMessage.php", Nick, Proof, Version) { Reply = List, Refusal = Empty };

    public static readonly Endpoint GetCustomUserMessage = new("GetCustomUserMessage.php",
        Nick, Proof, String("fromnick"), Int("messagetype"), Version)
    { Reply = Record, Refusal = Empty };

    public static readonly Endpoint PostUserMessage = new("PostUserMessage.php",
        Nick, Proof, String("nickto"), Int("msgId"), String("msg"), Version)
    { Refusal = Forbidden };

    public static readonly Endpoint DeleteUserMessage = new("DeleteUserMessage.php", Nick, Proof, Int("msgId"), Version);
    public static readonly Endpoint MessageIsRead = new("MessageIsRead.php", Nick, Proof, Int("msgId"), Version);

    // Also marks all earlier notifications as viewed; older servers mark only this one and send an empty reply.
    public static readonly Endpoint MessageIsViewed = new("MessageIsViewed.php", Nick, Proof, Int("msgId"), Version)
    { Reply = Word, KnownReplies = [Ok] };

    // Requests about other players

    public static readonly Endpoint FindUser = new("FindUser.php", Nick, Proof, String("findNick"), Version)
    { Reply = List, Refusal = Empty };

    // The reply lists the nicks that have changed, each with the new one.
    public static readonly Endpoint GetNewNicks = new("GetNewNicks.php", Nick, Proof, String("nicks"), Version)
    { Reply = List, Refusal = Empty };

    public static readonly Endpoint GetBusyList = new("GetBusyList.php", Nick, Proof, Int("listtype"), Version)
    { Reply = List, KnownReplies = [NoList], Refusal = Empty };

    public static readonly Endpoint GetLastActivity = new("GetLastActivity.php", String("nickf"), Nick, Proof, Version)
    { Reply = Text, Refusal = Empty };

    public static readonly Endpoint SaveUserList = new("SaveUserList.php", Nick, Proof, Int("ult"), String("ul"), Version);

    public static readonly Endpoint AddCheatCheater = new("AddCheatCheater.php", Nick, Proof, String("chatuser"), Version)
    { Reply = Word, KnownReplies = [Ok] };

    // Requests about clans

    public static readonly Endpoint GetClanList = new("GetClanList.php", Nick, Proof, Optional(String("clanname")), Version)
    { Reply = List, KnownReplies = [NoClan, NoSuchClan] };

    public static readonly Endpoint CreateClan = new("CreateClan.php", Nick, Proof, Version, String("name"), String("label"))
    { Reply = Word, KnownReplies = [Ok, ClanNameTaken, ClanTagTaken, LeftClanRecently] };

    public static readonly Endpoint DeleteClan = new("DeleteClan.php", Nick, Proof, String("clanname"), Version) { Refusal = Forbidden };
    public static readonly Endpoint AddClanUser = new("AddClanUser.php", Nick, Proof, Version, String("clanname"), String("newuser"));

    public static readonly Endpoint DeleteClanUser = new("DeleteClanUser.php",
        Nick, Proof, String("clanname"), String("clanuser"), Version);

    public static readonly Endpoint SetClanRole = new("SetClanRole.php",
        Nick, Proof, String("clanname"), String("clanuser"), Int("clanrole"), Version);

    public static readonly Endpoint FindClan = new("FindClan.php", Nick, Proof, String("findClan"), Version)
    { Reply = List, Refusal = Empty };

    public static readonly Endpoint FindClanForWar = new("FindClanForWar.php",
        Nick, Proof, String("challengerClanTag"), String("findClan"), Version)
    { Reply = List, Refusal = Empty };

    public static readonly Endpoint IsUserInClan = new("IsUserInClan.php", Nick, Proof, String("user"), Version)
    { Reply = Word, KnownReplies = [No, Yes, LeftClanRecently] };

    public static readonly Endpoint IsUserFreeForClan = new("IsUserFreeForClan.php", Nick, Proof, String("user"), Version)
    { Reply = Word, KnownReplies = [Yes, No, LeftClanRecently] };

    // Requests about clan wars

    public static readonly Endpoint GetServerTime = new("GetServerTime.php") { IsGetRequest = true, Reply = Text };
    public static readonly Endpoint GetClanWar = new("GetClanWar.php", Nick, Proof, String("clanTag"), Version) { Reply = List };

    public static readonly Endpoint AddClanWar = new("AddClanWar.php",
        Nick, Proof, String("challengerClanTag"), String("invitedClanTag"), String("era"), String("time"), Version)
    { Reply = Word, KnownReplies = [SameClans, ClanNotReady, WarDate], Refusal = Forbidden };

    public static readonly Endpoint ControlClanBattleWar = new("ControlClanBattleWar.php", Nick, Version, Proof, String("roomName"))
    { Reply = Word, KnownReplies = [Ok] };

    public static readonly Endpoint UploadClanWarResult = new("UploadClanWarResult.php",
        Nick, Proof, String("clanTag"), Version, String("room"), String("result"), Int("kill"), Int("damage"), Int("teamid"));

    public static readonly Endpoint GetClanStatistic = new("GetClanStatistic.php", Nick, Proof, String("clanTag"), Version)
    { Reply = Record, Refusal = Empty };

    public static readonly Endpoint GetClanLadderBoard = new("GetClanLadderBoard.php", Nick, Proof, String("clanTag"), Version)
    { Reply = List, Refusal = Empty };

    // Requests of the chats. A message is stored on the backend first. Then its readers are notified, and fetch it.

    public static readonly Endpoint AddGlobalChat = new("AddGlobalChat.php", Nick, Proof, String("text"), Version)
    { Reply = Word, KnownReplies = [Ok] };

    public static readonly Endpoint GetNewGlobalChatMessage = new("GetNewGlobalChatMessage.php",
        Nick, Proof, Optional(Int("number")), Optional(Int("lastmessage")), Version)
    { Reply = List, Refusal = Empty };

    public static readonly Endpoint AddPrivateChat = new("AddPrivateChat.php", Nick, String("tonick"), Proof, String("text"), Version)
    { Reply = Word, KnownReplies = [Ok] };

    public static readonly Endpoint GetPrivateChatMessage = new("GetPrivateChatMessage.php",
        Nick, Proof, String("fromuser"), Int("lastmessage"), Version)
    { Reply = List, Refusal = Empty };

    public static readonly Endpoint AddPlatoonChat = new("AddPlatoonChat.php", Nick, Proof, Version, String("text"), String("tonick"))
    { Reply = Word, KnownReplies = [Ok] };

    public static readonly Endpoint GetPlatoonChatMessage = new("GetPlatoonChatMessage.php", Nick, Proof, Version, String("fromnick"))
    { Reply = Text, Refusal = Empty };

    public static readonly Endpoint AddClanChat = new("AddClanChat.php", Nick, Proof, Version, String("text"), String("clanname"))
    { Reply = Word, KnownReplies = [Ok] };

    public static readonly Endpoint AddClanWarChat = new("AddClanWarChat.php", Nick, Proof, Version, String("text"), String("clanname"))
    { Reply = Word, KnownReplies = [Ok] };

    public static readonly Endpoint GetLastClanChat = new("GetLastClanChat.php",
        Nick, Proof, Version, Optional(Int("number")), Optional(Int("lastmessage")), String("clanname"))
    { Reply = List, Refusal = Empty };

    public static readonly Endpoint GetLastClanWarChat = new("GetLastClanWarChat.php",
        Nick, Proof, Version, Int("lastmessage"), String("clanname"))
    { Reply = List, Refusal = Empty };

    public static readonly Endpoint SaveRpc = new("SaveRpc.php", Nick, Proof, String("msgid"), String("msg"), Version)
    { Reply = Text, Refusal = Empty };

    public static readonly Endpoint GetRpc = new("GetRpc.php", Nick, Proof, String("msgid"), Int("random"), String("fromnick"), Version)
    { Reply = Text, KnownReplies = [NoMessage], Refusal = EmptyWord };

    public static IEnumerable<Endpoint> All =>
        typeof(Endpoints).GetFields().Select(static endpointField => endpointField.GetValue(null)).OfType<Endpoint>();
}
