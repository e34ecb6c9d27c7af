using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signing in. The first start makes an account by itself, and nobody waits for it: what is earned meanwhile belongs to the account that
/// is made. A password is kept only until the server has given this machine a secret for it; see <see cref="ServerLogin"/>.
/// Other accounts are in BackEndManager.OtherAccounts.cs, other machines in BackEndManager.Machines.cs.
/// </summary>
public sealed partial class BackEndManager
{
    private const double SecondsToNextTry = 5;

    /// <summary>A name that the player has lost on this server, until he has said whether it is his.</summary>
    private static string LostName => "lostName " + GameServer.Identity;

    private static int _timesEntered;

    /// <summary>The sign-in of this scene, which ends with it. The next one begins again.</summary>
    private bool _hasBegun;

    private static string AccountName => Preferences.Text(ProfileKeys.AccountName);

    /// <summary>The start-up's login.</summary>
    public void IsMigrated(bool isFirstStartEver)
    {
        if (!GameServer.HasWeb || UserAccount.Instance.IsLogin || _hasBegun || !State.MaySend(Sends.Change)) return;
        if (State == LoginState.LogOut) State = LoginState.SigningIn;
        _hasBegun = true;
        if (ServerLogin.Nick is { Length: > 0 } nick) TakeName(nick); // at another server it may be another one
        if (isFirstStartEver || AccountName == "" || !ServerLogin.IsKnown) CreateAccountWithoutPanel();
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
        var known = UserManager.Instance.TakeMyName(); // a battle that begins meanwhile takes the same one
        FindFreeNick(RegexUtils.IsValidCapitalNick(known) ? known : new UserName().CreateNickName());
    }

    private void FindFreeNick(string nick)
    {
        Log("Get new nick: " + nick);
        Ask(Scripts.IsExistNick, new() { { "nick", nick } }, reply =>
        {
            if (reply == Answers.False) Register(nick);
            else if (reply != Answers.True) TryAgain();
            else if (nick == AccountName && ServerLogin.IsKnown) PostLogIn(); // he has it himself: an answer got lost
            else if (nick == AccountName) LoseName();
            else FindFreeNick(new UserName().CreateNickName());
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

    /// <param name="password">None to come with the machine's secret, of which only the name is told.</param>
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
            case Answers.NoSuchNick: // a new server, or an answer that got lost: the player is known here from now on
                ServerLogin.Forget(); // but not the password: the account may be in the making
                Register(AccountName);
                break;
            case Answers.Elsewhere: // but he has just begun to play here
                ReturnWithSecret();
                break;
            case Answers.WrongPassword when ServerLogin.Secret != null:
                ReturnWithSecret(); // the server may have lost its key; itself the secret still opens the account
                break;
            case Answers.WrongPassword:
                LoseName();
                break;
            case Answers.NewPassword when password != "": // he has chosen it here, and an answer got lost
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
                else TryAgain(); // the page of a proxy whose server is away
                break;
        }
    }

    /// <summary>
    /// Every scene tries to sign in again, but the player reads this once: in the menu or after a battle, where there is a shop, too.
    /// </summary>
    private void TellOutdated()
    {
        if (ShopPanelController.Instance == null || State == LoginState.VersionEnd) return;
        State = LoginState.VersionEnd;
        GetLastVersion(); // it also brings where the new one is
        WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion();
    }

    /// <summary>The server has a new secret for this machine.</summary>
    private void Enter(Login login, bool hasOwnPassword)
    {
        ServerLogin.Store(login.Nick, login.Secret, hasOwnPassword);
        ServerLogin.ForgetPassword();
        ServerLogin.Mail = login.Mail;
        TakeName(login.Nick);
        _timesEntered++; // nobody waits any more for answers to what was sent before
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

    // ---- names that belong to somebody else ----

    /// <summary>On this server the name is another player's. This one goes on under a new one, with all he has, and is told so.</summary>
    private void LoseName()
    {
        UserSettings.Instance.daoManager.KeepCopy();
        if (!UserManager.Instance.HasNothing) Preferences.Set(LostName, AccountName);
        ServerLogin.Forget();
        ServerLogin.Password = "";
        FindFreeNick(new UserName().CreateNickName());
    }

    /// <summary>In each menu until he has answered: his way to the account may fail, and other news may take the message's place.</summary>
    /// <returns>Whether there was something to tell.</returns>
    public static bool TellLostName()
    {
        if (MenuManager.Instance == null || Preferences.Text(LostName) is not { Length: > 0 } nick) return false;
        WindowManager.ShowWindowSystemMessage()?.SetLabelNameTaken(nick);
        return true;
    }

    /// <summary>The player goes on under another one.</summary>
    public static void ForgetLostName() => Preferences.Set(LostName, "");

    /// <summary>
    /// What a server answers to a password: the name as the account spells it, this machine's secret and the mail, if there is one.
    /// </summary>
    private sealed record Login(string Nick, string Secret, string Mail)
    {
        /// <summary>What has opened the account in place of a password.</summary>
        public SocialLink? By { get; init; }

        public static Login? Read(string reply)
        {
            if (reply.Split(' ') is not [Answers.Info, var nick, var secret, .. var more]) return null;
            return MachineSecret.Read(secret) == null ? null : new(nick, secret, more is [var mail] ? mail : "");
        }
    }
}
