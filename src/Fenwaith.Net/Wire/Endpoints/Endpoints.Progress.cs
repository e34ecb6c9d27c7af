using static Fenwaith.Net.EndpointField;
using static Fenwaith.Net.Refusal;
using static Fenwaith.Net.Replies;
using static Fenwaith.Net.ReplyKind;

namespace Fenwaith.Net;

/// <content>Requests about battles, purchases, the wallet, settings and achievements.</content>
public static partial class Endpoints
{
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
            AccountKind, Nick, EncryptedInt("coin"), EncryptedInt("xp"), EncryptedInt("vasks"), EncryptedInt("tid"), EncryptedString("ts"), Mail,
            Version, Proof);

    // Requests about purchases and upgrades
    public static readonly Endpoint
        PurchaseTank = new("PurchaseTank.php",
            Nick, EncryptedInt("coin"), EncryptedInt("tank"), EncryptedInt("pw"), EncryptedInt("sw"), Mail, Version, Proof, AccountKind),
        PurchaseWeapon = new("PurchaseWeapon.php", Nick, EncryptedInt("coin"), EncryptedInt("weapon"), Mail, Version, Proof, AccountKind),
        PurchaseBooster = new("PurchaseBooster.php", Nick, Proof, Version, Int("booster"), Int("tank")),
        PurchaseProduct = new("PurchaseProduct.php",
            Nick, String("orderId"), EncryptedString("productId"), Int("marketId"), EncryptedInt("coins"), Version, Proof)
        { Reply = Word, KnownReplies = [Yes] },
        // "fp", "pr", "cs", "mo" and "vr" are the complete levels of fire power, protection, crew, engine and view range. Fields with
        // "time" and "pur" are about the levels in progress: when the current stage will be complete, and the last stage that was bought.
        TankUpgrades = new("TankUpgrades.php",
            AccountKind, Nick, EncryptedInt("coin"), Mail, EncryptedInt("fp"), EncryptedInt("pr"), EncryptedInt("cs"), EncryptedInt("mo"),
            EncryptedInt("vr"), EncryptedInt("tid"), Version, Proof, EncryptedInt("pweapon"), EncryptedInt("sweapon"), EncryptedString("protime"),
            EncryptedString("engtime"), EncryptedString("rantime"), EncryptedString("propur"), EncryptedString("engpur"), EncryptedString("ranpur")),
        WeaponUpgrade = new("WeaponUpgrade.php",
            AccountKind, Nick, EncryptedInt("coin"), EncryptedInt("level"), EncryptedInt("maxpurchases"), EncryptedInt("wid"), Version,
            Proof, EncryptedString("upgtime"));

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
            Nick, Proof, Mail, EncryptedBool("iva"), EncryptedInt("jb"), EncryptedInt("fb"), EncryptedBool("mus"), EncryptedString("vm"),
            EncryptedBool("vme"), EncryptedBool("gq"), EncryptedReal("as"), EncryptedString("did"), Version, Bool("autoaim"), Int("semiaim"),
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
}
