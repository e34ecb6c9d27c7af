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
public static class Endpoints
{
    /// <summary>The folder of the backend's endpoints in the address of a request.</summary>
    public const string Folder = "game1.3/";

    /// <summary>The folder of the backend's endpoints for test builds of the game.</summary>
    public const string TestFolder = "game1.3/devel/";

    /// <summary>HTTP header with a device's name. It gets a new random one when it compares its profile with the server's.</summary>
    public const string DeviceHeader = "Game-Device";

    /// <summary>A fixed string that proves the sender's login in requests that don't contain the encrypted nick.</summary>
    public const string ProofText = "fenwaith";

    // Fields that many requests have
    private static readonly EndpointField Nick = Sender("nick"), Proof = NickProof("nickcr"), Mail = Encrypted("mail");
    private static readonly EndpointField Version = String("ver"), AccountKind = Int("acty");

    // Requests about accounts
    public static readonly Endpoint
        // "sid" is the secret of a sign-in that another service has confirmed, or the name of the device's sign-in. "psw" is the password,
        // or the device's secret if it was signed out. "des" is empty, because a computer's name often contains its owner's.
        LogIn = new("LogIn.php",
            AccountKind, String("sid"), Sender("ni"), Version, Mail, NickProof("nickcrypt"), Encrypted("sys"), Encrypted("des"),
            Encrypted("gpu"), Optional(String("psw")))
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
        ChangePassword = new("ChangePassword.php", Nick, AccountKind, Mail, Encrypted("npsw"), NickProof("nickcrypt"), Version)
        { Reply = Word, KnownReplies = [Ok] },
        ChangeEmail = new("ChangeEmail.php", Nick, AccountKind, Mail, Encrypted("nmail"), Version, Proof)
        { Reply = Word, KnownReplies = [Ok] },
        ChangeNick = new("ChangeNick.php",
            Nick, AccountKind, Mail, Encrypted("nnick"), NickProof("nickcrypt"), Version, Int("coins"), Int("free"))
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
            Optional(Encrypted("email")), AccountKind, Profile("cs"));

    // Requests about versions, settings of the game, messages, bans and logs
    public static readonly Endpoint
        GetLastVersion = new("GetLastVersion.php", String("system"), Version, String("netww2"), String("netmodern")) { Reply = Record },
        // "own" is the encrypted nick, so that only the player themselves can get a greeting.
        GetGameProperties = new("GetGameProperties.php", Version, Nick, Optional(Encrypted("own"))) { Reply = Text },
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

    // Requests about battles
    public static readonly Endpoint
        // About the battle: "gr" is the result, "gd" the duration, "mp" the map, "rona" the room, and "tp" tells whether the player was in
        // a platoon. About the device: "ld" is the loading time, "php" the ping. About the player: "ti" is the vehicle, "ta" the time
        // alive; "st", "hi", "da" and "ki" are shots, hits, damage and kills; "br" is the rating. "co" and "cb" are the earned coins and
        // the bonus among them, and "tc" is the balance.
        UploadGameResults = new("UploadGameResults.php",
            Nick, Proof, AccountKind, Int("isBW"), String("did"), String("vc"), String("gr"), Int("gd"), Real("ld"), Real("fps"),
            Int("php"), String("rona"), Mail, Int("ti"), Int("st"), Int("hi"), Int("da"), Int("ki"), Real("ta"), Int("br"), Int("co"),
            Int("tc"), Int("gold"), Int("cb"), Int("xp"), Int("tp"), Int("mp"), Version)
        { IsAllowedWhenBanned = true, Reply = Word, KnownReplies = [Cheater] },
        // Sends the balances and the player's record with one vehicle.
        TankStatistic = new("TankStatistic.php",
            AccountKind, Nick, EncryptedInt("coin"), EncryptedInt("xp"), EncryptedInt("vasks"), EncryptedInt("tid"), Encrypted("ts"), Mail,
            Version, Proof);

    // Requests about purchases and upgrades
    public static readonly Endpoint
        PurchaseTank = new("PurchaseTank.php",
            Nick, EncryptedInt("coin"), EncryptedInt("tank"), EncryptedInt("pw"), EncryptedInt("sw"), Mail, Version, Proof, AccountKind),
        PurchaseWeapon = new("PurchaseWeapon.php", Nick, EncryptedInt("coin"), EncryptedInt("weapon"), Mail, Version, Proof, AccountKind),
        PurchaseBooster = new("PurchaseBooster.php", Nick, Proof, Version, Int("booster"), Int("tank")),
        PurchaseProduct = new("PurchaseProduct.php",
            Nick, String("orderId"), Encrypted("productId"), Int("marketId"), EncryptedInt("coins"), Version, Proof)
        { Reply = Word, KnownReplies = [Yes] },
        // "fp", "pr", "cs", "mo" and "vr" are the complete levels of fire power, protection, crew, engine and view range. Fields with
        // "time" and "pur" are about the levels in progress: when the current stage will be complete, and the last stage that was bought.
        TankUpgrades = new("TankUpgrades.php",
            AccountKind, Nick, EncryptedInt("coin"), Mail, EncryptedInt("fp"), EncryptedInt("pr"), EncryptedInt("cs"), EncryptedInt("mo"),
            EncryptedInt("vr"), EncryptedInt("tid"), Version, Proof, EncryptedInt("pweapon"), EncryptedInt("sweapon"), Encrypted("protime"),
            Encrypted("engtime"), Encrypted("rantime"), Encrypted("propur"), Encrypted("engpur"), Encrypted("ranpur")),
        WeaponUpgrade = new("WeaponUpgrade.php",
            AccountKind, Nick, EncryptedInt("coin"), EncryptedInt("level"), EncryptedInt("maxpurchases"), EncryptedInt("wid"), Version,
            Proof, Encrypted("upgtime"));

    // Requests about the wallet: its balances ("Save...", "PurchaseCoins") and the events that changed them
    public static readonly Endpoint
        ChangeAccountPrice = new("ChangeAccountPrice.php", Nick, Proof, String("type"), Int("price"), Version),
        ClickAds = new("ClickAds.php", Nick, String("id"), String("did"), Version, Proof, String("rona")),
        PostShoppingEvent = new("PostShoppingEvent.php", String("reason"), Nick, Proof, Version),
        PurchaseCoins = new("PurchaseCoins.php", Int("coin"), Int("gold"), Nick, Proof, Version),
        ConsumeGolds = new("ConsumeGolds.php", Int("coin"), Int("gold"), Nick, Proof, Version, Int("reason")),
        AddGoldsAndCoins = new("AddGoldsAndCoins.php", Int("coin"), Int("gold"), Nick, Proof, Version, Int("reason")),
        SaveCoins = new("SaveCoins.php", Nick, Proof, Int("coins"), Version),
        SaveGold = new("SaveGold.php", Nick, Proof, Int("gold"), Version),
        SavePlatinumBattles = new("SavePlatinumBattles.php", Nick, Proof, Int("battles"), Version);

    // Requests for prices that the server may change
    public static readonly Endpoint
        GetMedalPrice = new("GetMedalPrice.php", Nick, Proof, Version) { Reply = EncryptedPrices, Refusal = EmptyReply },
        GetAchievementPrice = new("GetAchievementPrice.php", Nick, Proof, Version) { Reply = EncryptedPrices, Refusal = EmptyReply },
        GetTierPrice = new("GetTierPrice.php", Nick, Proof, Version) { Reply = EncryptedPrices, Refusal = EmptyReply };

    // Requests that save settings and progress
    public static readonly Endpoint
        // "iva" inverts the camera's vertical axis, and "as" is its speed. "jb" and "fb" are the kinds of joystick and fire button. "mus"
        // turns on the music, and "vme" the voice, whose language is "vm". "gq" stands for low graphics quality.
        SaveOptions = new("UploadSetup.php",
            Nick, Proof, Mail, EncryptedBool("iva"), EncryptedInt("jb"), EncryptedInt("fb"), EncryptedBool("mus"), Encrypted("vm"),
            EncryptedBool("vme"), EncryptedBool("gq"), EncryptedReal("as"), Encrypted("did"), Version, Bool("autoaim"), Int("semiaim"),
            AccountKind),
        // The buttons of the motion controller
        SaveControllerButtons = new("UploadSetupBlaster.php",
            Nick, Proof, EncryptedInt("blaster1"), EncryptedInt("blaster2"), EncryptedInt("blaster3"), EncryptedInt("blaster4"),
            EncryptedInt("blaster5"), EncryptedInt("blaster6"), EncryptedInt("blaster7"), EncryptedInt("blaster9"),
            EncryptedInt("blaster10"), EncryptedInt("blaster11"), EncryptedInt("blaster12"), Version),
        // The positions of the touch controls
        SaveTouchControls = new("SaveArangeControl.php",
            AccountKind, Nick, Version, Proof, Int("joyx"), Int("joyy"), Int("firex"), Int("firey"), Int("firex2"), Int("firey2"),
            Int("firex3"), Int("firey3"), Int("shieldx"), Int("shieldy")),
        // The controls that the tutorial still has to explain
        SaveTapPointer = new("SaveTapPointer.php", Nick, Proof, Version, Int(ProfileKeys.HelpHand)),
        UploadUserMedals = new("UploadUserMedals.php",
            Nick, Proof, Version, Int(ProfileKeys.MedalExecutioner), Int(ProfileKeys.MedalAceGunner), Int(ProfileKeys.MedalTankKiller),
            Int(ProfileKeys.MedalDefender)),
        UploadUserAchievement = new("UploadUserAchievement.php",
            Nick, Proof, Version, Int(ProfileKeys.ActualOrder), Int(ProfileKeys.ActualStep), Int(ProfileKeys.LastWinsCount),
            Int(ProfileKeys.LastDamageCount), Int(ProfileKeys.LastBattlesCount), Int(ProfileKeys.LastKillsCount),
            Int(ProfileKeys.LastUsedID), Bool(ProfileKeys.LastAttributesWrited), Int(ProfileKeys.LastAchievementVersion),
            Int(ProfileKeys.LastFullUpgraded), Bool(ProfileKeys.FullUpgradeWrited)),
        // The player has opened the game's page on the social network.
        PostFacebook = new("PostFacebook.php", Nick, Proof, Version),
        // Sends the player's rank points. The reply is the rank.
        GetLadderBoard = new("GetLadderBoard.php", Int("vask"), Nick, Proof, Version) { Reply = Text, Refusal = EmptyReply };

    // Requests about notifications. "msgId" is the notification's number, or the code of its kind when a new one is sent.
    public static readonly Endpoint
        GetNotes = new("GetUserMessage.php", Nick, Proof, Version) { Reply = List, Refusal = EmptyReply },
        // Fetches an invitation that another game has announced.
        AwaitInvitation = new("GetCustomUserMessage.php", Nick, Proof, String("fromnick"), Int("messagetype"), Version)
        { Reply = Record, Refusal = EmptyReply },
        SendNote = new("PostUserMessage.php", Nick, Proof, String("nickto"), Int("msgId"), String("msg"), Version)
        { Refusal = HttpError },
        DeleteNote = new("DeleteUserMessage.php", Nick, Proof, Int("msgId"), Version),
        MarkNoteRead = new("MessageIsRead.php", Nick, Proof, Int("msgId"), Version),
        // Also marks all earlier notifications as viewed; older servers mark only this one and send an empty reply.
        MarkNotesViewed = new("MessageIsViewed.php", Nick, Proof, Int("msgId"), Version) { Reply = Word, KnownReplies = [Ok] };

    // Requests about other players
    public static readonly Endpoint
        FindUser = new("FindUser.php", Nick, Proof, String("findNick"), Version) { Reply = List, Refusal = EmptyReply },
        // The reply lists the nicks that have changed, each with the new one.
        GetNewNicks = new("GetNewNicks.php", Nick, Proof, String("nicks"), Version) { Reply = List, Refusal = EmptyReply },
        GetBusyList = new("GetBusyList.php", Nick, Proof, Int("listtype"), Version)
        { Reply = List, KnownReplies = [NoList], Refusal = EmptyReply },
        GetLastActivity = new("GetLastActivity.php", String("nickf"), Nick, Proof, Version) { Reply = Text, Refusal = EmptyReply },
        SaveUserList = new("SaveUserList.php", Nick, Proof, Int("ult"), String("ul"), Version),
        BanFromChats = new("AddCheatCheater.php", Nick, Proof, String("chatuser"), Version) { Reply = Word, KnownReplies = [Ok] };

    // Requests about clans
    public static readonly Endpoint
        GetClanList = new("GetClanList.php", Nick, Proof, Optional(String("clanname")), Version)
        { Reply = List, KnownReplies = [NoClan, NoSuchClan] },
        CreateClan = new("CreateClan.php", Nick, Proof, Version, String("name"), String("label"))
        { Reply = Word, KnownReplies = [Ok, ClanNameTaken, ClanTagTaken, LeftClanRecently] },
        DeleteClan = new("DeleteClan.php", Nick, Proof, String("clanname"), Version) { Refusal = HttpError },
        AddClanUser = new("AddClanUser.php", Nick, Proof, Version, String("clanname"), String("newuser")),
        DeleteClanUser = new("DeleteClanUser.php", Nick, Proof, String("clanname"), String("clanuser"), Version),
        SetClanRole = new("SetClanRole.php", Nick, Proof, String("clanname"), String("clanuser"), Int("clanrole"), Version),
        FindClan = new("FindClan.php", Nick, Proof, String("findClan"), Version) { Reply = List, Refusal = EmptyReply },
        FindClanForWar = new("FindClanForWar.php", Nick, Proof, String("challengerClanTag"), String("findClan"), Version)
        { Reply = List, Refusal = EmptyReply },
        IsUserInClan = new("IsUserInClan.php", Nick, Proof, String("user"), Version)
        { Reply = Word, KnownReplies = [No, Yes, LeftClanRecently] },
        IsUserFreeForClan = new("IsUserFreeForClan.php", Nick, Proof, String("user"), Version)
        { Reply = Word, KnownReplies = [Yes, No, LeftClanRecently] };

    // Requests about clan wars
    public static readonly Endpoint
        GetServerTime = new("GetServerTime.php") { IsGetRequest = true, Reply = Text },
        GetClanWar = new("GetClanWar.php", Nick, Proof, String("clanTag"), Version) { Reply = List },
        AddClanWar = new("AddClanWar.php",
            Nick, Proof, String("challengerClanTag"), String("invitedClanTag"), String("era"), String("time"), Version)
        { Reply = Word, KnownReplies = [SameClans, ClanNotReady, WarDate], Refusal = HttpError },
        ControlClanBattleWar = new("ControlClanBattleWar.php", Nick, Version, Proof, String("roomName"))
        { Reply = Word, KnownReplies = [Ok] },
        UploadClanWarResult = new("UploadClanWarResult.php",
            Nick, Proof, String("clanTag"), Version, String("room"), String("result"), Int("kill"), Int("damage"), Int("teamid")),
        GetClanStatistic = new("GetClanStatistic.php", Nick, Proof, String("clanTag"), Version) { Reply = Record, Refusal = EmptyReply },
        GetClanLadderBoard = new("GetClanLadderBoard.php", Nick, Proof, String("clanTag"), Version) { Reply = List, Refusal = EmptyReply },
        // Adds a player to the clan's team for a war, or removes one. The reply is the number of the new team.
        ChangeWarTeam = new("SaveRpc.php", Nick, Proof, String("msgid"), String("msg"), Version) { Reply = Text, Refusal = EmptyReply },
        // Fetches the team with the number "random", or the newest one if it is 0.
        GetWarTeam = new("GetRpc.php", Nick, Proof, String("msgid"), Int("random"), String("fromnick"), Version)
        { Reply = Text, KnownReplies = [NoMessage], Refusal = NoMessageReply };

    // Requests of the chats. A message is stored on the backend first. Then its readers are notified, and fetch it.
    public static readonly Endpoint
        AddGlobalChat = new("AddGlobalChat.php", Nick, Proof, String("text"), Version) { Reply = Word, KnownReplies = [Ok] },
        GetNewGlobalChatMessage = new("GetNewGlobalChatMessage.php",
            Nick, Proof, Optional(Int("number")), Optional(Int("lastmessage")), Version)
        { Reply = List, Refusal = EmptyReply },
        AddPrivateChat = new("AddPrivateChat.php", Nick, String("tonick"), Proof, String("text"), Version)
        { Reply = Word, KnownReplies = [Ok] },
        GetPrivateChatMessage = new("GetPrivateChatMessage.php", Nick, Proof, String("fromuser"), Int("lastmessage"), Version)
        { Reply = List, Refusal = EmptyReply },
        AddPlatoonChat = new("AddPlatoonChat.php", Nick, Proof, Version, String("text"), String("tonick"))
        { Reply = Word, KnownReplies = [Ok] },
        GetPlatoonChatMessage = new("GetPlatoonChatMessage.php", Nick, Proof, Version, String("fromnick"))
        { Reply = Text, Refusal = EmptyReply },
        AddClanChat = new("AddClanChat.php", Nick, Proof, Version, String("text"), String("clanname"))
        { Reply = Word, KnownReplies = [Ok] },
        AddClanWarChat = new("AddClanWarChat.php", Nick, Proof, Version, String("text"), String("clanname"))
        { Reply = Word, KnownReplies = [Ok] },
        GetLastClanChat = new("GetLastClanChat.php",
            Nick, Proof, Version, Optional(Int("number")), Optional(Int("lastmessage")), String("clanname"))
        { Reply = List, Refusal = EmptyReply },
        GetLastClanWarChat = new("GetLastClanWarChat.php", Nick, Proof, Version, Int("lastmessage"), String("clanname"))
        { Reply = List, Refusal = EmptyReply };

    public static IEnumerable<Endpoint> All =>
        typeof(Endpoints).GetFields().Select(static endpointField => endpointField.GetValue(null)).OfType<Endpoint>();
}
