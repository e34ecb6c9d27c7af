using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Keeps the player's profile and the server's copy of it in step: the better one wins.</summary>
public sealed partial class BackEndManager
{
    private const double SecondsToCollect = 5;

    private bool _isPostingAccountInfo, _isActiveBackupAccountDelayed, _isComparing, _isBackupDue;

    /// <summary>After each login, and after a long absence.</summary>
    public void SyncWithBackend()
    {
        if (IsBestBackupUploaded || _isComparing || _orders.Count > 0) return; // the server's profile may have paid for an order already
        _isComparing = true;
        var settings = UserSettings.Instance;
        var hasNone = settings.daoManager.IsNew && UserManager.Instance.HasNothing; // a new player, or the profile's file was lost
        Ask(Scripts.IsBetterBackup, hasNone ? LessThanAny() : new()
        {
            { "rabl", settings.Vasks }, { "unsi", settings.Coins }, { "goldunsi", settings.Golds }, { "uesa", settings.XP },
            { "prt", TankManager.Instance.PurchasedTanks }, { "weapons", WeaponManager.Instance.PurchasedWeapons },
            { "tupg", TankManager.Instance.GetAllUpgrades() }, { "wupg", WeaponManager.Instance.GetAllUpgrades() }, { "platbat", settings.PlatinumBattles },
        }, Compared, () => _isComparing = false, Transmission.BestBackup);
    }

    private static HttpRequest AskForProfile() => Post(Scripts.IsBetterBackup, LessThanAny());

    /// <summary>Any profile is better than this one, so the answer is that on the server.</summary>
    private static PostParams LessThanAny()
    {
        PostParams form = [];
        foreach (var field in Scripts.IsBetterBackup.Fields.Where(static field => field.Kind == FieldKind.Whole)) form.Add(field.Name, -1);
        return form;
    }

    /// <summary>The player has gone on at another device. In a battle this waits for the next scene.</summary>
    private void CompareAgain()
    {
        if (!IsBestBackupUploaded || IsChangeUser) return; // the next account compares its own
        IsBestBackupUploaded = false;
        if (MenuManager.Instance != null) SyncWithBackend();
    }

    private void Compared(string reply)
    {
        (_isComparing, IsBestBackupUploaded) = (false, true);
        if (reply != "")
        {
            UserSettings.Instance.daoManager.KeepCopy();
            var json = ServerLogin.Cipher.Decipher(reply) ?? "";
            // The account's name holds, whatever an older copy says.
            if (UserSettings.Instance.RestoreFromJson(json)) UserSettings.Instance.PlayerName = Preferences.Text(ProfileKeys.AccountName);
            new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
            AppManager.PurchaseTestTank();
        }
        // After an absence the device has nothing new to tell.
        if (!IsReturnFromBackground) PostUserInfo();
        IsReturnFromBackground = false;
        AchievementController.Instance?.Setup();
        MenuManager.Instance?.RefreshScreen();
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

    private void PostUserInfo(Action? done = null, Action? failed = null)
    {
        if (!IsBestBackupUploaded)
        {
            Log("Post user info before GetNewBestBackup");
            return;
        }
        _isPostingAccountInfo = true;
        PostParams form = new()
        {
            { "coins", UserSettings.Instance.Coins }, { "marketId", Market.Instance.IdToInt }, { "cs", JsonSerializer.Serialize(UserSettings.Instance.ToBackEndDictionary()) },
        };
        Ask(Scripts.UploadUserData, form, _ =>
        {
            _isPostingAccountInfo = false;
            if (_isBackupDue) BackupAccount();
            done?.Invoke();
        }, () =>
        {
            _isPostingAccountInfo = false;
            failed?.Invoke();
        }, Transmission.Account);
    }
}
