namespace Fenwaith.Game;

/// <summary>
/// Sends every request to the game's server. Every scene in which balances change has one. What all requests share is in
/// BackEndManager.Requests.cs, and each group of requests has a file of its own.
/// </summary>
public sealed partial class BackEndManager : Component, IKnown
{
    // One gate for the whole run: whoever has logged in stays so in the scenes that follow.
    private static bool _isReady;

    static BackEndManager() => GameHost.Fresh += Reset;

    public static BackEndManager? Instance
    {
        get
        {
            if (Known<BackEndManager>.One is { } client) return client;
            FWDebug.LogErrorOnce($"There is no node \"BackEndManager\" in scene \"{Scenes.Name}\".");
            return null;
        }
    }

    /// <summary>Whether the player has logged in during this run, so that the server takes what is sent.</summary>
    public static bool IsReady
    {
        get
        {
            var client = Known<BackEndManager>.One;
            if (client != null && _isReady) return true;
            FWDebug.LogWarningOnce($"BackEndManager is not ready yet. Instance={client} isReady={_isReady}");
            return false;
        }
        set => _isReady = value;
    }

    /// <summary>The comparison with the server's best backup has ended, or none is needed. Nothing is uploaded before.</summary>
    public bool IsBestBackupUploaded { get; set; }

    /// <summary>The comparison that runs follows a long pause.</summary>
    public bool IsReturnFromBackground { get; set; }

    /// <summary>The player signs in to another account.</summary>
    public bool IsChangeUser { get; set; }
    public bool IsBuyProduct { get; set; }

    public override void Started()
    {
        Setup();
        var account = UserAccount.Instance;
        if (account.IsSetSignInAction) return;
        account.signInSucceededEvent += SignedInSucceeded;
        account.IsSetSignInAction = true;
    }

    public override void Frame() => RepeatFailed();

    public void Setup()
    {
        (IsBuyProduct, IsChangeUser) = (false, false);
        if (AppManager.IsAppFreshlyStarted) (IsBestBackupUploaded, IsReturnFromBackground) = (true, false);
    }

    // The first client of a run stays subscribed, so this must not touch its own node.
    private static void SignedInSucceeded()
    {
        AppManager.OnLoggedIn();
        MenuManager.Instance?.RefreshScreen();
    }

    public void OnLoggedIn()
    {
        Log("On loged");
        _isReady = true;
        SyncWithBackend();
    }

    private static void Reset() => _isReady = false;

    // Still to come, each in the file of its group
    public void BackupAccount() => Missing();
    public void SyncWithBackend() => Missing();
    public void IsUserBanned() => Missing();
    public void GetTierPrice() => Missing();
    public void GetMedals() => Missing();
    public void SavePlatinumBattles(string count) => Missing();
    public void BackEndAnalytics(string text) => Missing();
    public void PurchaseCoins() => Missing();
    public void SaveGold(int gold) => Missing();
    public void PurchaseTank(int tankId) => Missing();
    public void PurchaseWeapon(int weaponId) => Missing();
    public void BackupAccountDelayed() => Missing();
    public void PurchaseBooster(BoosterId boosterId, int tankId) => Missing();
    public void UploadTankUpgrades(int tankId) => Missing();
    public void UploadWeaponUpgrades(int weaponId) => Missing();
    public void UploadSetup() => Missing();
    public void ChangeNickFirst(string newNick) => Missing();
    public void SendUserInfo() => Missing();
    public void ChangeNick(string newNick) => Missing();
    public void ChangePassword(string newPassword) => Missing();
    public void CreateAccount(string nick, string password) => Missing();
    public void LoginToBackEndSocial(SocialId socialId) => Missing();

    /// <summary>Signs in as somebody else. The profile goes to its own account first, and is replaced only when the new login is through.</summary>
    public void ChangeUser(string nick, string password) => Missing();
    public void LoginWithPassword(string nick, string password, string mail) => Missing();

    private static void Missing([System.Runtime.CompilerServices.CallerMemberName] string member = "") => StillToCome.Tell(nameof(BackEndManager), member);
}
