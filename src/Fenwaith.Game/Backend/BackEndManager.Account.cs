using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signing in. The first start creates an account by itself, and the player doesn't have to wait: what they earn meanwhile goes to the new
/// account. A password is kept only until the server has given this machine a secret; see <see cref="ServerLogin"/>.
/// BackEndManager.OtherAccounts.cs switches accounts, and BackEndManager.Machines.cs switches machines.
/// </summary>
public sealed partial class BackEndManager
{
    private const double SignInRetrySeconds = 5;

    /// <summary>
    /// Preference with a name that belongs to another account on this server. Kept until the player has said whether that account is
    /// theirs.
    /// </summary>
    private static string LostNameKey => "lostName " + GameServer.Identity;

    private static int _signInCount;

    /// <summary>Whether this scene has begun to sign in. A change of scene cancels that, and the next scene starts over.</summary>
    private bool _hasStartedSignIn;

    private static string AccountName => Preferences.GetText(ProfileKeys.AccountName);

    /// <summary>Signs in when the game starts.</summary>
    public void IsMigrated(bool isFirstStartEver)
    {
        if (!GameServer.HasWeb || UserAccount.Instance.IsLogin || _hasStartedSignIn || !State.CanSend(Sends.Change)) return;
        if (State == LoginState.LogOut) State = LoginState.SigningIn;
        _hasStartedSignIn = true;
        if (ServerLogin.Nick is { Length: > 0 } nick) SetAccountName(nick); // the player's name may differ between servers
        if (isFirstStartEver || AccountName == "" || !ServerLogin.HasCredentials) CreateAccountWithoutPanel();
        else LoginWithPassword();
    }

    /// <summary>Changes the account's name and the displayed one, which must always match.</summary>
    private static void SetAccountName(string nick)
    {
        AppManager.IsFirstStartEver = false; // if a change of scene cancels this login, the next one uses this name
        Preferences.Set(ProfileKeys.AccountName, nick);
        UserSettings.Instance.PlayerName = nick;
    }

    /// <summary>Creates a guest account, with the player's current name if that is free.</summary>
    public void CreateAccountWithoutPanel()
    {
        var known = UserManager.Instance.StoreMyName(); // a battle that begins meanwhile uses the same one
        FindFreeNick(RegexUtils.IsValidCapitalNick(known) ? known : new UserName().CreateNickName());
    }

    private void FindFreeNick(string nick)
    {
        Log("Get new nick: " + nick);
        Ask(Scripts.IsExistNick, new() { { "nick", nick } }, reply =>
        {
            if (reply == Answers.False) Register(nick);
            else if (reply != Answers.True) RetrySignIn();
            else if (nick == AccountName && ServerLogin.HasCredentials) PostLogIn(); // it is the player's own: a reply got lost
            else if (nick == AccountName) ReplaceTakenName();
            else FindFreeNick(new UserName().CreateNickName());
        }, RetrySignIn);
    }

    private void RetrySignIn()
    {
        _hasStartedSignIn = false;
        After(SignInRetrySeconds, () => IsMigrated(AppManager.IsFirstStartEver));
    }

    /// <summary>
    /// Stores name and password before sending them: if the reply gets lost, the next login finds the account or creates it.
    /// </summary>
    private void Register(string nick)
    {
        SetAccountName(nick);
        var password = ServerLogin.Password is { Length: > 0 } known ? known : ServerLogin.GeneratePassword();
        ServerLogin.Password = password;
        PostCreateAccount(nick, password, PostLogIn, RetrySignIn, RetrySignIn);
    }

    private void PostCreateAccount(string nick, string password, Action done, Action refused, Action failed)
    {
        var nameElsewhere = SocialLink.Own?.Name ?? "not name";
        Ask(Scripts.CreateAccount, new() { { "ni", nick }, { "psw", password }, { "sNick", nameElsewhere } }, reply =>
        {
            if (reply == Answers.True) done();
            else if (reply == Answers.BannedDevice) WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned();
            else refused();
        }, failed);
    }

    public void LoginWithPassword() => PostLogIn();

    private void PostLogIn()
    {
        if (UserAccount.Instance.IsLogin) return;
        GetGameProperties(viewBackendMessage: true);
        Log("Login:" + AccountName);
        RequestLogIn(AccountName, ServerLogin.Secret == null ? ServerLogin.Password : "", SignedIn, RetrySignIn);
    }

