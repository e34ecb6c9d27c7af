using static Fenwaith.Net.Replies;
using static Fenwaith.Net.Refusal;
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

    private const string SenderFields = "nick *nickcr ver";

    //                                                            file, fields in order, kind of reply, reply to a wrong login, known words

    // Requests about accounts
    public static readonly Endpoint LogIn                   = new("LogIn.php", "acty:int sid ni ver *mail *nickcrypt *sys *des *gpu psw?", Word, None, Ok, NoSuchNick, WrongPassword, SignedInElsewhere, PasswordChanged, NoSuchSocialId, Banned, VersionTooOld, Info); // "sid" is the secret of a sign-in that another service has confirmed, or the name of the device's sign-in; "psw" is the password, or the device's secret if it was signed out
    public static readonly Endpoint CreateAccount           = new("CreateAccount.php", "ni psw mail acty:int goid ver sNick", Word, None, True, BannedDevice);
    public static readonly Endpoint IsExistNick             = new("IsExistNick.php", "nick mail? acty:int? ver?", Word, None, True, False, MailTaken, SameAccount, NoSuchSocialId);
    public static readonly Endpoint MigrateToGoogle         = new("MigrateToGoogle.php", "nick acty:int goog ver sNick *nickcrypt", Word, Forbidden, Ok, False); // "FALSE" is followed by the name of the player who already uses that service's account
    public static readonly Endpoint GetService              = new("GetService.php", "acty:int ver", Text, None); // the reply contains the address of the service's sign-in page, and the id under which our server is registered with the service
    public static readonly Endpoint ConfirmService          = new("ConfirmService.php", "acty:int sid code secret port:int server ver", Word, None, True, False); // "TRUE" is followed by the player's name at the service
    public static readonly Endpoint ForgotPassword          = new("ForgotPassword.php", "ni *mail ver code? psw?", Word, None, Ok, WrongPassword); // the mail address is encrypted with itself as the key; a second request contains the code from the mail and a new password
    public static readonly Endpoint ChangePassword          = new("ChangePassword.php", "nick acty:int *mail *npsw *nickcrypt ver", Word, NotNick, Ok);
    public static readonly Endpoint ChangeEmail             = new("ChangeEmail.php", "nick acty:int *mail *nmail ver *nickcr", Word, NotNick, Ok);
    public static readonly Endpoint ChangeNick              = new("ChangeNick.php", "nick acty:int *mail *nnick *nickcrypt ver coins:int free:int", Word, NotNick, Ok, NickChangeCostsCoins);
    public static readonly Endpoint SendUserInfo            = new("SendUserInfo.php", "nick *mail *crc ver", Word, NotNick, False); // an empty reply means yes; "crc" contains a fixed text instead of the nick, also encrypted

    // Requests about profiles
    public static readonly Endpoint IsBetterBackup          = new("IsBetterBackup.php", "ni rabl:int unsi:int goldunsi:int uesa:int prt:int weapons:int tupg:int wupg:int *nicr platbat:int ver has?", EncryptedJson, Empty); // "has" lists the devices whose changes this profile contains
    public static readonly Endpoint UploadUserData          = new("UploadUserData.php", "vc id did mac nick coins:int marketId:int ver *nickcr *email? acty:int *cs", Ignored, NotNick);

    // Requests about versions, settings of the game, messages, bans and logs
    public static readonly Endpoint GetLastVersion          = new("GetLastVersion.php", "system ver netww2 netmodern", Record, None);
    public static readonly Endpoint GetGameProperties       = new("GetGameProperties.php", "ver nick *own?", Text, None); // "own" is the encrypted nick, so that only the player themselves can get a greeting
    public static readonly Endpoint BackendMessage          = new("BackendMessage.php", "vc lbm:int lng id b:int", Json, None) { IsGetRequest = true };
    public static readonly Endpoint LastVersion             = new("LastVersion.php", "vc b:int", Ignored, None) { IsGetRequest = true };
    public static readonly Endpoint BadWords                = new("BadWords.php", "", Text, None) { IsGetRequest = true };
    public static readonly Endpoint PostNews                = new("PostNews.php", "ni *nickcr *mail news:int acty:int ver", Ignored, NotNick);
    public static readonly Endpoint IsUserBanned            = new("IsUserBanned.php", "nick ver *nickcr", Word, NotNick, Yes) { IsAllowedWhenBanned = true };
    public static readonly Endpoint UserBanned              = new("UserBanned.php", "chnick reason nick *nickcr ver", Word, Forbidden, BannedNick); // only moderators send this request
    public static readonly Endpoint UserBannedFromNick      = new("UserBannedFromNick.php", "chnick reason nick *nickcr ver", Word, Forbidden, BannedNick);
    public static readonly Endpoint BackEndLog              = new("BackEndLog.php", "msg nick *nickcr ver", Ignored, NotNick);
    public static readonly Endpoint LogDebugNet             = new("LogDebugNet.php", "rona mnick onick type:int text score isteama:bool isai:bool", Ignored, None);
    public static readonly Endpoint Analytics               = new("Analytics.php", "text ver", Ignored, None);

    // Requests about battles
    public static readonly Endpoint UploadGameResults       = new("UploadGameResults.php", "nick *nickcr acty:int isBW:int did vc gr gd:int ld:real fps:real php:int rona *mail ti:int st:int hi:int da:int ki:int ta:real br:int co:int tc:int gold:int cb:int xp:int tp:int mp:int ver", Word, NotNick, Cheater) { IsAllowedWhenBanned = true };
    public static readonly Endpoint TankStatistic           = new("TankStatistic.php", "acty:int nick *coin:int *xp:int *vasks:int *tid:int *ts *mail ver *nickcr", Ignored, NotNick);

    // Requests about purchases and upgrades
    public static readonly Endpoint PurchaseTank            = new("PurchaseTank.php", "nick *coin:int *tank:int *pw:int *sw:int *mail ver *nickcr acty:int", Ignored, NotNick);
    public static readonly Endpoint PurchaseWeapon          = new("PurchaseWeapon.php", "nick *coin:int *weapon:int *mail ver *nickcr acty:int", Ignored, NotNick);
    public static readonly Endpoint PurchaseBooster         = new("PurchaseBooster.php", "nick *nickcr ver booster:int tank:int", Ignored, NotNick);
    public static readonly Endpoint PurchaseProduct         = new("PurchaseProduct.php", "nick orderId *productId marketId:int *coins:int ver *nickcr", Word, NotNick, Yes);
    public static readonly Endpoint TankUpgrades            = new("TankUpgrades.php", "acty:int nick *coin:int *mail *fp:int *pr:int *cs:int *mo:int *vr:int *tid:int ver *nickcr *pweapon:int *sweapon:int *protime *engtime *rantime *propur *engpur *ranpur", Ignored, NotNick);
    public static readonly Endpoint WeaponUpgrade           = new("WeaponUpgrade.php", "acty:int nick *coin:int *level:int *maxpurchases:int *wid:int ver *nickcr *upgtime", Ignored, NotNick);

    // Requests about the wallet: its balances ("Save...", "PurchaseCoins") and the events that changed them
    public static readonly Endpoint ChangeAccountPrice      = new("ChangeAccountPrice.php", "nick *nickcr type price:int ver", Ignored, NotNick);
    public static readonly Endpoint ClickAds                = new("ClickAds.php", "nick id did ver *nickcr rona", Ignored, NotNick);
    public static readonly Endpoint PostShoppingEvent       = new("PostShoppingEvent.php", "reason nick *nickcr ver", Ignored, NotNick);
    public static readonly Endpoint PurchaseCoins           = new("PurchaseCoins.php", "coin:int gold:int nick *nickcr ver", Ignored, NotNick);
    public static readonly Endpoint ConsumeGolds            = new("ConsumeGolds.php", "coin:int gold:int nick *nickcr ver reason:int", Ignored, NotNick);
    public static readonly Endpoint AddGoldsAndCoins        = new("AddGoldsAndCoins.php", "coin:int gold:int nick *nickcr ver reason:int", Ignored, NotNick);
    public static readonly Endpoint SaveCoins               = new("SaveCoins.php", "nick *nickcr coins:int ver", Ignored, NotNick);
    public static readonly Endpoint SaveGold                = new("SaveGold.php", "nick *nickcr gold:int ver", Ignored, NotNick);
    public static readonly Endpoint SavePlatinumBattles     = new("SavePlatinumBattles.php", "nick *nickcr battles:int ver", Ignored, NotNick);

    // Requests for prices that the server may change
    public static readonly Endpoint GetMedalPrice           = new("GetMedalPrice.php", SenderFields, EncryptedPrices, Empty);
    public static readonly Endpoint GetAchievementPrice     = new("GetAchievementPrice.php", SenderFields, EncryptedPrices, Empty);
    public static readonly Endpoint GetTierPrice            = new("GetTierPrice.php", SenderFields, EncryptedPrices, Empty);

    // Requests that save settings and progress. Most fields are named like the profile's keys.
    public static readonly Endpoint UploadSetup             = new("UploadSetup.php", "nick *nickcr *mail *iva:bool *jb:int *fb:int *mus:bool *vm *vme:bool *gq:bool *as:real *did ver autoaim:bool semiaim:int acty:int", Ignored, NotNick);
    public static readonly Endpoint UploadSetupBlaster      = new("UploadSetupBlaster.php", "nick *nickcr *blaster1:int *blaster2:int *blaster3:int *blaster4:int *blaster5:int *blaster6:int *blaster7:int *blaster9:int *blaster10:int *blaster11:int *blaster12:int ver", Ignored, NotNick);
    public static readonly Endpoint SaveArangeControl       = new("SaveArangeControl.php", "acty:int nick ver *nickcr joyx:int joyy:int firex:int firey:int firex2:int firey2:int firex3:int firey3:int shieldx:int shieldy:int", Ignored, NotNick);
    public static readonly Endpoint SaveTapPointer          = new("SaveTapPointer.php", "nick *nickcr ver heha:int", Ignored, NotNick);
    public static readonly Endpoint UploadUserMedals        = new("UploadUserMedals.php", "nick *nickcr ver mek:int magk:int mtkk:int mdk:int", Ignored, NotNick);
    public static readonly Endpoint UploadUserAchievement   = new("UploadUserAchievement.php", "nick *nickcr ver aok:int ask:int lwck:int ldck:int lbck:int lkck:int luidk:int lawk:bool lavk:int lfuk:int fuwk:bool", Ignored, NotNick);
    public static readonly Endpoint PostFacebook            = new("PostFacebook.php", SenderFields, Ignored, NotNick);
    public static readonly Endpoint GetLadderBoard          = new("GetLadderBoard.php", "vask:int nick *nickcr ver", Text, Empty);

    // Requests about notifications. "msgId" is the notification's number, or the code of its kind when a new one is sent.
    public static readonly Endpoint GetUserMessage          = new("GetUserMessage.php", SenderFields, List, Empty);
    public static readonly Endpoint GetCustomUserMessage    = new("GetCustomUserMessage.php", "nick *nickcr fromnick messagetype:int ver", Record, Empty);
    public static readonly Endpoint PostUserMessage         = new("PostUserMessage.php", "nick *nickcr nickto msgId:int msg ver", Ignored, Forbidden);
    public static readonly Endpoint DeleteUserMessage       = new("DeleteUserMessage.php", "nick *nickcr msgId:int ver", Ignored, NotNick);
    public static readonly Endpoint MessageIsRead           = new("MessageIsRead.php", "nick *nickcr msgId:int ver", Ignored, NotNick);
    public static readonly Endpoint MessageIsViewed         = new("MessageIsViewed.php", "nick *nickcr msgId:int ver", Word, NotNick, Ok); // also marks all earlier notifications as viewed; older servers mark only this one and send an empty reply

    // Requests about other players
    public static readonly Endpoint FindUser                = new("FindUser.php", "nick *nickcr findNick ver", List, Empty);
    public static readonly Endpoint GetNewNicks             = new("GetNewNicks.php", "nick *nickcr nicks ver", List, Empty); // the reply lists the nicks that have changed, each with the new one
    public static readonly Endpoint GetBusyList             = new("GetBusyList.php", "nick *nickcr listtype:int ver", List, Empty, NoList);
    public static readonly Endpoint GetLastActivity         = new("GetLastActivity.php", "nickf nick *nickcr ver", Text, Empty);
    public static readonly Endpoint SaveUserList            = new("SaveUserList.php", "nick *nickcr ult:int ul ver", Ignored, NotNick);
    public static readonly Endpoint AddCheatCheater         = new("AddCheatCheater.php", "nick *nickcr chatuser ver", Word, NotNick, Ok);

    // Requests about clans
    public static readonly Endpoint GetClanList             = new("GetClanList.php", "nick *nickcr clanname? ver", List, NotNick, NoClan, NoSuchClan);
    public static readonly Endpoint CreateClan              = new("CreateClan.php", "nick *nickcr ver name label", Word, NotNick, Ok, ClanNameTaken, ClanTagTaken, LeftClanRecently);
    public static readonly Endpoint DeleteClan              = new("DeleteClan.php", "nick *nickcr clanname ver", Ignored, Forbidden);
    public static readonly Endpoint AddClanUser             = new("AddClanUser.php", "nick *nickcr ver clanname newuser", Ignored, NotNick);
    public static readonly Endpoint DeleteClanUser          = new("DeleteClanUser.php", "nick *nickcr clanname clanuser ver", Ignored, NotNick);
    public static readonly Endpoint SetClanRole             = new("SetClanRole.php", "nick *nickcr clanname clanuser clanrole:int ver", Ignored, NotNick);
    public static readonly Endpoint FindClan                = new("FindClan.php", "nick *nickcr findClan ver", List, Empty);
    public static readonly Endpoint FindClanForWar          = new("FindClanForWar.php", "nick *nickcr challengerClanTag findClan ver", List, Empty);
    public static readonly Endpoint IsUserInClan            = new("IsUserInClan.php", "nick *nickcr user ver", Word, NotNick, No, Yes, LeftClanRecently);
    public static readonly Endpoint IsUserFreeForClan       = new("IsUserFreeForClan.php", "nick *nickcr user ver", Word, NotNick, Yes, No, LeftClanRecently);

    // Requests about clan wars
    public static readonly Endpoint GetServerTime           = new("GetServerTime.php", "", Text, None) { IsGetRequest = true };
    public static readonly Endpoint GetClanWar              = new("GetClanWar.php", "nick *nickcr clanTag ver", List, NotNick);
    public static readonly Endpoint AddClanWar              = new("AddClanWar.php", "nick *nickcr challengerClanTag invitedClanTag era time ver", Word, Forbidden, SameClans, ClanNotReady, WarDate);
    public static readonly Endpoint ControlClanBattleWar    = new("ControlClanBattleWar.php", "nick ver *nickcr roomName", Word, NotNick, Ok);
    public static readonly Endpoint UploadClanWarResult     = new("UploadClanWarResult.php", "nick *nickcr clanTag ver room result kill:int damage:int teamid:int", Ignored, NotNick);
    public static readonly Endpoint GetClanStatistic        = new("GetClanStatistic.php", "nick *nickcr clanTag ver", Record, Empty);
    public static readonly Endpoint GetClanLadderBoard      = new("GetClanLadderBoard.php", "nick *nickcr clanTag ver", List, Empty);

    // Requests of the chats. A message is stored on the backend first. Then its readers are notified, and fetch it.
    public static readonly Endpoint AddGlobalChat           = new("AddGlobalChat.php", "nick *nickcr text ver", Word, NotNick, Ok);
    public static readonly Endpoint GetNewGlobalChatMessage = new("GetNewGlobalChatMessage.php", "nick *nickcr number:int? lastmessage:int? ver", List, Empty);
    public static readonly Endpoint AddPrivateChat          = new("AddPrivateChat.php", "nick tonick *nickcr text ver", Word, NotNick, Ok);
    public static readonly Endpoint GetPrivateChatMessage   = new("GetPrivateChatMessage.php", "nick *nickcr fromuser lastmessage:int ver", List, Empty);
    public static readonly Endpoint AddPlatoonChat          = new("AddPlatoonChat.php", "nick *nickcr ver text tonick", Word, NotNick, Ok);
    public static readonly Endpoint GetPlatoonChatMessage   = new("GetPlatoonChatMessage.php", "nick *nickcr ver fromnick", Text, Empty);
    public static readonly Endpoint AddClanChat             = new("AddClanChat.php", "nick *nickcr ver text clanname", Word, NotNick, Ok);
    public static readonly Endpoint AddClanWarChat          = new("AddClanWarChat.php", "nick *nickcr ver text clanname", Word, NotNick, Ok);
    public static readonly Endpoint GetLastClanChat         = new("GetLastClanChat.php", "nick *nickcr ver number:int? lastmessage:int? clanname", List, Empty);
    public static readonly Endpoint GetLastClanWarChat      = new("GetLastClanWarChat.php", "nick *nickcr ver lastmessage:int clanname", List, Empty);
    public static readonly Endpoint SaveRpc                 = new("SaveRpc.php", "nick *nickcr msgid msg ver", Text, Empty);
    public static readonly Endpoint GetRpc                  = new("GetRpc.php", "nick *nickcr msgid random:int fromnick ver", Text, EmptyWord, NoMessage);

    public static IEnumerable<Endpoint> All => typeof(Endpoints).GetFields().Select(static endpointField => endpointField.GetValue(null)).OfType<Endpoint>();
}
