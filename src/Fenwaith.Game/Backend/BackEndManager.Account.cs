using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signing in. The first start makes an account by itself, and nobody waits for it: what is earned meanwhile belongs to the account that
/// is made. A profile is replaced only when the player signs in as somebody else.
/// </summary>
public sealed partial class BackEndManager
{
    private const int LettersOfPassword = 12;
    private const double SecondsToNextTry = 5;

    // A login goes on in the next scene when a change of scene has cut it.
    private static bool _isSigningIn;
    private bool _hasBegun;
    private (string Nick, string Password)? _before;

    /// <summary>The start-up's login.</summary>
    public void IsMigrated(bool isFirstStartEver)
    {
        if (!GameServer.HasWeb || UserAccount.Instance.IsLogin || _hasBegun) return;
        (_isSigningIn, _hasBegun) = (true, true);
        if (isFirstStartEver || Preferences.Text(ProfileKeys.AccountName) == "" || GetAccountId() == "") CreateAccountWithoutPanel();
        else LoginWithPassword();
    }

    /// <summary>Name, password and the name on the screen always change together.</summary>
    private static void StoreLogin(string nick, string password, string mail = "")
    {
        AppManager.IsFirstStartEver = false; // a login that a change of scene cuts goes on with this name
        Preferences.Set(ProfileKeys.AccountName, nick);
        Preferences.Set(ProfileKeys.Mail, mail);
        Secrets.Set(ProfileKeys.Password, password);
        UserSettings.Instance.PlayerName = nick;
    }

    /// <summary>A guest, under the name that the player has already if nobody else has it.</summary>
    public void CreateAccountWithoutPanel()
    {
        var known = UserSettings.Instance.PlayerName;
        FindFreeNick(RegexUtils.IsValidCapitalNick(known) ? known : new UserName().CreateNickName());
    }

    private void FindFreeNick(string nick)
    {
        Log("Get new nick: " + nick);
        Ask(Scripts.IsExistNick, new() { { "nick", nick } }, reply =>
        {
            if (reply == Answers.False) Register(nick, StringUtils.RandomPassword(LettersOfPassword));
            else if (reply == Answers.True) FindFreeNick(new UserName().CreateNickName());
            else TryAgain();
        }, TryAgain);
    }

    private void TryAgain()
    {
        _hasBegun = false;
        After(SecondsToNextTry, () => IsMigrated(AppManager.IsFirstStartEver));
    }

    /// <summary>Stored before it is sent: if the answer gets lost, the next login finds the account or makes it.</summary>
    private void Register(string nick, string password)
    {
        StoreLogin(nick, password);
        PostCreateAccount(nick, password, TryAgain);
    }

    private void PostCreateAccount(string nick, string password, Action failed) =>
        Ask(Scripts.CreateAccount, new() { { "ni", nick }, { "psw", password }, { "sNick", Preferences.Text(ProfileKeys.SocialName, "not name") } }, reply =>
        {
            if (reply == Answers.True) PostLogIn();
            else if (reply == Answers.BannedDevice) BringBackUser(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned());
            else failed();
        }, failed);

    public void LoginWithPassword() => PostLogIn();

    private void PostLogIn()
    {
        if (UserAccount.Instance.IsLogin) return;
        GetGameProperties(viewBackendMessage: !IsChangeUser);
        Log("Login:" + Preferences.Text(ProfileKeys.AccountName));
        Ask(Scripts.LogIn, new() { { "sys", Environment.OSVersion.VersionString }, { "des", Device.Model }, { "gpu", Device.GraphicsName } }, SignedIn, () =>
        {
            if (IsChangeUser) BringBackUser(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection());
            else TryAgain();
        });
    }

