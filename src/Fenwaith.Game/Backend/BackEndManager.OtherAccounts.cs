using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signing in to another account. The player keeps the current one until that has succeeded, whatever happens to the game meanwhile.
/// </summary>
public sealed partial class BackEndManager
{
    private const double MaxComparisonSeconds = 10;

    public void ChangeUser(string nick, string password) => SignInAs(nick, password, static reply =>
    {
        var panel = AccountPanelController.Instance;
        if (reply == Answers.NoSuchNick) panel?.SetLabelCreateAccount();
        else if (reply == Answers.WrongPassword) panel?.SetLabelWrongPassword();
        else panel?.SetLabelIsBanned();
    });

    /// <summary>Signs in with the password that the player has chosen on another machine. The account may have a new name, too.</summary>
    public void SignInAgain(string password) => SignInAs(AccountName, password,
        static _ => WindowManager.ShowWindowSystemMessage()?.SetLabelNewPasswordIsWrong(), takesProfile: true);

    /// <summary>Signs in to the account whose name the player had lost, and takes along what they have earned here.</summary>
    public void ClaimName(string nick, string password) =>
        SignInAs(nick, password, _ => WindowManager.ShowWindowSystemMessage()?.SetLabelNameIsNotYours(nick), takesProfile: true);

    /// <summary>Creates a new account and signs in to it.</summary>
    public void CreateAccount(string nick, string password)
    {
        if (!CanChangeUser()) return;
        IsChangeUser = true;
        PostCreateAccount(nick, password, () =>
        {
            IsChangeUser = false;
            AccountPanelController.Instance?.Switch(AccountPanelController.View.OtherAccount); // the account exists now, for a second try
            ChangeUser(nick, password);
        }, () => CancelSwitch(static () => AccountPanelController.Instance?.SetLabelIncorrectNick()), HandleNoConnection);
    }

    /// <param name="refused">Called with the server's reply.</param>
    /// <param name="takesProfile">Whether the current profile moves to that account, as both belong to the same player.</param>
    private void SignInAs(string nick, string password, Action<string> refused, bool takesProfile = false)
    {
        if (!RegexUtils.IsValidPassword(password))
        {
            refused(Answers.WrongPassword);
            return;
        }
        if (!CanChangeUser()) return;
        IsChangeUser = true;
        RequestLogIn(nick, password, reply =>
        {
            if (Login.Read(reply) is { } login) SwitchAccount(login, takesProfile);
            else if (reply == Answers.VersionTooOld) CancelSwitch(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion());
            else if (reply is Answers.NoSuchNick or Answers.WrongPassword or Answers.Banned) CancelSwitch(() => refused(reply));
            else HandleNoConnection();
        }, HandleNoConnection, () => CancelSwitch(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyTries()));
    }

    private bool CanChangeUser()
    {
        // Open orders belong to the current account. One from before a restart doesn't count: it only waits for a sign-in.
        if (_unsent.Orders.TrueForAll(static order => order.Request == null)) return !IsChangeUser;
        WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection();
        return false;
    }

    /// <summary>Called when the sign-in to another account has failed: the player keeps the current one.</summary>
    private void CancelSwitch(Action tell)
    {
        IsChangeUser = false;
        tell();
    }

    private void HandleNoConnection() => CancelSwitch(ShowNoConnection);

    /// <summary>
    /// Uploads the profile to its own account first. Then everything changes at once, so that no profile ever gets into another account.
    /// </summary>
    private void SwitchAccount(Login login, bool takesProfile = false) => Begin(SwitchWhenSaved(login, takesProfile));

    private IEnumerator<Wait> SwitchWhenSaved(Login login, bool takesProfile)
    {
        var end = Clock.Now + MaxComparisonSeconds;
        while (State == LoginState.Comparing && Clock.Now < end) yield return Wait.Seconds(0.1);
        if (!UserAccount.Instance.IsLogin) Leave();
        else if (IsBestBackupUploaded) PostUserInfo(Answered, HandleNoConnection);
        else HandleNoConnection();

        // If the player has continued on another machine, the server refuses what they have earned here since. They are told before they
        // lose it.
        void Answered(string reply)
        {
            var keepsProfile = takesProfile || login.Nick == AccountName;
            if (reply != Answers.WrongSender || keepsProfile) Leave();
            else RequestLogIn(AccountName, password: "", reason =>
            {
                if (reason is Answers.SignedInElsewhere or Answers.PasswordChanged) CancelSwitch(() => SuspendSession(reason));
                else Leave();
            }, HandleNoConnection);
        }

        void Leave()
        {
            if (login.Nick != AccountName)
            {
                PlatoonController.ResetPlatoonInfo(tellsMate: true); // while the server still knows the sender
                UserSettings.Instance.daoManager.SaveCopy();
                if (!takesProfile) StartNewProfile();
                ClearLostName();
                UserAccount.Leave();
            }
            login.By?.Store();
            Enter(login, hasOwnPassword: login.By == null);
        }
    }

    /// <summary>Starts a new profile, but keeps the options set on this machine. An account that has a profile brings its own.</summary>
    private static void StartNewProfile()
    {
        var (store, isSoundOn) = (UserSettings.Instance.daoManager, OptionsList.IsSoundOn);
        var kept = ProfileKeys.Options.Where(store.IsSet).Select(key => (Key: key, Text: store.ReadString(key, ""))).ToList();
        store.DeleteAll();
        OptionsList.SaveSoundEnabled(isSoundOn);
        UserSettings.Instance.SaveStartingValue();
        foreach (var (key, text) in kept) store.WriteString(key, text);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        GamePropertiesManager.RestorePrevious();
    }
}
