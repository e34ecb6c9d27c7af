using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signing in as somebody else. Until that is through the player stays who he is, whatever happens to the game meanwhile.
/// </summary>
public sealed partial class BackEndManager
{
    private const double SecondsToCompare = 10;

    public void ChangeUser(string nick, string password) => SignInAs(nick, password, static reply =>
    {
        var panel = AccountPanelController.Instance;
        if (reply == Answers.NoSuchNick) panel?.SetLabelCreateAccount();
        else if (reply == Answers.WrongPassword) panel?.SetLabelWrongPassword();
        else panel?.SetLabelIsBanned();
    });

    /// <summary>With the password that the player has chosen elsewhere, and perhaps another name with it.</summary>
    public void SignInAgain(string password) => SignInAs(AccountName, password,
        static _ => WindowManager.ShowWindowSystemMessage()?.SetLabelNewPasswordIsWrong(), takesProfile: true);

    /// <summary>The name that he couldn't take along is his after all, so what he has played here goes with him.</summary>
    public void ClaimName(string nick, string password) =>
        SignInAs(nick, password, _ => WindowManager.ShowWindowSystemMessage()?.SetLabelNameIsNotYours(nick), takesProfile: true);

    /// <summary>Begins anew under a name that nobody has.</summary>
    public void CreateAccount(string nick, string password)
    {
        if (!MayChangeUser()) return;
        IsChangeUser = true;
        PostCreateAccount(nick, password, () =>
        {
            IsChangeUser = false;
            AccountPanelController.Instance?.Switch(AccountPanelController.View.OtherAccount); // a second try finds it there
            ChangeUser(nick, password);
        }, () => Stay(static () => AccountPanelController.Instance?.SetLabelIncorrectNick()), StayOffline);
    }

    /// <param name="refused">Gets the server's word.</param>
    /// <param name="takesProfile">It is the same player.</param>
    private void SignInAs(string nick, string password, Action<string> refused, bool takesProfile = false)
    {
        if (!RegexUtils.IsValidPassword(password))
        {
            refused(Answers.WrongPassword);
            return;
        }
        if (!MayChangeUser()) return;
        IsChangeUser = true;
        AskToLogIn(nick, password, reply =>
        {
            if (Login.Read(reply) is { } login) LeaveFor(login, takesProfile);
            else if (reply == Answers.TooOld) Stay(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion());
            else if (reply is Answers.NoSuchNick or Answers.WrongPassword or Answers.Banned) Stay(() => refused(reply));
            else StayOffline();
        }, StayOffline, () => Stay(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyTries()));
    }

    private bool MayChangeUser()
    {
        // What is ordered belongs to this account. But one from before the start waits until somebody is signed in.
        if (_unheard.Orders.TrueForAll(static order => order.Request == null)) return !IsChangeUser;
        WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection();
        return false;
    }

    /// <summary>Nothing came of another login.</summary>
    private void Stay(Action tell)
    {
        IsChangeUser = false;
        tell();
    }

    private void StayOffline() => Stay(TellNoConnection);

    /// <summary>
    /// The profile goes to its own account first. Then everything changes in one moment,
    /// so that no profile ever reaches another's account.
    /// </summary>
    private void LeaveFor(Login login, bool takesProfile = false) => Begin(LeaveWhenSaved(login, takesProfile));

    private IEnumerator<Wait> LeaveWhenSaved(Login login, bool takesProfile)
    {
        var end = Clock.Now + SecondsToCompare;
        while (State == LoginState.Comparing && Clock.Now < end) yield return Wait.Seconds(0.1);
        if (!UserAccount.Instance.IsLogin) Leave();
        else if (IsBestBackupUploaded) PostUserInfo(Answered, StayOffline);
        else StayOffline();

        // Where he has gone on elsewhere, the server refuses what he has earned here since. He reads that before he gives it up.
        void Answered(string reply)
        {
            var keepsProfile = takesProfile || login.Nick == AccountName;
            if (reply != Answers.NotThisNick || keepsProfile) Leave();
            else AskToLogIn(AccountName, password: "", reason =>
            {
                if (reason is Answers.Elsewhere or Answers.NewPassword) Stay(() => LeaveTo(reason));
                else Leave();
            }, StayOffline);
        }

        void Leave()
        {
            if (login.Nick != AccountName)
            {
                PlatoonController.ResetPlatoonInfo(tellsMate: true); // as long as the server knows who says it
                UserSettings.Instance.daoManager.KeepCopy();
                if (!takesProfile) BeginProfile();
                ForgetLostName();
                UserAccount.Leave();
            }
            login.By?.Store();
            Enter(login, hasOwnPassword: login.By == null);
        }
    }

    /// <summary>What was set at this machine stays, whoever plays. An account that has a profile brings its own.</summary>
    private static void BeginProfile()
    {
        var (store, isSoundOn) = (UserSettings.Instance.daoManager, OptionsList.IsSoundOn);
        var kept = ProfileKeys.Options.Where(store.IsSet).Select(key => (Key: key, Text: store.ReadString(key, ""))).ToList();
        store.DeleteAll();
        OptionsList.KeepSound(isSoundOn);
        UserSettings.Instance.SaveStartingValue();
        foreach (var (key, text) in kept) store.WriteString(key, text);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        GamePropertiesManager.RestorePrevious();
    }
}