    private void SignedIn(string reply)
    {
        Log("LogIn results.text: " + reply);
        switch (reply)
        {
            case Answers.Ok:
                TakeOver();
                break;
            case Answers.NoSuchNick when IsChangeUser:
                BringBackUser(static () => AccountPanelController.Instance?.SetLabelCreateAccount());
                break;
            case Answers.WrongPassword when IsChangeUser:
                BringBackUser(static () => AccountPanelController.Instance?.SetLabelWrongPassword());
                break;
            case Answers.Banned when IsChangeUser:
                BringBackUser(static () => AccountPanelController.Instance?.SetLabelIsBanned());
                break;
            case Answers.NoSuchNick: // a new server, or an answer that got lost: the player is known here from now on
                PostCreateAccount(Preferences.Text(ProfileKeys.AccountName), GetAccountId(), TryAgain);
                break;
            case Answers.WrongPassword: // somebody else has the name on this server
                UserSettings.Instance.daoManager.KeepCopy();
                FindFreeNick(new UserName().CreateNickName());
                break;
            case Answers.Banned:
                UserAccount.Instance.loginState = LoginState.CheaterEnd;
                MenuManager.Instance?.SetAsBan();
                WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned();
                break;
            case var info when info.Split(' ') is [Answers.Info, var nick, var password, ..]: // the player was renamed at another device
                Preferences.Set(ProfileKeys.AccountName, nick);
                Secrets.Set(ProfileKeys.Password, password);
                PostLogIn();
                break;
            case Answers.TooOld:
                UserAccount.Instance.loginState = LoginState.VersionEnd;
                BringBackUser(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion());
                break;
        }
    }

    private void TakeOver()
    {
        var (nick, password, mail) = (Preferences.Text(ProfileKeys.AccountName), GetAccountId(), Preferences.Text(ProfileKeys.Mail));
        if (IsChangeUser)
        {
            UserSettings.Instance.daoManager.KeepCopy();
            UserSettings.Instance.daoManager.DeleteAll();
            UserSettings.Instance.SaveStartingValue();
            new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
            StoreLogin(nick, password, mail);
            GamePropertiesManager.RestorePrevious();
        }
        (IsChangeUser, _before, _isSigningIn) = (false, null, false);
        UserSettings.Instance.PlayerName = nick;
        UserAccount.Instance.loginState = LoginState.Login;
        UserAccount.Instance.SignInAsGuest();
        AccountPanelController.Instance?.CloseAccountPanel();
        GetLastVersion();
    }

    // ---- another account ----

    /// <summary>Signs in as somebody else. The profile goes to its own account first, and is replaced only when the new login is through.</summary>
    public void ChangeUser(string nick, string password) => LeaveUser(nick, password, PostLogIn);

    /// <summary>Begins anew under a name that nobody has.</summary>
    public void CreateAccount(string nick, string password) => LeaveUser(nick, password, () =>
        PostCreateAccount(nick, password, () => BringBackUser(static () => AccountPanelController.Instance?.SetLabelIncorrectNick())));

    private void LeaveUser(string nick, string password, Action then)
    {
        if (IsChangeUser) return;
        IsChangeUser = true;
        var before = (Preferences.Text(ProfileKeys.AccountName), GetAccountId());
        if (_isReady && IsBestBackupUploaded) PostUserInfo(Leave, () => BringBackUser(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection()));
        else Leave();

        void Leave()
        {
            _before = before;
            (UserAccount.Instance.IsLogin, IsBestBackupUploaded) = (false, false);
            Preferences.Set(ProfileKeys.AccountName, nick);
            Secrets.Set(ProfileKeys.Password, password);
            then();
        }
    }

    /// <summary>Nothing came of another login, if there was one: the player is again who he was.</summary>
    private void BringBackUser(Action tell)
    {
        if (_before is var (nick, password))
        {
            Preferences.Set(ProfileKeys.AccountName, nick);
            Secrets.Set(ProfileKeys.Password, password);
            (UserAccount.Instance.IsLogin, IsBestBackupUploaded) = (_isReady, _isReady);
        }
        (IsChangeUser, _before) = (false, null);
        tell();
    }

    public void LoginToBackEndSocial(SocialId socialId) => Ask(Scripts.MigrateToGoogle,
        new() { { "acty", (int)socialId }, { "goog", UserSettings.Instance.SocialAccountId }, { "sNick", Preferences.Text(ProfileKeys.SocialName) } }, static reply =>
        {
            if (reply == Answers.Ok) return;
            UserSettings.Instance.SocialAccountId = "";
            WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialAlreadyConnected();
        });
}
