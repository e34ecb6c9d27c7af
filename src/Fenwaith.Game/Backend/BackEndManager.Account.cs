using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signing in. The first start makes an account by itself, and nobody waits for it: what is earned meanwhile belongs to the account that
/// is made. A password is kept only until the server has given this machine a secret for it; see <see cref="ServerLogin"/>.
/// </summary>
public sealed partial class BackEndManager
{
    private const int LettersOfPassword = 12;
    private const double SecondsToNextTry = 5;

    // A login goes on in the next scene when a change of scene has cut it.
    private static bool _isSigningIn;

    /// <summary>Another machine plays, or the password is a new one: nothing more is sent in this account's name until the player has signed in again.</summary>
    private static bool _isOut;
    private bool _hasBegun, _isAskingWhy;

    /// <summary>What is to bring this machine its secret.</summary>
    private static string Password
    {
        get => Secrets.Text(ProfileKeys.Password);
        set => Secrets.Set(ProfileKeys.Password, value);
    }

    /// <summary>What this machine comes with: a password that is new here, or none if it has its secret.</summary>
    private static string NewPassword => GameServer.IsShared || ServerLogin.Secret == null ? Password : "";

    /// <summary>The start-up's login.</summary>
    public void IsMigrated(bool isFirstStartEver)
    {
        if (!GameServer.HasWeb || UserAccount.Instance.IsLogin || _hasBegun || _isOut) return;
        (_isSigningIn, _hasBegun) = (true, true);
        if (ServerLogin.Nick is { Length: > 0 } nick) TakeName(nick); // at another server it may be another one
        if (isFirstStartEver || Preferences.Text(ProfileKeys.AccountName) == "" || ServerLogin.Secret == null && Password == "") CreateAccountWithoutPanel();
        else LoginWithPassword();
    }

