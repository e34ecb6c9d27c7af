namespace Fenwaith.Game;

/// <summary>Sends every request to the game's server. Every scene in which balances change has one.</summary>
public sealed class BackEndManager : Component, IKnown
{
    private bool _isReady;

    public static BackEndManager? Instance
    {
        get
        {
            if (Known<BackEndManager>.One is { } client) return client;
            FWDebug.LogErrorOnce($"There is no node \"BackEndManager\" in scene \"{Scenes.Name}\".");
            return null;
        }
    }

    /// <summary>Whether the player is logged in, so that purchases may be sent.</summary>
    public static bool IsReady
    {
        get
        {
            var client = Known<BackEndManager>.One;
            if (client is { _isReady: true }) return true;
            FWDebug.LogWarning($"BackEndManager is not ready yet. Instance={client} isReady={client?._isReady}");
            return false;
        }
    }

    /// <summary>The comparison with the server's best backup has ended. Nothing is uploaded before.</summary>
    public bool IsBestBackupUploaded { get; set; }
    public bool IsReturnFromBackground { get; set; }
    public bool IsBuyProduct { get; private set; }

    public override void Started()
    {
        var account = UserAccount.Instance;
        if (account.IsSetSignInAction) return;
        account.signInSucceededEvent += SignedInSucceeded;
        account.IsSetSignInAction = true;
    }

    // The first client of a run stays subscribed, so this must not touch its own node.
    private static void SignedInSucceeded()
    {
        AppManager.OnLoggedIn();
        MenuManager.Instance?.RefreshScreen();
    }

    public void OnLoggedIn()
    {
        _isReady = true;
        SyncWithBackend();
    }

    public void BackupAccount() => Missing();
    public void SyncWithBackend() => Missing();
    public void IsUserBanned() => Missing();
    public void GetTierPrice() => Missing();
    public void GetMedals() => Missing();
    public void SavePlatinumBattles(string count) => Missing();
    public void BackEndAnalytics(string text) => Missing();
    public void PurchaseCoins() => Missing();
    public void SaveCoins(int coins) => Missing();
    public void SaveGold(int gold) => Missing();
    public void PurchaseTank(int tankId) => Missing();
    public void PurchaseWeapon(int weaponId) => Missing();
    public void BackupAccountDelayed() => Missing();
    public void PurchaseBooster(BoosterId boosterId, int tankId) => Missing();
    public void UploadTankUpgrades(int tankId) => Missing();
    public void UploadWeaponUpgrades(int weaponId) => Missing();

    private static void Missing([System.Runtime.CompilerServices.CallerMemberName] string member = "") => StillToCome.Tell(nameof(BackEndManager), member);
}
