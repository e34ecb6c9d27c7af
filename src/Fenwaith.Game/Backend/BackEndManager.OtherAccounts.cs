using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signs in to another account. The player keeps using the current account until that has succeeded, even if the game is closed in the
/// meantime.
/// </summary>
public sealed partial class BackEndManager
{
    private const double ComparisonTimeoutSeconds = 10;

    public void ChangeUser(string nick, string password) => SignInAs(nick, password, static reply =>
    {
        var panel = AccountPanelController.Instance;
        if (reply == Replies.NoSuchNick) panel?.SetLabelCreateAccount();
        else if (reply == Replies.WrongPassword) panel?.SetLabelWrongPassword();
        else panel?.SetLabelIsBanned();
    });

    /// <summary>
    /// Signs in with a new password that the player has chosen on another machine, or with a code from a mail. The account's name may have
    /// changed too.
    /// </summary>
    public void SignInAgain(string password) => SignInAs(AccountName, password,
        static _ => WindowManager.ShowWindowSystemMessage()?.SetLabelNewPasswordIsWrong(), movesProfile: true);

    /// <summary>Signs in to the account that has the player's lost name, and moves their current progress to that account.</summary>
    public void ClaimName(string nick, string password) =>
        SignInAs(nick, password, _ => WindowManager.ShowWindowSystemMessage()?.SetLabelWrongNamePassword(nick), movesProfile: true);

    /// <summary>Creates a new account and signs in to it.</summary>
    public void CreateAccount(string nick, string password)
    {
        if (!CanChangeUser()) return;
        IsChangeUser = true;
        PostCreateAccount(nick, password, () =>
        {
            IsChangeUser = false;
            AccountPanelController.Instance?.SwitchView(AccountPanelController.View.OtherAccount); // in case the sign-in fails
            ChangeUser(nick, password);
        }, () => CancelAccountSwitch(static () => AccountPanelController.Instance?.SetLabelIncorrectNick()), HandleNoConnection);
    }

    /// <param name="onRefused">Called with the server's reply if the sign-in fails.</param>
    /// <param name="movesProfile">
    /// Whether the current profile moves to the other account, because both accounts belong to the same player.
    /// </param>
    private void SignInAs(string nick, string password, Action<string> onRefused, bool movesProfile = false)
    {
        if (!RegexUtils.IsValidPassword(password))
        {
            onRefused(Replies.WrongPassword);
            return;
        }
        if (!CanChangeUser()) return;
        IsChangeUser = true;
        RequestLogIn(nick, password, reply =>
        {
            if (Login.Read(reply) is { } login) SwitchAccount(login, movesProfile);
            else if (reply == Replies.VersionTooOld)
                CancelAccountSwitch(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion());
            else if (reply is Replies.NoSuchNick or Replies.WrongPassword or Replies.Banned) CancelAccountSwitch(() => onRefused(reply));
            else HandleNoConnection();
        }, HandleNoConnection, () => CancelAccountSwitch(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyTries()));
    }

    private bool CanChangeUser()
    {
        // The player can't switch accounts while the server is processing an order. Orders from before a restart don't count until their
        // result is looked up.
        if (_unsentData.PendingOrders.TrueForAll(static order => order.Request == null)) return !IsChangeUser;
        WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection();
        return false;
    }

    /// <summary>Keeps the current account after the player couldn't sign in to another one.</summary>
    private void CancelAccountSwitch(Action showMessage)
    {
        IsChangeUser = false;
        showMessage();
    }

    private void HandleNoConnection() => CancelAccountSwitch(ShowNoConnection);

    /// <summary>
    /// Switches to another account. The profile is uploaded to the current account first. Then everything is switched in one step, so that
    /// a profile never ends up in the wrong account.
    /// </summary>
    private void SwitchAccount(Login login, bool movesProfile = false) => Begin(SwitchAfterUpload(login, movesProfile));

    private IEnumerator<Wait> SwitchAfterUpload(Login login, bool movesProfile)
    {
        var timeoutTime = Clock.Now + ComparisonTimeoutSeconds;
        while (State == LoginState.ComparingProfiles && Clock.Now < timeoutTime) yield return Wait.ForSeconds(0.1);
        if (!UserAccount.Instance.IsLogin) CompleteSwitch();
        else if (IsBestBackupUploaded) PostUserInfo(HandleUploadReply, HandleNoConnection);
        else HandleNoConnection();

        // If the player has continued on another machine, the server rejects the upload. In that case, warn them before they lose the
        // progress that they have made on this machine.
        void HandleUploadReply(string reply)
        {
            var isSameProfile = movesProfile || login.Nick == AccountName;
            if (reply != Replies.WrongSender || isSameProfile) CompleteSwitch();
            else RequestLogIn(AccountName, password: "", reason =>
            {
                if (reason is Replies.SignedInElsewhere or Replies.PasswordChanged) CancelAccountSwitch(() => SuspendSession(reason));
                else CompleteSwitch();
            }, HandleNoConnection);
        }

        void CompleteSwitch()
        {
            if (login.Nick != AccountName)
            {
                PlatoonController.ResetPlatoonInfo(shouldNotifyTeammate: true); // must be sent before the player's name changes
                UserSettings.Instance.daoManager.SaveBackupFile();
                if (!movesProfile) StartNewProfile();
                ClearLostName();
                UserAccount.ClearPlayerData();
            }
            login.ServiceLink?.Store();
            SignInWithNewSecret(login, hasOwnPassword: login.ServiceLink == null);
        }
    }

    /// <summary>
    /// Starts a new profile, but keeps the options that were set on this machine. If the account already has a profile, it's loaded later.
    /// </summary>
    private static void StartNewProfile()
    {
        var (profile, isSoundOn) = (UserSettings.Instance.daoManager, OptionsList.IsSoundOn);
        var keptOptions = ProfileKeys.Options.Where(profile.IsSet).Select(key => (Key: key, Text: profile.ReadString(key, ""))).ToList();
        profile.DeleteAll();
        OptionsList.SaveSoundEnabled(isSoundOn);
        UserSettings.Instance.SaveStartingValue();
        foreach (var (key, text) in keptOptions) profile.WriteString(key, text);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        GamePropertiesManager.RestorePrevious();
    }
}