    /// <param name="password">Empty to sign in with this machine's secret, of which only the name is sent.</param>
    private void RequestLogIn(string nick, string password, Action<string> answered, Action? failed = null, Action? tooOften = null)
    {
        PostParams form = new()
        {
            { "ni", nick },
            { "sys", Environment.OSVersion.VersionString }, { "gpu", Device.GraphicsName },
        };
        if (password != "") form.Add("psw", password);
        else form.Add("sid", GetAccountId());
        Ask(Scripts.LogIn, form, answered, failed, tooOften: tooOften);
    }

    private void SignedIn(string reply)
    {
        var password = ServerLogin.Password;
        switch (reply)
        {
            case Answers.Ok:
                CompleteSignIn();
                break;
            case Answers.NoSuchNick: // a new server, or the reply to a registration got lost
                ServerLogin.DeleteSecret(); // but keep the password, in case the account is just being created
                Register(AccountName);
                break;
            case Answers.SignedInElsewhere: // but the player has just begun to play here
                SignInWithSecret();
                break;
            case Answers.WrongPassword when ServerLogin.Secret != null:
                SignInWithSecret(); // the server may have lost its key, but the secret itself still opens the account
                break;
            case Answers.WrongPassword:
                ReplaceTakenName();
                break;
            case Answers.PasswordChanged when password != "": // chosen on this machine, but the reply got lost
                SignInWithNewPassword(password);
                break;
            case Answers.PasswordChanged:
                SuspendSession(reply);
                break;
            case Answers.Banned:
                HandleBan();
                break;
            case Answers.VersionTooOld:
                ShowOutdatedMessage();
                break;
            default:
                var hasTyped = password != "" && !ServerLogin.IsGeneratedPassword(password);
                if (Login.Read(reply) is { } login) Enter(login, hasOwnPassword: ServerLogin.HasOwnPassword || hasTyped);
                else RetrySignIn(); // a proxy's error page: the server is down
                break;
        }
    }

    /// <summary>
    /// Tells the player that the game is too old. Every scene tries to sign in again, but this is shown once, where there is a shop: in the
    /// menu or after a battle.
    /// </summary>
    private void ShowOutdatedMessage()
    {
        if (ShopPanelController.Instance == null || State == LoginState.VersionEnd) return;
        State = LoginState.VersionEnd;
        GetLastVersion(); // also gets the address of the new version
        WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion();
    }

    /// <summary>Stores the secret that the server has given this machine, and signs in with it.</summary>
    private void Enter(Login login, bool hasOwnPassword)
    {
        ServerLogin.Store(login.Nick, login.Secret, hasOwnPassword);
        ServerLogin.DeletePassword();
        ServerLogin.Mail = login.Mail;
        SetAccountName(login.Nick);
        _signInCount++; // replies to earlier requests are ignored from now on
        _unsent.Reset();
        IsChangeUser = false;
        State = LoginState.SigningIn;
        PostLogIn();
    }

    private void CompleteSignIn()
    {
        UserAccount.Instance.SignInAsGuest();
        AccountPanelController.Instance?.CloseAccountPanel();
        GetLastVersion();
        AskAboutLostName();
    }

    // ---- names taken by another player ----

    /// <summary>
    /// The name belongs to another player on this server. This player keeps everything, gets a new name, and is told about it.
    /// </summary>
    private void ReplaceTakenName()
    {
        UserSettings.Instance.daoManager.SaveCopy();
        if (!UserManager.Instance.HasNoProgress) Preferences.Set(LostNameKey, AccountName);
        ServerLogin.DeleteSecret();
        ServerLogin.Password = "";
        FindFreeNick(new UserName().CreateNickName());
    }

    /// <summary>
    /// Asks the player about a lost name, in each menu until they answer: their sign-in may fail, or another message may replace this one.
    /// </summary>
    /// <returns>Whether there is a lost name.</returns>
    public static bool AskAboutLostName()
    {
        if (MenuManager.Instance == null || Preferences.GetText(LostNameKey) is not { Length: > 0 } nick) return false;
        WindowManager.ShowWindowSystemMessage()?.SetLabelNameTaken(nick);
        return true;
    }

    /// <summary>Called when the player keeps the new name, or has signed in to another account.</summary>
    public static void ClearLostName() => Preferences.Set(LostNameKey, "");

    /// <summary>
    /// The server's reply to a password: the account's name in its original spelling, this machine's new secret, and the mail address if
    /// there is one.
    /// </summary>
    private sealed record Login(string Nick, string Secret, string Mail)
    {
        /// <summary>The account of another service that was used instead of a password.</summary>
        public SocialLink? By { get; init; }

        public static Login? Read(string reply)
        {
            if (reply.Split(' ') is not [Answers.Info, var nick, var secret, .. var more]) return null;
            return DeviceSecret.Read(secret) == null ? null : new(nick, secret, more is [var mail] ? mail : "");
        }
    }
}
