using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player's profile and the server's copy of it in step.
/// The one that has come further wins, and of two that have come equally far the newer one.
/// The server knows under which name its copy was changed last.
/// So this device draws a new name for each comparison, and the profile keeps the names whose changes it has:
/// with that one among them, nobody else has changed anything.
/// </summary>
public sealed partial class BackEndManager
{
    private const double SecondsToCollect = 5;

    /// <summary>
    /// How far the profile had changed when the server last took it.
    /// What a change of scene or the game's end cuts off is sent with the rest.
    /// </summary>
    private static long _changesSent;
    private bool _isPostingAccountInfo, _isActiveBackupAccountDelayed, _isComparing, _isBackupDue;

    /// <summary>After each login, and after a long absence.</summary>
    public void SyncWithBackend()
    {
        if (IsBestBackupUploaded || _isComparing || _orders.Count > 0) return; // the server's profile may have paid for an order already
        _isComparing = true;
        var (settings, device) = (UserSettings.Instance, NameDevice());
        Ask(Scripts.IsBetterBackup, new(device)
        {
            { "rabl", settings.Vasks }, { "unsi", settings.Coins }, { "goldunsi", settings.Golds }, { "uesa", settings.XP },
            { "prt", TankManager.Instance.PurchasedTanks }, { "weapons", WeaponManager.Instance.PurchasedWeapons },
            { "tupg", TankManager.Instance.GetAllUpgrades() }, { "wupg", WeaponManager.Instance.GetAllUpgrades() },
            { "platbat", settings.PlatinumBattles }, { "has", settings.ChangesOf },
        }, reply => Compared(reply, device), () => _isComparing = false, Transmission.BestBackup);
    }

    /// <summary>
    /// Any profile is better than this one, so the answer is that on the server.
    /// Nobody goes on under the new name, so nothing counts there until the next comparison.
    /// </summary>
    private static HttpRequest AskForProfile()
    {
        PostParams form = new(NameDevice());
        var numbers = Scripts.IsBetterBackup.Fields.Where(static field => field.Kind == FieldKind.Whole);
        foreach (var field in numbers) form.Add(field.Name, -1);
        return Post(Scripts.IsBetterBackup, form);
    }

    /// <summary>The player has gone on at another device. In a battle this waits for the next scene.</summary>
    private void CompareAgain()
    {
        if (!IsBestBackupUploaded || IsChangeUser) return; // the next account compares its own
        IsBestBackupUploaded = false;
        if (MenuManager.Instance != null) SyncWithBackend();
    }

    /// <param name="device">
    /// What this device calls itself from now on. When the answer gets lost, nothing was ever changed under that name.
    /// </param>
    private void Compared(string reply, string device)
    {
        var settings = UserSettings.Instance;
        _isComparing = false;
        IsBestBackupUploaded = true;
        _device = device;
        if (reply != "")
        {
            settings.daoManager.KeepCopy();
            var json = ServerLogin.Cipher.Decipher(reply) ?? "";
            // The account's name holds, whatever an older copy says.
            if (settings.RestoreFromJson(json)) settings.PlayerName = Preferences.Text(ProfileKeys.AccountName);
            new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
            AppManager.PurchaseTestTank();
        }
        settings.AddChangesOf(device);
        // After an absence the device has nothing new to tell.
        if (reply == "" && !IsReturnFromBackground) PostUserInfo();
        IsReturnFromBackground = false;
        AchievementController.Instance?.Setup();
        MenuManager.Instance?.RefreshScreen();
        StartManager.Instance?.EndUpgrades();
        TapPointerController.Instance?.ShowTapPointer();
        ChatManager.Instance?.Setup();
        StartManager.Instance?.TakeLanguage();
    }

    public void BackupAccount()
    {
        if (!IsReady) return;
        _isBackupDue = _isPostingAccountInfo; // what is on its way may lack what has just changed
        if (_isBackupDue) return;
        _isActiveBackupAccountDelayed = false;
        PostUserInfo();
    }

    /// <summary>Several purchases in a row make one upload.</summary>
    public void BackupAccountDelayed()
    {
        if (!IsReady || _isActiveBackupAccountDelayed) return;
        _isActiveBackupAccountDelayed = true;
        After(SecondsToCollect, () =>
        {
            if (_isActiveBackupAccountDelayed) BackupAccount();
            _isActiveBackupAccountDelayed = false;
        });
    }

    /// <summary>
    /// For whatever was cut on its way: the profile has it.
    /// While something is on order, the server's copy may have paid for it already.
    /// </summary>
    private void SendNews()
    {
        if (!IsReady || !IsBestBackupUploaded || _orders.Count > 0) return;
        if (UserSettings.Instance.daoManager.Changes != _changesSent) PostUserInfo();
    }

    private void PostUserInfo(Action? done = null, Action? failed = null)
    {
        if (!IsBestBackupUploaded)
        {
            Log("Post user info before GetNewBestBackup");
            return;
        }
        _isPostingAccountInfo = true;
        var changes = UserSettings.Instance.daoManager.Changes;
        PostParams form = new()
        {
            { "coins", UserSettings.Instance.Coins }, { "marketId", Market.Instance.IdToInt },
            { "cs", JsonSerializer.Serialize(UserSettings.Instance.ToBackEndDictionary()) },
        };
        Ask(Scripts.UploadUserData, form, reply =>
        {
            _isPostingAccountInfo = false;
            if (reply == "") _changesSent = changes;
            if (_isBackupDue) BackupAccount();
            done?.Invoke();
        }, () =>
        {
            _isPostingAccountInfo = false;
            failed?.Invoke();
        }, Transmission.Account);
    }
}
