using static Fenwaith.Net.EndpointField;

namespace Fenwaith.Net;

/// <content>Requests about battles, purchases, the wallet, settings and achievements.</content>
public static partial class Endpoints
{
    // ---- Battles ----

    /// <summary>Reports the result of a battle, what the player did in it, and what they earned.</summary>
    public static readonly Endpoint UploadGameResults = new("UploadGameResults.php",
        Nick, Proof, AccountKind,
        Int("isBW"), // 1 for a clan war
        DeviceId, ClientVersion,
        String("gr"), Int("gd"), // the result, and the duration in seconds
        Real("ld"), Real("fps"), Int("php"), // how long the map took to load, frames per second, ping in milliseconds
        String("rona"), // the name of the room
        Mail,
        Int("ti"), Int("st"), Int("hi"), Int("da"), Int("ki"), // the vehicle's id; shots, hits, damage and kills
        Real("ta"), Int("br"), // how long the player was alive, and their rating
        Int("co"), Int("tc"), Int("gold"), // the earned coins, and the new balances of coins and gold
        Int("cb"), Int("xp"), // the bonus that is part of the earned coins, and the experience
        Int("tp"), Int("mp"), // 1 for a battle with a platoon; the map's number
        Version)
    {
        IsAllowedWhenBanned = true,
        Reply = ReplyKind.Word,
        KnownReplies = [Replies.Cheater],
    };

    /// <summary>Sends the balances, and the player's record with one vehicle.</summary>
    public static readonly Endpoint TankStatistic = new("TankStatistic.php",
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
    public static readonly Endpoint PurchaseBooster = new("PurchaseBooster.php", Nick, Proof, Version, Int("booster"), Int("tank"));
    public static readonly Endpoint PurchaseProduct = new("PurchaseProduct.php",
        Nick, String("orderId"), EncryptedString("productId"), Int("marketId"), EncryptedInt("coins"), Version, Proof)
    { Reply = ReplyKind.Word, KnownReplies = [Replies.Yes] };
    public static readonly Endpoint TankUpgrades = new("TankUpgrades.php",
        AccountKind, Nick, EncryptedInt("coin"), Mail,
        // Complete levels of firepower, protection, crew, engine and view range
        EncryptedInt("fp"), EncryptedInt("pr"), EncryptedInt("cs"), EncryptedInt("mo"), EncryptedInt("vr"),
        EncryptedInt("tid"), Version, Proof, // the vehicle's id
        EncryptedInt("pweapon"), EncryptedInt("sweapon"), // the mounted weapons
        // Levels in progress, for protection, engine and view range: when the current stage ends, and the last stage that was bought
        EncryptedString("protime"), EncryptedString("engtime"), EncryptedString("rantime"),
        EncryptedString("propur"), EncryptedString("engpur"), EncryptedString("ranpur"));
    public static readonly Endpoint WeaponUpgrade = new("WeaponUpgrade.php",
        AccountKind, Nick, EncryptedInt("coin"),
        EncryptedInt("level"), EncryptedInt("maxpurchases"), // the complete level, and the last stage that was bought
        EncryptedInt("wid"), Version, Proof, // the weapon's id
        EncryptedString("upgtime")); // when the current stage ends

    // ---- The wallet: the new balances ----

    public static readonly Endpoint SaveCoins = new("SaveCoins.php", Nick, Proof, Int("coins"), Version);
    public static readonly Endpoint SaveGold = new("SaveGold.php", Nick, Proof, Int("gold"), Version);

    /// <summary>Sends both balances after the player has spent gold, or exchanged it for coins.</summary>
    public static readonly Endpoint PurchaseCoins = new("PurchaseCoins.php", Int("coin"), Int("gold"), Nick, Proof, Version);
    public static readonly Endpoint SavePlatinumBattles = new("SavePlatinumBattles.php", Nick, Proof, Int("battles"), Version);

    // ---- The wallet: why balances have changed. The server only logs these requests. ----

    public static readonly Endpoint ConsumeGolds = new("ConsumeGolds.php", Int("coin"), Int("gold"), Nick, Proof, Version, Int("reason"));
    public static readonly Endpoint AddGoldsAndCoins = new("AddGoldsAndCoins.php",
        Int("coin"), Int("gold"), Nick, Proof, Version, Int("reason"));
    public static readonly Endpoint ChangeAccountPrice = new("ChangeAccountPrice.php", Nick, Proof, String("type"), Int("price"), Version);
    public static readonly Endpoint PostShoppingEvent = new("PostShoppingEvent.php", String("reason"), Nick, Proof, Version);
    public static readonly Endpoint ClickAds = new("ClickAds.php", Nick, String("id"), DeviceId, Version, Proof, String("rona"));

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
        EncryptedBool("mus"), EncryptedString("vm"), EncryptedBool("vme"), // music on; the language of the voice; voice on
        EncryptedBool("gq"), // low graphics quality
        EncryptedReal("as"), // the speed of the camera
        EncryptedString("did"), Version,
        Bool("autoaim"), Int("semiaim"), // aim assist: whether it is on, and how much it does
        AccountKind);

    /// <summary>Sends the buttons of the motion controller. Number 8 isn't a button; see <see cref="ControllerKeys"/>.</summary>
    public static readonly Endpoint SaveControllerButtons = new("UploadSetupBlaster.php",
        Nick, Proof, EncryptedInt("blaster1"), EncryptedInt("blaster2"), EncryptedInt("blaster3"), EncryptedInt("blaster4"),
        EncryptedInt("blaster5"), EncryptedInt("blaster6"), EncryptedInt("blaster7"), EncryptedInt("blaster9"),
        EncryptedInt("blaster10"), EncryptedInt("blaster11"), EncryptedInt("blaster12"), Version);

    /// <summary>Sends the positions of the touch controls: the joystick, three fire buttons and the shield button.</summary>
    public static readonly Endpoint SaveTouchControls = new("SaveArangeControl.php",
        AccountKind, Nick, Version, Proof, Int("joyx"), Int("joyy"), Int("firex"), Int("firey"), Int("firex2"), Int("firey2"),
        Int("firex3"), Int("firey3"), Int("shieldx"), Int("shieldy"));
    public static readonly Endpoint SaveTapPointer = new("SaveTapPointer.php", Nick, Proof, Version, Int(ProfileKeys.HelpPointers));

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
    public static readonly Endpoint PostFacebook = new("PostFacebook.php", Nick, Proof, Version);

    /// <summary>Sends the player's rank points. The reply is the rank.</summary>
    public static readonly Endpoint GetLadderBoard = TextRequest("GetLadderBoard.php", Int("vask"), Nick, Proof, Version);

    private static Endpoint CreatePriceRequest(string fileName) => new(fileName, Nick, Proof, Version)
    { Reply = ReplyKind.EncryptedPrices, Refusal = Refusal.EmptyReply };
}
