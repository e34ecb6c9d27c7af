using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player's profile and the server's copy of it in sync. The profile with more progress wins. If their progress is equal, the
/// newer one wins. The server remembers which device last changed its copy, and the profile lists all devices whose changes it contains. If
/// the device isn't in that list, the server's copy contains changes that the profile lacks.
/// </summary>
public sealed partial class BackEndManager
{
    private const double BackupDelaySeconds = 5;

    private Routine? _delayedBackup;

    /// <summary>Compares the profile with the server's copy. Called after each sign-in and after a long absence.</summary>
    public void SyncWithBackend()
    {
        if (State != LoginState.ComparingProfiles || _unsentData.PendingOrders.Count > 0) return;
        if (IsRequestPending(Endpoints.IsBetterBackup)) return;
        var (settings, deviceName) = (UserSettings.Instance, CreateDeviceName());
        StartRequest(Endpoints.IsBetterBackup, new(deviceName)
        {
            { "rabl", settings.Vasks }, { "unsi", settings.Coins }, { "goldunsi", settings.Golds }, { "uesa", settings.XP },
            { "prt", TankManager.Instance.PurchasedTanks }, { "weapons", WeaponManager.Instance.PurchasedWeapons },
            { "tupg", TankManager.Instance.GetAllUpgrades() }, { "wupg", WeaponManager.Instance.GetAllUpgrades() },
            { "platbat", settings.PlatinumBattles }, { "has", settings.IncludedDeviceNames },
        }, reply => HandleProfileComparison(reply, deviceName), retryType: RetryableRequest.BestBackup);
    }

    /// <summary>
    /// Requests the server's copy of the profile by comparing it with an empty profile. The server then refuses uploads until the real
    /// profile has been compared.
    /// </summary>
    private static HttpRequest RequestProfile()
    {
        PostParams form = new(CreateDeviceName());
        var numberFields = Endpoints.IsBetterBackup.Fields.Where(static field => field.Kind == FieldKind.Integer);
        foreach (var field in numberFields) form.Add(field.Name, -1);
        return Post(Endpoints.IsBetterBackup, form);
    }

    /// <summary>
    /// Compares the profile with the server's copy again, because the player may have continued on another device. Outside the menu, the
    /// comparison is postponed until the next scene starts.
    /// </summary>
    public void CompareProfileAgain()
    {
        if (IsChangeUser) return; // the profile of the new account will be compared anyway
        RequireComparison();
        if (MenuManager.Instance != null) SyncWithBackend();
    }

    /// <summary>Blocks uploads of the profile until it has been compared again.</summary>
    private static void RequireComparison()
    {
        if (State == LoginState.Login) State = LoginState.ComparingProfiles;
    }

    /// <param name="deviceName">The device name used for the comparison. It becomes this device's name now that the server has
    /// replied.</param>
    private void HandleProfileComparison(string reply, string deviceName)
    {
        if (State != LoginState.ComparingProfiles) return; // the player has since signed in again or been signed out
        State = LoginState.Login;
        _deviceName = deviceName;
        var settings = UserSettings.Instance;
        var hasUnsentChanges = _unsentData.HasUnsentProfile;
        if (reply != "")
        {
            settings.daoManager.SaveBackupFile();
            var json = ServerLogin.Cipher.Decrypt(reply) ?? "";
            // An old copy may contain a former name of the player, so use the account's current one.
            if (settings.RestoreFromJson(json)) settings.PlayerName = Preferences.GetText(ProfileKeys.AccountName);
            new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
            AppManager.PurchaseTestTank();
        }
        settings.AddIncludedDeviceName(deviceName);
        if (reply == "" && hasUnsentChanges) PostUserInfo();
        AchievementController.Instance?.Setup();
        MenuManager.Instance?.RefreshScreen();
        StartManager.Instance?.CompleteUpgrades();
        TapPointerController.Instance?.ShowTapPointer();
        ChatManager.Instance?.Setup();
        StartManager.Instance?.ReloadIfLanguageChanged();
    }

    public void BackupAccount()
    {
        if (!IsReady) return;
        if (IsRequestPending(Endpoints.UploadUserData))
        {
            _unsentData.Add(RetryableRequest.Account); // the current upload may not include the latest changes
            return;
        }
        _delayedBackup?.Stop();
        PostUserInfo();
    }

    /// <summary>Uploads the profile after a few seconds, so that several purchases in a row need only one upload.</summary>
    public void BackupAccountDelayed()
    {
        if (IsReady && _delayedBackup is not { IsFinished: false }) _delayedBackup = RunAfter(BackupDelaySeconds, BackupAccount);
    }

    /// <summary>Uploads the profile if it has changed since the server last accepted it.</summary>
    private void UploadChangedProfile()
    {
        if (IsBestBackupUploaded && _unsentData is { PendingOrders.Count: 0, HasUnsentProfile: true }) PostUserInfo();
    }

    private void PostUserInfo(Action<string>? onReply = null, Action? onFailure = null)
    {
        if (!IsBestBackupUploaded)
        {
            Log("Post user info before GetNewBestBackup");
            return;
        }
        var changeCount = UserSettings.Instance.daoManager.ChangeCount;
        PostParams form = new()
        {
            { "coins", UserSettings.Instance.Coins }, { "marketId", Market.Instance.IdToInt },
            { "cs", JsonSerializer.Serialize(UserSettings.Instance.ToBackEndDictionary()) },
        };
        StartRequest(Endpoints.UploadUserData, form, reply =>
        {
            if (reply == "") _unsentData.MarkProfileSent(changeCount);
            onReply?.Invoke(reply);
        }, onFailure, RetryableRequest.Account);
    }
}
