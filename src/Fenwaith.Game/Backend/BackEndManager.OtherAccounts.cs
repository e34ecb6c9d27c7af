using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signs in to another account. The player keeps using the current account until that has succeeded, even if the game is closed in the
/// meantime.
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

    /// <summary>
    /// Signs in with a new password that the player has chosen on another machine, or with a code from a mail. The account's name may have
    /// changed too.
    /// </summary>
    public void SignInAgain(string password) => SignInAs(AccountName, password,
        static _ => WindowManager.ShowWindowSystemMessage()?.SetLabelNewPasswordIsWrong(), takesProfile: true);

    /// <summary>Signs in to the account that has the player's lost name, and moves their current progress to that account.</summary>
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
            AccountPanelController.Instance?.SwitchView(AccountPanelController.View.OtherAccount); // so that the player can retry
            ChangeUser(nick, password);
        }, () => CancelSwitch(static () => AccountPanelController.Instance?.SetLabelIncorrectNick()), HandleNoConnection);
    }

    /// <param name="refused">Called with the server's reply if the sign-in fails.</param>
    /// <param name="takesProfile">
    /// Whether the current profile moves to the other account, because both accounts belong to the same player.
    /// </param>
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
            else if (reply == Answers.VersionTooOld)
                CancelSwitch(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion());
            else if (reply is Answers.NoSuchNick or Answers.WrongPassword or Answers.Banned) CancelSwitch(() => refused(reply));
            else HandleNoConnection();
        }, HandleNoConnection, () => CancelSwitch(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyTries()));
    }

    private bool CanChangeUser()
    {
        // Pending orders belong to the current account. Orders from before a restart don't count, because they are looked up after the next
        // sign-in.
        if (_unsent.Orders.TrueForAll(static order => order.Request == null)) return !IsChangeUser;
        WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection();
        return false;
    }

    /// <summary>Keeps the current account after the player couldn't sign in to another one.</summary>
    private void CancelSwitch(Action tell)
    {
        IsChangeUser = false;
        tell();
    }

    private void HandleNoConnection() => CancelSwitch(ShowNoConnection);

    /// <summary>
    /// Switches to another account. The profile is uploaded to the current account first. Then everything is switched in one step, so that
    /// a profile never ends up in the wrong account.
    /// </summary>
    private void SwitchAccount(Login login, bool takesProfile = false) => Begin(SwitchWhenSaved(login, takesProfile));

    private IEnumerator<Wait> SwitchWhenSaved(Login login, bool takesProfile)
    {
        var end = Clock.Now + MaxComparisonSeconds;
        while (State == LoginState.Comparing && Clock.Now < end) yield return Wait.Seconds(0.1);
        if (!UserAccount.Instance.IsLogin) Leave();
        else if (IsBestBackupUploaded) PostUserInfo(Answered, HandleNoConnection);
        else HandleNoConnection();

        // If the player has continued on another machine, the server rejects the upload. In that case, warn them before they lose the
        // progress that they have made on this machine.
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
                PlatoonController.ResetPlatoonInfo(tellsMate: true); // while the server still knows which player sends this
                UserSettings.Instance.daoManager.SaveCopy();
                if (!takesProfile) StartNewProfile();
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
