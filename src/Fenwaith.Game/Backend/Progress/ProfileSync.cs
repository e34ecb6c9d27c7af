using System.Text.Json;
using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>
/// Keeps the player's profile and the server's copy of it in sync. The profile with more progress wins. If their progress is equal, the
/// newer one wins. The server remembers which device last changed its copy, and the profile lists all devices whose changes it contains. If
/// the device isn't in that list, the server's copy contains changes that the profile lacks.
/// </summary>
internal sealed class ProfileSync(ServerRequests requests, ServerSession session, UserSettings profile)
{
    private const double BackupDelaySeconds = 5;

    private Routine? _delayedBackup;

    private bool HasUnsentChanges => session.UnsentData.IsProfileUnsent(profile.daoManager.ChangeCount);

    /// <summary>Raised when the profile has been compared with the server's copy, which may have replaced it.</summary>
    public event Action? Compared;

    /// <summary>Compares the profile with the server's copy. Called after each sign-in and after a long absence.</summary>
    public void Compare()
    {
        if (session.State != LoginState.ComparingProfiles || session.UnsentData.PendingOrders.Count > 0) return;
        if (requests.IsPending(Endpoints.IsBetterBackup)) return;
        var deviceName = ServerSession.CreateDeviceName();
        requests.Start(Endpoints.IsBetterBackup, new(deviceName)
        {
            { "rabl", profile.Vasks }, { "unsi", profile.Coins }, { "goldunsi", profile.Golds }, { "uesa", profile.XP },
            { "prt", profile.OwnedVehicles.Count }, { "weapons", profile.OwnedWeapons.Count },
            { "tupg", profile.OwnedVehicles.SumUpgradeLevels() }, { "wupg", profile.OwnedWeapons.SumUpgradeLevels() },
            { "platbat", profile.PlatinumBattles }, { "has", profile.IncludedDeviceNames },
        }, reply => HandleComparison(reply, deviceName), retryType: RetryableRequest.BestBackup);
    }

    /// <summary>
    /// Compares the profile with the server's copy again, because the player may have continued on another device. Outside the menu, the
    /// comparison is postponed until the next scene starts.
    /// </summary>
    public void CompareAgain()
    {
        if (requests.IsAccountChanging) return; // the profile of the new account will be compared anyway
        RequireComparison();
        CompareInMenu();
    }

    /// <summary>Compares the profile now if the player is in the menu. Elsewhere, the next scene does this.</summary>
    public void CompareInMenu()
    {
        if (MenuManager.Instance != null) Compare();
    }

    /// <summary>Blocks uploads of the profile until it has been compared again.</summary>
    public void RequireComparison()
    {
        if (session.State == LoginState.Login) session.State = LoginState.ComparingProfiles;
    }

    /// <param name="deviceName">The device name used for the comparison. It becomes this device's name now that the server has
    /// replied.</param>
    private void HandleComparison(string reply, string deviceName)
    {
        if (session.State != LoginState.ComparingProfiles) return; // the player has since signed in again or been signed out
        session.State = LoginState.Login;
        session.DeviceName = deviceName;
        var hasUnsentChanges = HasUnsentChanges;
        if (reply != "")
        {
            profile.daoManager.SaveBackupFile();
            var json = ServerLogin.Cipher.Decrypt(reply) ?? "";
            // An old copy may contain a former name of the player, so use the account's current one.
            if (profile.Backup.TryRestore(json)) profile.PlayerName = session.AccountName;
            profile.OwnedVehicles.Add(Tanks.StarterId);
        }
        profile.AddIncludedDeviceName(deviceName);
        if (reply == "" && hasUnsentChanges) Upload();
        Compared?.Invoke();
    }

    /// <summary>Uploads the profile now, or after the current upload.</summary>
    public void Backup()
    {
        if (!session.IsSignedIn) return;
        if (requests.IsPending(Endpoints.UploadUserData))
        {
            session.UnsentData.Add(RetryableRequest.Account); // the current upload may not include the latest changes
            return;
        }
        _delayedBackup?.Stop();
        Upload();
    }

    /// <summary>Uploads the profile after a few seconds, so that several purchases in a row need only one upload.</summary>
    public void BackupLater()
    {
        var isScheduled = _delayedBackup is { IsFinished: false };
        if (session.IsSignedIn && !isScheduled) _delayedBackup = requests.RunAfter(BackupDelaySeconds, Backup);
    }

    /// <summary>Uploads the profile if it has changed since the server last accepted it.</summary>
    public void UploadChanges()
    {
        if (session is { IsProfileCompared: true, UnsentData.PendingOrders.Count: 0 } && HasUnsentChanges) Upload();
    }

    public void Upload(Action<string>? onReply = null, Action? onFailure = null)
    {
        if (!session.IsProfileCompared)
        {
            requests.Log("Post user info before GetNewBestBackup");
            return;
        }
        var changeCount = profile.daoManager.ChangeCount;
        PostParams form = new()
        {
            { "coins", profile.Coins }, { "marketId", Market.Instance.IdToInt },
            { "cs", JsonSerializer.Serialize(profile.Backup.Create()) },
        };
        requests.Start(Endpoints.UploadUserData, form, reply =>
        {
            if (reply == "") session.UnsentData.MarkProfileSent(changeCount);
            onReply?.Invoke(reply);
        }, onFailure, RetryableRequest.Account);
    }
}
