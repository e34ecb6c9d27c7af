using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signing in. The first start creates an account by itself, and the player doesn't have to wait: what they earn meanwhile goes to the new
/// account. A password is kept only until the server has given this machine a secret; see <see cref="ServerLogin"/>.
/// BackEndManager.OtherAccounts.cs switches accounts, and BackEndManager.Machines.cs switches machines.
/// </summary>
public sealed partial class BackEndManager
{
    private const double SecondsToNextTry = 5;

    /// <summary>
    /// Preference with a name that belongs to another account on this server. Kept until the player has said whether that account is
    /// theirs.
    /// </summary>
    private static string LostName => "lostName " + GameServer.Identity;

    private static int _timesEntered;

    /// <summary>Whether this scene has begun to sign in. A change of scene cancels that, and the next scene starts over.</summary>
    private bool _hasBegun;

    private static string AccountName => Preferences.Text(ProfileKeys.AccountName);

    /// <summary>Signs in when the game starts.</summary>
    public void IsMigrated(bool isFirstStartEver)
    {
        if (!GameServer.HasWeb || UserAccount.Instance.IsLogin || _hasBegun || !State.MaySend(Sends.Change)) return;
        if (State == LoginState.LogOut) State = LoginState.SigningIn;
        _hasBegun = true;
        if (ServerLogin.Nick is { Length: > 0 } nick) TakeName(nick); // the player's name may differ between servers
        if (isFirstStartEver || AccountName == "" || !ServerLogin.IsKnown) CreateAccountWithoutPanel();
        else LoginWithPassword();
    }

    /// <summary>Changes the account's name and the displayed one, which must always match.</summary>
    private static void TakeName(string nick)
    {
        AppManager.IsFirstStartEver = false; // if a change of scene cancels this login, the next one uses this name
        Preferences.Set(ProfileKeys.AccountName, nick);
        UserSettings.Instance.PlayerName = nick;
    }

    /// <summary>Creates a guest account, with the player's current name if that is free.</summary>
    public void CreateAccountWithoutPanel()
    {
        var known = UserManager.Instance.TakeMyName(); // a battle that begins meanwhile uses the same one
        FindFreeNick(RegexUtils.IsValidCapitalNick(known) ? known : new UserName().CreateNickName());
    }

    private void FindFreeNick(string nick)
    {
        Log("Get new nick: " + nick);
        Ask(Scripts.IsExistNick, new() { { "nick", nick } }, reply =>
        {
            if (reply == Answers.False) Register(nick);
            else if (reply != Answers.True) TryAgain();
            else if (nick == AccountName && ServerLogin.IsKnown) PostLogIn(); // it is the player's own: a reply got lost
            else if (nick == AccountName) LoseName();
            else FindFreeNick(new UserName().CreateNickName());
        }, TryAgain);
    }

    private void TryAgain()
    {
        _hasBegun = false;
        After(SecondsToNextTry, () => IsMigrated(AppManager.IsFirstStartEver));
    }

    /// <summary>
    /// Stores name and password before sending them: if the reply gets lost, the next login finds the account or creates it.
    /// </summary>
    private void Register(string nick)
    {
        TakeName(nick);
        var password = ServerLogin.Password is { Length: > 0 } known ? known : ServerLogin.DrawPassword();
        ServerLogin.Password = password;
        PostCreateAccount(nick, password, PostLogIn, TryAgain, TryAgain);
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
        AskToLogIn(AccountName, ServerLogin.Secret == null ? ServerLogin.Password : "", SignedIn, TryAgain);
    }

    /// <param name="password">Empty to sign in with this machine's secret, of which only the name is sent.</param>
    private void AskToLogIn(string nick, string password, Action<string> answered, Action? failed = null, Action? tooOften = null)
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
                TakeOver();
                break;
            case Answers.NoSuchNick: // a new server, or the reply to a registration got lost
                ServerLogin.Forget(); // but keep the password, in case the account is just being created
                Register(AccountName);
                break;
            case Answers.Elsewhere: // but the player has just begun to play here
                ReturnWithSecret();
                break;
            case Answers.WrongPassword when ServerLogin.Secret != null:
                ReturnWithSecret(); // the server may have lost its key, but the secret itself still opens the account
                break;
            case Answers.WrongPassword:
                LoseName();
                break;
            case Answers.NewPassword when password != "": // chosen on this machine, but the reply got lost
                ReturnWithNewPassword(password);
                break;
            case Answers.NewPassword:
                LeaveTo(reply);
                break;
            case Answers.Banned:
                TellBan();
                break;
            case Answers.TooOld:
                TellOutdated();
                break;
            default:
                var hasTyped = password != "" && !ServerLogin.IsDrawn(password);
                if (Login.Read(reply) is { } login) Enter(login, hasOwnPassword: ServerLogin.HasOwnPassword || hasTyped);
                else TryAgain(); // a proxy's error page: the server is down
                break;
        }
    }

    /// <summary>
    /// Tells the player that the game is too old. Every scene tries to sign in again, but this is shown once, where there is a shop: in the
    /// menu or after a battle.
    /// </summary>
    private void TellOutdated()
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
        ServerLogin.ForgetPassword();
        ServerLogin.Mail = login.Mail;
        TakeName(login.Nick);
        _timesEntered++; // replies to earlier requests are ignored from now on
        _unheard.BeginAnew();
        IsChangeUser = false;
        State = LoginState.SigningIn;
        PostLogIn();
    }

    private void TakeOver()
    {
        UserAccount.Instance.SignInAsGuest();
        AccountPanelController.Instance?.CloseAccountPanel();
        GetLastVersion();
        TellLostName();
    }

    // ---- names taken by another player ----

    /// <summary>
    /// The name belongs to another player on this server. This player keeps everything, gets a new name, and is told about it.
    /// </summary>
    private void LoseName()
    {
        UserSettings.Instance.daoManager.KeepCopy();
        if (!UserManager.Instance.HasNothing) Preferences.Set(LostName, AccountName);
        ServerLogin.Forget();
        ServerLogin.Password = "";
        FindFreeNick(new UserName().CreateNickName());
    }

    /// <summary>
    /// Asks the player about a lost name, in each menu until they answer: their sign-in may fail, or another message may replace this one.
    /// </summary>
    /// <returns>Whether there is a lost name.</returns>
    public static bool TellLostName()
    {
        if (MenuManager.Instance == null || Preferences.Text(LostName) is not { Length: > 0 } nick) return false;
        WindowManager.ShowWindowSystemMessage()?.SetLabelNameTaken(nick);
        return true;
    }

    /// <summary>Called when the player keeps the new name, or has signed in to another account.</summary>
    public static void ForgetLostName() => Preferences.Set(LostName, "");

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
            return MachineSecret.Read(secret) == null ? null : new(nick, secret, more is [var mail] ? mail : "");
        }
    }
}
