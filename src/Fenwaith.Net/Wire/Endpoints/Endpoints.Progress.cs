using static Fenwaith.Net.EndpointField;

namespace Fenwaith.Net;

/// <content>Requests about battles, purchases, settings and achievements. The order of their fields is fixed.</content>
public static partial class Endpoints
{
    // ---- Battles ----

    /// <summary>Reports the result of a battle, what the player did in it, and what they earned.</summary>
    public static readonly Endpoint UploadGameResults = new("UploadGameResults.php",
        Nick, Proof, AccountKind,
        Int("isBW"), // 1 for a clan war
        DeviceId, ClientVersion,
        String("gr"), // the result
        Int("gd"), // the duration in seconds
        Real("ld"), // how many seconds the map took to load
        Real("fps"), Int("php"), // frames per second, ping in milliseconds
        String("rona"), // the name of the room
        Mail,
        Int("ti"), // the vehicle's id
        Int("st"), Int("hi"), // shots and hits
        Int("da"), Int("ki"), // damage and kills
        Real("ta"), // how many seconds the player was alive
        Int("br"), // the player's rating in this battle
        Int("co"), // the earned coins
        Int("tc"), Int("gold"), // the new balances of coins and gold
        Int("cb"), // the bonus that is part of the earned coins
        Int("xp"), // the earned experience
        Int("tp"), // 1 for a battle with a platoon
        Int("mp"), // the map's number
        Version)
    {
        IsAllowedWhenBanned = true,
        Reply = ReplyKind.Word,
        KnownReplies = [Replies.Cheater],
    };

    /// <summary>Sends the balances, and the player's record with one vehicle.</summary>
    public static readonly Endpoint SaveVehicleRecord = new("TankStatistic.php",
        AccountKind, Nick, EncryptedInt("coin"), EncryptedInt("xp"),
        EncryptedInt("vasks"), // rank points
        EncryptedInt("tid"), EncryptedString("ts"), // the vehicle's id and record
        Mail, Version, Proof);

    // ---- Purchases and upgrades. "coin" is the balance after them. ----

