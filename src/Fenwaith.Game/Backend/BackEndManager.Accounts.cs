using Fenwaith.Net;

namespace Fenwaith.Game;

// Signing in, and changes to the player's account.
public sealed partial class BackEndManager
{
    public static bool IsServerTrusted => _session.IsServerTrusted;
    public static bool IsAutomaticLinkToSocial => _session.HasAcceptedLinkOffer;

    /// <summary>Whether the profile has been compared with the server's copy, so that it can be uploaded.</summary>
    public bool IsBestBackupUploaded => _session.IsProfileCompared;

    /// <summary>Whether the player is switching accounts or changing the password.</summary>
    public bool IsChangeUser => _requests.IsAccountChanging;

    /// <summary>Maximum time that the player has to sign in to a third-party service with the browser.</summary>
    public TimeSpan BrowserTimeout { get => _browser.Timeout; set => _browser.Timeout = value; }

    public static string GetAccountId() => _session.AccountId;
    public static bool WarnIfCannotPlay() => EndedSession.WarnIfCannotPlay();
    public static bool AskAboutLostName() => LostName.AskOwner();
    public static void ClearLostName() => LostName.Clear();

    /// <summary>Signs in, or creates an account at the first start.</summary>
    public void IsMigrated(bool isFirstStartEver) => _signIn.Start(isFirstStartEver);

    /// <summary>Creates a guest account.</summary>
    public void CreateAccountWithoutPanel() => _signIn.CreateGuestAccount();

    public void LoginWithPassword() => _signIn.SignIn();

    /// <summary>Signs in with a password instead of a third-party account.</summary>
    public void LogInEditor() => _signIn.SignIn();

    public void ContinueOnThisMachine() => _signIn.ContinueHere();
    public void RequestRefusalReason() => _signIn.AskWhyRefused();

    // The player's profile and the server's copy of it
    public void SyncWithBackend() => _profiles.Compare();
    public void CompareProfileAgain() => _profiles.CompareAgain();
    public void BackupAccount() => _profiles.Backup();
    public void BackupAccountDelayed() => _profiles.BackupLater();

    public void ChangeUser(string nick, string password) => _accounts.SignInWithPassword(
        nick, password, static refusal => AccountMessages.ShowRefusal(refusal, AccountMessages.ShowInPanel));

    /// <summary>
    /// Signs in with a new password that the player has chosen on another machine, or with a code from a mail. The account's name may have
    /// changed too.
    /// </summary>
    public void SignInAgain(string password) => _accounts.SignInWithPassword(
        _session.AccountName, password, static refusal => AccountMessages.ShowRefusal(
            refusal, static _ => WindowManager.ShowWindowSystemMessage()?.SetLabelNewPasswordIsWrong()), movesProfile: true);

    /// <summary>Signs in to the account that has the player's lost name, and moves their current progress to that account.</summary>
    public void ClaimName(string nick, string password) => _accounts.SignInWithPassword(
        nick, password, refusal => AccountMessages.ShowRefusal(
            refusal, _ => WindowManager.ShowWindowSystemMessage()?.SetLabelWrongNamePassword(nick)), movesProfile: true);

    /// <summary>Creates a new account and signs in to it.</summary>
    public void CreateAccount(string nick, string password) => _accounts.CreateAccount(nick, password,
        onCreated: () =>
        {
            AccountPanelController.Instance?.SwitchView(AccountPanelController.View.OtherAccount); // in case the sign-in fails
            ChangeUser(nick, password);
        },
        onNameRefused: static () => AccountPanelController.Instance?.SetLabelIncorrectNick(),
        onRefused: static refusal => AccountMessages.ShowRefusal(refusal, AccountMessages.ShowInPanel));

    /// <summary>Asks the player to confirm the name of a new account, if that name is free.</summary>
    public void ShowConfirmNick(string nick, string mail)
    {
        WindowManager.ShowWindowSystemMessage()?.SetLabelConnectingToServer();
        CheckNewAccount(nick, mail,
            onFree: () => WindowManager.ShowWindowSystemMessage()?.SetLabelConfirmNick(nick),
            onMailTaken: static () => WindowManager.ShowWindowSystemMessage()?.SetLabelDuplicateAccount());
    }

    public void CreateNewAccount(string nick, string password, string mail) =>
        CheckNewAccount(nick, mail, onFree: () => CreateAccount(nick, password), onMailTaken: () => CreateAccount(nick, password));

    private void CheckNewAccount(string nick, string mail, Action onFree, Action onMailTaken) => _accountChanges.CheckNewAccount(
        nick, mail, onFree, onMailTaken,
        onNickTaken: static () => WindowManager.ShowWindowSystemMessage()?.SetLabelNickExist(),
        onFailure: AccountMessages.ShowNoConnection);

    public void ForgotPassword(string nick, string mail) =>
        _accountChanges.RequestResetCode(nick, mail, result => AccountMessages.ShowResetCode(result, nick, mail));

    /// <summary>Sets a new password with the code from the mail, and signs in with that password.</summary>
    public void ResetPasswordWithCode(string nick, string mail, string code, string newPassword) =>
        _accountChanges.ResetPassword(nick, mail, code, newPassword, result =>
        {
            if (result != ChangeResult.Accepted) AccountMessages.ShowResetFailed(result, nick, mail, newPassword);
            else if (nick == _session.AccountName) SignInAgain(newPassword);
            else ChangeUser(nick, newPassword);
        });

    /// <param name="onAccepted">Called when the server has accepted the new password, before this machine signs in again.</param>
    public void ChangePassword(string newPassword, Action? onAccepted = null) => _accountChanges.ChangePassword(newPassword, result =>
    {
        if (result == ChangeResult.Accepted) onAccepted?.Invoke();
        else AccountMessages.ShowPasswordNotChanged(result);
    });

    public void ChangeEmail(string newEmail) => _accountChanges.ChangeMail(newEmail);
    public void SendUserInfo(string mail) => _accountChanges.AddMail(mail, AccountMessages.ShowAddedMail);
    public void ChangeNick(string newNick) => _nickChange.Order(newNick, isFree: false);
    public void ChangeNickFirst(string newNick) => _nickChange.Order(newNick, isFree: true);

    /// <summary>Whether the player has ordered something of this kind, and the server hasn't replied yet.</summary>
    internal static bool HasPendingOrder(Endpoint endpoint) => _session.UnsentData.HasPendingOrder(endpoint);

    // Third-party accounts
    public void SignInWithBrowser(ServiceAccount account, Action<bool, string> onFinished) => _browser.Start(account, onFinished);
    public void CancelSignIn() => _browser.Cancel();
    public void LoginToSocial(SocialId kind, Action<LinkedAccount> onSignedIn) => ServiceLinks.AskForSignIn(kind, onSignedIn);
    public void LoginToSocial(SocialId kind) => ServiceLinks.AskForSignIn(kind, _services.LinkOrOpen);
    public void LoginToGoogle() => LoginToSocial(SocialId.GooglePlay);
    public void LoginToIOS() => LoginToSocial(SocialId.GameCenter);
    public void LoginToBackEndSocial(LinkedAccount link) => _services.LinkOrOpen(link);
    public void MigrateToSocial(LinkedAccount link) => _services.LinkOrOfferSwitch(link);
    public void MigrateToSocialAutomatic(LinkedAccount link) => _services.LinkUnlessTaken(link);
    public void LinkToSocialAutomatic(LinkedAccount link) => _services.AcceptOffer(link);
    public void LogInWithSocial(LinkedAccount link) => _services.OpenLinkedAccount(link);
}