    /// <summary>The account's name and the one on the screen always change together.</summary>
    private static void TakeName(string nick)
    {
        AppManager.IsFirstStartEver = false; // a login that a change of scene cuts goes on with this name
        Preferences.Set(ProfileKeys.AccountName, nick);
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
            if (reply == Answers.False) Register(nick);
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
    private void Register(string nick)
    {
        TakeName(nick);
        if (Password == "") Password = StringUtils.RandomPassword(LettersOfPassword);
        PostCreateAccount(nick, Password, PostLogIn, TryAgain);
    }

    private void PostCreateAccount(string nick, string password, Action done, Action failed) =>
        Ask(Scripts.CreateAccount, new() { { "ni", nick }, { "psw", password }, { "sNick", Preferences.Text(ProfileKeys.SocialName, "not name") } }, reply =>
        {
            if (reply == Answers.True) done();
            else if (reply == Answers.BannedDevice) WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned();
            else failed();
        }, failed);

    public void LoginWithPassword() => PostLogIn();

    private void PostLogIn()
    {
        if (UserAccount.Instance.IsLogin) return;
        GetGameProperties(viewBackendMessage: true);
        Log("Login:" + Preferences.Text(ProfileKeys.AccountName));
        AskToLogIn(Preferences.Text(ProfileKeys.AccountName), NewPassword, SignedIn, TryAgain);
    }

    /// <param name="password">None to come with the machine's secret, of which only the name is told.</param>
    private void AskToLogIn(string nick, string password, Action<string> answered, Action failed)
    {
        PostParams form = new() { { "ni", nick }, { "sys", Environment.OSVersion.VersionString }, { "des", Device.Model }, { "gpu", Device.GraphicsName } };
        if (password != "") form.Add("psw", password);
        else form.Add("sid", GetAccountId());
        Ask(Scripts.LogIn, form, answered, failed);
    }

    private void SignedIn(string reply)
    {
        var account = UserAccount.Instance;
        switch (reply)
        {
            case Answers.Ok:
                TakeOver();
                break;
            case Answers.NoSuchNick: // a new server, or an answer that got lost: the player is known here from now on
                ServerLogin.Forget();
                Register(Preferences.Text(ProfileKeys.AccountName));
                break;
            case Answers.WrongPassword when NewPassword != "" && ServerLogin.Secret != null: // it was meant for another server
                Password = "";
                PostLogIn();
                break;
            case Answers.WrongPassword when ServerLogin.Secret is { } secret: // the server may have lost its key; itself it still opens the account
                ReturnWith(secret);
                break;
            case Answers.WrongPassword: // somebody else has the name on this server
                UserSettings.Instance.daoManager.KeepCopy();
                Password = "";
                FindFreeNick(new UserName().CreateNickName());
                break;
            case Answers.Elsewhere or Answers.NewPassword:
                LeaveTo(reply);
                break;
            case Answers.Banned:
                account.loginState = LoginState.CheaterEnd;
                MenuManager.Instance?.SetAsBan();
                WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned();
                break;
            case Answers.TooOld:
                account.loginState = LoginState.VersionEnd;
                WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion();
                break;
            default:
                if (Login.Read(reply) is not { } login) break;
                Store(login, ServerLogin.HasOwnPassword);
                PostLogIn();
                break;
        }
    }

    private static void Store(Login login, bool hasOwnPassword)
    {
        ServerLogin.Store(login.Nick, login.Secret, hasOwnPassword);
        // One of the last version may open an account at a server that others use too; the game's own is none.
        if (GameServer.IsShared || MachineSecret.Read(Password) != null) Password = "";
        Preferences.Set(ProfileKeys.Mail, login.Mail);
        TakeName(login.Nick);
    }

    private void TakeOver()
    {
        (_isSigningIn, _isOut) = (false, false);
        UserAccount.Instance.loginState = LoginState.Login;
        UserAccount.Instance.SignInAsGuest();
        AccountPanelController.Instance?.CloseAccountPanel();
        GetLastVersion();
    }

    // ---- the machine that plays ----

    /// <summary>The server does not know this machine any more. Over HTTPS nobody else can say so.</summary>
    public void AskWhyRefused()
    {
        if (_isAskingWhy || _isOut || !_isReady || IsChangeUser) return;
        _isAskingWhy = true;
        AskToLogIn(Preferences.Text(ProfileKeys.AccountName), NewPassword, reply =>
        {
            _isAskingWhy = false;
            if (reply == Answers.Ok) CompareAgain(); // it has signed this machine in anew
            else
            {
                UserAccount.Instance.IsLogin = false;
                SignedIn(reply);
            }
        }, () => _isAskingWhy = false);
    }

    /// <summary>The player has signed in at another machine, or has another password: this one falls silent and says so.</summary>
    private void LeaveTo(string reason)
    {
        (_isOut, _isReady, _isSigningIn, IsBestBackupUploaded) = (true, false, false, false);
        UserAccount.Instance.IsLogin = false;
        UserAccount.Instance.loginState = reason == Answers.Elsewhere ? LoginState.Elsewhere : LoginState.NewPassword;
        GameNetwork.DisconnectFromServer();
        TellWhoPlays();
    }

    /// <summary>Says why this machine doesn't play, if it doesn't.</summary>
    /// <returns>Whether it said something.</returns>
    public static bool TellWhoPlays()
    {
        var state = UserAccount.Instance.loginState;
        if (state == LoginState.Elsewhere) WindowManager.ShowWindowSystemMessage()?.SetLabelPlaysElsewhere();
        else if (state == LoginState.NewPassword) WindowManager.ShowWindowSystemMessage()?.SetLabelNewPassword();
        return state is LoginState.Elsewhere or LoginState.NewPassword;
    }

    /// <summary>The player goes on here. The other machine falls silent.</summary>
    public void PlayHere()
    {
        if (ServerLogin.Secret is { } secret) ReturnWith(secret);
    }

    /// <summary>With the password that he has chosen elsewhere.</summary>
    public void SignInAgain(string password) => SignInAs(Preferences.Text(ProfileKeys.AccountName), password);

    private void ReturnWith(MachineSecret secret)
    {
        ServerLogin.Forget();
        (Password, _isOut) = (secret.Text, false);
        PostLogIn();
    }

    // ---- another account ----

    /// <summary>Signs in as somebody else. Until that is through the player stays who he is, whatever happens to the game meanwhile.</summary>
    public void ChangeUser(string nick, string password) => SignInAs(nick, password);

    /// <summary>Begins anew under a name that nobody has.</summary>
    public void CreateAccount(string nick, string password)
    {
        if (IsChangeUser || _orders.Count > 0) return;
        IsChangeUser = true;
        PostCreateAccount(nick, password, () =>
        {
            IsChangeUser = false;
            SignInAs(nick, password);
        }, () => Stay(static () => AccountPanelController.Instance?.SetLabelIncorrectNick()));
    }

    private void SignInAs(string nick, string password)
    {
        if (IsChangeUser || _orders.Count > 0) return; // what is ordered belongs to this account
        IsChangeUser = true;
        AskToLogIn(nick, password, reply =>
        {
            if (Login.Read(reply) is { } login) LeaveFor(login);
            else Stay(reply switch
            {
                Answers.NoSuchNick => static () => AccountPanelController.Instance?.SetLabelCreateAccount(),
                Answers.WrongPassword => static () => AccountPanelController.Instance?.SetLabelWrongPassword(),
                Answers.Banned => static () => AccountPanelController.Instance?.SetLabelIsBanned(),
                Answers.TooOld => static () => WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion(),
                _ => static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection(),
            });
        }, () => Stay(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection()));
    }

    /// <summary>Nothing came of another login.</summary>
    private void Stay(Action tell)
    {
        IsChangeUser = false;
        tell();
    }

    /// <summary>The profile goes to its own account first. Then everything changes in one moment, so that no profile ever reaches another's account.</summary>
    private void LeaveFor(Login login)
    {
        if (_isReady && IsBestBackupUploaded) PostUserInfo(Leave, () => Stay(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection()));
        else Leave();

        void Leave()
        {
            (IsChangeUser, _isReady, _isOut, IsBestBackupUploaded, UserAccount.Instance.IsLogin) = (false, false, false, false, false);
            if (login.Nick != Preferences.Text(ProfileKeys.AccountName))
            {
                UserSettings.Instance.daoManager.KeepCopy();
                UserSettings.Instance.daoManager.DeleteAll();
                UserSettings.Instance.SaveStartingValue();
                new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
                GamePropertiesManager.RestorePrevious();
            }
            Store(login, hasOwnPassword: true);
            PostLogIn();
        }
    }

    public void LoginToBackEndSocial(SocialId socialId) => Ask(Scripts.MigrateToGoogle,
        new() { { "acty", (int)socialId }, { "goog", UserSettings.Instance.SocialAccountId }, { "sNick", Preferences.Text(ProfileKeys.SocialName) } }, static reply =>
        {
            if (reply == Answers.Ok) return;
            UserSettings.Instance.SocialAccountId = "";
            WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialAlreadyConnected();
        });

    /// <summary>What a server answers to a password: the name as the account spells it, this machine's secret and the mail, if there is one.</summary>
    private sealed record Login(string Nick, string Secret, string Mail)
    {
        public static Login? Read(string reply) => reply.Split(' ') is [Answers.Info, var nick, var secret, .. var more] && MachineSecret.Read(secret) != null
            ? new(nick, secret, more is [var mail] ? mail : "") : null;
    }
}
