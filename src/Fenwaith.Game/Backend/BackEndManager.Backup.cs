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

    private Routine? _collects;

    /// <summary>After each login, and after a long absence.</summary>
    public void SyncWithBackend()
    {
        if (State != LoginState.Comparing || _unheard.Orders.Count > 0 || IsAsking(Scripts.IsBetterBackup)) return;
        var (settings, device) = (UserSettings.Instance, NameDevice());
        Ask(Scripts.IsBetterBackup, new(device)
        {
            { "rabl", settings.Vasks }, { "unsi", settings.Coins }, { "goldunsi", settings.Golds }, { "uesa", settings.XP },
            { "prt", TankManager.Instance.PurchasedTanks }, { "weapons", WeaponManager.Instance.PurchasedWeapons },
            { "tupg", TankManager.Instance.GetAllUpgrades() }, { "wupg", WeaponManager.Instance.GetAllUpgrades() },
            { "platbat", settings.PlatinumBattles }, { "has", settings.ChangesOf },
        }, reply => Compared(reply, device), repeat: Transmission.BestBackup);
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

    /// <summary>The player may have gone on at another device. In a battle this waits for the next scene.</summary>
    public void CompareAgain()
    {
        if (IsChangeUser) return; // the next account compares its own
        FallBehind();
        if (MenuManager.Instance != null) SyncWithBackend();
    }

    private static void FallBehind()
    {
        if (State == LoginState.Login) State = LoginState.Comparing;
    }

    /// <param name="device">
    /// What this device calls itself from now on. When the answer gets lost, nothing was ever changed under that name.
    /// </param>
    private void Compared(string reply, string device)
    {
        if (State != LoginState.Comparing) return; // he has gone on elsewhere meanwhile
        State = LoginState.Login;
        _device = device;
        var settings = UserSettings.Instance;
        var hasNews = _unheard.HasProfile;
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
        if (reply == "" && hasNews) PostUserInfo();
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
        if (IsAsking(Scripts.UploadUserData))
        {
            _unheard.Add(Transmission.Account); // what is on its way may lack what has just changed
            return;
        }
        _collects?.Stop();
        PostUserInfo();
    }

    /// <summary>Several purchases in a row make one upload.</summary>
    public void BackupAccountDelayed()
    {
        if (IsReady && _collects is not { IsFinished: false }) _collects = After(SecondsToCollect, BackupAccount);
    }

    /// <summary>For whatever was cut on its way: the profile has it.</summary>
    private void SendNews()
    {
        if (IsBestBackupUploaded && _unheard is { Orders.Count: 0, HasProfile: true }) PostUserInfo();
    }

    private void PostUserInfo(Action<string>? answered = null, Action? failed = null)
    {
        if (!IsBestBackupUploaded)
        {
            Log("Post user info before GetNewBestBackup");
            return;
        }
        var changes = UserSettings.Instance.daoManager.Changes;
        PostParams form = new()
        {
            { "coins", UserSettings.Instance.Coins }, { "marketId", Market.Instance.IdToInt },
            { "cs", JsonSerializer.Serialize(UserSettings.Instance.ToBackEndDictionary()) },
        };
        Ask(Scripts.UploadUserData, form, reply =>
        {
            if (reply == "") _unheard.ProfileTaken(changes);
            answered?.Invoke(reply);
        }, failed, Transmission.Account);
    }
}
