namespace Fenwaith.Game;

/// <summary>Requests that are still to come, each in the file of its group.</summary>
public sealed partial class BackEndManager
{
    public void BackupAccount() => Missing();
    public void SyncWithBackend() => Missing();
    public void IsUserBanned() => Missing();
    public void BackEndAnalytics(string text) => Missing();
    public void BackupAccountDelayed() => Missing();
    public void ChangeNickFirst(string newNick) => Missing();
    public void SendUserInfo() => Missing();
    public void ChangeNick(string newNick) => Missing();
    public void ChangePassword(string newPassword) => Missing();
    public void CreateAccount(string nick, string password) => Missing();
    public void LoginToBackEndSocial(SocialId socialId) => Missing();

    /// <summary>Signs in as somebody else. The profile goes to its own account first, and is replaced only when the new login is through.</summary>
    public void ChangeUser(string nick, string password) => Missing();
    public void LoginWithPassword(string nick, string password, string mail) => Missing();

    public void IsMigrated(bool isFirstStartEver) => Missing();
    public void GetLastVersion() => Missing();
    public void UploadNews() => Missing();
    public void ReadBackendMessage() => Missing();

    private static void Missing([System.Runtime.CompilerServices.CallerMemberName] string member = "") => StillToCome.Tell(nameof(BackEndManager), member);
}