    public static readonly Endpoint PurchaseTank = new("PurchaseTank.php",
        Nick, EncryptedInt("coin"), EncryptedInt("tank"),
        EncryptedInt("pw"), EncryptedInt("sw"), // the primary and the secondary weapon that come with the vehicle
        Mail, Version, Proof, AccountKind);
    public static readonly Endpoint PurchaseWeapon = new("PurchaseWeapon.php",
        Nick, EncryptedInt("coin"), EncryptedInt("weapon"), Mail, Version, Proof, AccountKind);
    public static readonly Endpoint PurchaseBooster = new("PurchaseBooster.php",
        Nick, Proof, Version, Int("booster"), Int("tank"));
    public static readonly Endpoint PurchaseProduct = new("PurchaseProduct.php",
        Nick, String("orderId"), EncryptedString("productId"), Int("marketId"), EncryptedInt("coins"), Version, Proof)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Yes] };
    public static readonly Endpoint SaveVehicleUpgrades = new("TankUpgrades.php",
        AccountKind, Nick, EncryptedInt("coin"), Mail,
        EncryptedInt("fp"), EncryptedInt("pr"), // complete levels of firepower and protection
        EncryptedInt("cs"), EncryptedInt("mo"), EncryptedInt("vr"), // complete levels of crew, engine and view range
        EncryptedInt("tid"), Version, Proof, // the vehicle's id
        EncryptedInt("pweapon"), EncryptedInt("sweapon"), // the mounted weapons
        // The next levels of protection, engine and view range are bought in stages: when the current ones end
        EncryptedString("protime"), EncryptedString("engtime"), EncryptedString("rantime"),
        // and the last ones that were bought
        EncryptedString("propur"), EncryptedString("engpur"), EncryptedString("ranpur"));
    public static readonly Endpoint SaveWeaponUpgrade = new("WeaponUpgrade.php",
        AccountKind, Nick, EncryptedInt("coin"),
        EncryptedInt("level"), // the complete level
        EncryptedInt("maxpurchases"), // the last stage of the next level that was bought
        EncryptedInt("wid"), Version, Proof, // the weapon's id
        EncryptedString("upgtime")); // when the current stage ends

    // ---- The wallet: the new balances of coins, gold and premium battles ----

    public static readonly Endpoint SaveCoins = new("SaveCoins.php", Nick, Proof, Int("coins"), Version);
    public static readonly Endpoint SaveGold = new("SaveGold.php", Nick, Proof, Int("gold"), Version);

    /// <summary>Sends both balances after the player has spent gold, or exchanged it for coins.</summary>
    public static readonly Endpoint SaveBalances = new("PurchaseCoins.php",
        Int("coin"), Int("gold"), Nick, Proof, Version);
    public static readonly Endpoint SavePremiumBattles = new("SavePlatinumBattles.php",
        Nick, Proof, Int("battles"), Version);

    // ---- The wallet: why balances have changed. The server only logs these requests. ----

    public static readonly Endpoint ReportSpending = new("ConsumeGolds.php",
        Int("coin"), Int("gold"), Nick, Proof, Version, Int("reason"));
    public static readonly Endpoint ReportIncome = new("AddGoldsAndCoins.php",
        Int("coin"), Int("gold"), Nick, Proof, Version, Int("reason"));
    public static readonly Endpoint ReportPrice = new("ChangeAccountPrice.php",
        Nick, Proof, String("type"), Int("price"), Version);
    public static readonly Endpoint ReportShopping = new("PostShoppingEvent.php",
        String("reason"), Nick, Proof, Version);
    public static readonly Endpoint ReportWatchedAd = new("ClickAds.php",
        Nick, String("id"), DeviceId, Version, Proof, String("rona"));

    // ---- Prices that the server may change ----

    public static readonly Endpoint
        GetMedalPrice = CreatePriceRequest("GetMedalPrice.php"),
        GetAchievementPrice = CreatePriceRequest("GetAchievementPrice.php"),
        GetTierPrice = CreatePriceRequest("GetTierPrice.php");

    // ---- Settings. The names of their files are older than those of the requests. ----

    public static readonly Endpoint SaveOptions = new("UploadSetup.php",
        Nick, Proof, Mail,
        EncryptedBool("iva"), // whether the camera's vertical axis is inverted
        EncryptedInt("jb"), EncryptedInt("fb"), // the kinds of joystick and fire button
        EncryptedBool("mus"), // whether there is music
        EncryptedString("vm"), EncryptedBool("vme"), // the announcer's language, and whether they are heard
        EncryptedBool("gq"), // whether the graphics quality is low
        EncryptedReal("as"), // the speed of the camera
        EncryptedString("did"), Version,
        Bool("autoaim"), Int("semiaim"), // aim assist: whether it is on, and how much it does
        AccountKind);

    /// <summary>Sends the motion controller's buttons. Number 8 isn't one; see <see cref="ControllerKeys"/>.</summary>
    public static readonly Endpoint SaveControllerButtons = new("UploadSetupBlaster.php",
        Nick, Proof, EncryptedInt("blaster1"), EncryptedInt("blaster2"), EncryptedInt("blaster3"), EncryptedInt("blaster4"),
        EncryptedInt("blaster5"), EncryptedInt("blaster6"), EncryptedInt("blaster7"), EncryptedInt("blaster9"),
        EncryptedInt("blaster10"), EncryptedInt("blaster11"), EncryptedInt("blaster12"), Version);

    /// <summary>Sends the positions of the joystick, the three fire buttons and the shield button.</summary>
    public static readonly Endpoint SaveTouchControls = new("SaveArangeControl.php",
        AccountKind, Nick, Version, Proof, Int("joyx"), Int("joyy"), Int("firex"), Int("firey"), Int("firex2"), Int("firey2"),
        Int("firex3"), Int("firey3"), Int("shieldx"), Int("shieldy"));
    public static readonly Endpoint SaveHelpPointers = new("SaveTapPointer.php",
        Nick, Proof, Version, Int(ProfileKeys.HelpPointers));

    // ---- Achievements and rank ----

    public static readonly Endpoint UploadUserMedals = new("UploadUserMedals.php",
        Nick, Proof, Version, Int(ProfileKeys.MedalExecutioner), Int(ProfileKeys.MedalAceGunner), Int(ProfileKeys.MedalTankKiller),
        Int(ProfileKeys.MedalDefender));
    public static readonly Endpoint UploadUserAchievement = new("UploadUserAchievement.php",
        Nick, Proof, Version, Int(ProfileKeys.Achievement), Int(ProfileKeys.AchievementSteps), Int(ProfileKeys.CountedWins),
        Int(ProfileKeys.CountedDamage), Int(ProfileKeys.CountedBattles), Int(ProfileKeys.CountedKills),
        Int(ProfileKeys.LastAchievement), Bool(ProfileKeys.HasTotalsKey), Int(ProfileKeys.AchievementsVersion),
        Int(ProfileKeys.CountedUpgrades), Bool(ProfileKeys.HasUpgradesKey));

    /// <summary>Reports that the player has opened the game's page on the social network.</summary>
    public static readonly Endpoint ReportSocialPageVisit = new("PostFacebook.php", Nick, Proof, Version);

    /// <summary>Sends the player's rank points. The reply is the rank.</summary>
    public static readonly Endpoint GetRank = TextRequest("GetLadderBoard.php", Int("vask"), Nick, Proof, Version);

    private static Endpoint CreatePriceRequest(string fileName) => new(fileName, Nick, Proof, Version)
    { Reply = ReplyKind.EncryptedPrices, Refusal = Refusal.EmptyReply };
}
