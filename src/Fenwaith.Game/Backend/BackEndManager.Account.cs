using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signs the player in. At the first start, this creates an account in the background, so that the player can play immediately. Anything
/// they earn in the meantime is added to the new account. The password is only stored until the server has issued a secret for this
/// machine, see <see cref="ServerLogin"/>.
/// </summary>
public sealed partial class BackEndManager
{
    private const double SignInRetrySeconds = 5;

    /// <summary>
    /// Preference key for the player's former name, if that name belongs to another account on this server. The name is stored until the
    /// player has said whether that account is theirs.
    /// </summary>
    private static string LostNameKey => "lostName " + GameServer.CredentialName;

    private static int _signInCount;

    /// <summary>
    /// Whether this scene has started to sign in. A change of scene cancels the attempt, and the next scene starts a new one.
    /// </summary>
    private bool _hasStartedSignIn;

    private static string AccountName => Preferences.GetText(ProfileKeys.AccountName);

    /// <summary>
    /// Signs in, or creates an account at the first start. Does nothing if the player is already signed in or signing in.
    /// </summary>
    public void IsMigrated(bool isFirstStartEver)
    {
        if (!GameServer.HasBackEnd || UserAccount.Instance.IsLogin || _hasStartedSignIn || !State.CanSend(UploadKind.SingleChange)) return;
        if (State == LoginState.LogOut) State = LoginState.SigningIn;
        _hasStartedSignIn = true;
        if (ServerLogin.Nick is { Length: > 0 } nick) SetAccountName(nick); // players may have a different name on each server
        if (isFirstStartEver || AccountName == "" || !ServerLogin.HasCredentials) CreateAccountWithoutPanel();
        else LoginWithPassword();
    }

    /// <summary>Changes the account's name and the displayed name together, because they must always match.</summary>
    private static void SetAccountName(string nick)
    {
        AppManager.IsFirstStartEver = false; // so that the next scene signs in with this name if a change of scene interrupts the sign-in
        Preferences.Set(ProfileKeys.AccountName, nick);
        UserSettings.Instance.PlayerName = nick;
    }

    /// <summary>Creates a guest account. It gets the player's current name if that is free, and otherwise a random one.</summary>
    public void CreateAccountWithoutPanel()
    {
        var currentName = UserManager.Instance.StorePlayerName(); // so that a battle started before the reply uses the same name
        FindFreeNick(RegexUtils.IsValidCapitalNick(currentName) ? currentName : new UserName().CreateNickName());
    }

    private void FindFreeNick(string nick)
    {
        Log("Get new nick: " + nick);
        StartRequest(Endpoints.IsExistNick, new() { { "nick", nick } }, reply =>
        {
            if (reply == Replies.False) RegisterAccount(nick);
            else if (reply != Replies.True) RetrySignIn();
            else if (nick == AccountName && ServerLogin.HasCredentials) PostLogIn(); // an earlier reply got lost: this is the player's name
            else if (nick == AccountName) ReplaceTakenName();
            else FindFreeNick(new UserName().CreateNickName());
        }, RetrySignIn);
    }

    private void RetrySignIn()
    {
        _hasStartedSignIn = false;
        RunAfter(SignInRetrySeconds, () => IsMigrated(AppManager.IsFirstStartEver));
    }

    /// <summary>
    /// Stores the name and the password before sending them. If the reply gets lost, the next sign-in finds the account or creates it.
    /// </summary>
    private void RegisterAccount(string nick)
    {
        SetAccountName(nick);
        var password = ServerLogin.Password is { Length: > 0 } existingPassword ? existingPassword : ServerLogin.GeneratePassword();
        ServerLogin.Password = password;
        PostCreateAccount(nick, password, PostLogIn, RetrySignIn, RetrySignIn);
    }

    private void PostCreateAccount(string nick, string password, Action onCreated, Action onRefused, Action onFailure)
    {
        var socialName = LinkedAccount.Current?.Name ?? "not name";
        StartRequest(Endpoints.CreateAccount, new() { { "ni", nick }, { "psw", password }, { "sNick", socialName } }, reply =>
        {
            if (reply == Replies.True) onCreated();
            else if (reply == Replies.BannedDevice) WindowManager.ShowWindowSystemMessage()?.SetLabelIsBanned();
            else onRefused();
        }, onFailure);
    }

    public void LoginWithPassword() => PostLogIn();

    private void PostLogIn()
    {
        if (UserAccount.Instance.IsLogin) return;
        GetGameProperties(viewBackendMessage: true);
        Log("Login:" + AccountName);
        RequestLogIn(AccountName, ServerLogin.Secret == null ? ServerLogin.Password : "", HandleSignInReply, RetrySignIn);
    }

    /// <param name="password">The password, or an empty string to sign in with this machine's secret. Then only the secret's public id is
    /// sent.</param>
    private void RequestLogIn(string nick, string password, Action<string> onReply, Action? onFailure = null, Action? onRateLimited = null)
    {
        PostParams form = new()
        {
            { "ni", nick },
            { "sys", Environment.OSVersion.VersionString }, { "gpu", Device.GraphicsName },
        };
        if (password != "") form.Add("psw", password);
        else form.Add("sid", GetAccountId());
        StartRequest(Endpoints.LogIn, form, onReply, onFailure, onRateLimited: onRateLimited);
    }

    private void HandleSignInReply(string reply)
    {
        var password = ServerLogin.Password;
        switch (reply)
        {
            case Replies.Ok:
                CompleteSignIn();
                break;
            case Replies.NoSuchNick: // the server is new, or the registration never reached it
                ServerLogin.DeleteSecret(); // keeps the password, because the server may still be creating the account
                RegisterAccount(AccountName);
                break;
            case Replies.SignedInElsewhere: // the player has just started the game here, so this machine takes over
                SignInWithSecret();
                break;
            case Replies.WrongPassword when ServerLogin.Secret != null:
                SignInWithSecret(); // the server may have lost its encryption key, but the secret itself still identifies the player
                break;
            case Replies.WrongPassword:
                ReplaceTakenName();
                break;
            case Replies.PasswordChanged when password != "": // the player changed the password here, but the reply got lost
                SignInWithNewPassword(password);
                break;
            case Replies.PasswordChanged:
                SuspendSession(reply);
                break;
            case Replies.Banned:
                HandleBan();
                break;
            case Replies.VersionTooOld:
                ShowOutdatedMessage();
                break;
            default:
                var isTypedPassword = password != "" && !ServerLogin.IsGeneratedPassword(password);
                if (Login.Read(reply) is { } login)
                    SignInWithNewSecret(login, hasOwnPassword: ServerLogin.HasOwnPassword || isTypedPassword);
                else RetrySignIn(); // probably a proxy's error page, because the server is down
                break;
        }
    }

    /// <summary>
    /// Tells the player that this version of the game is too old. Every scene tries to sign in again, but the message is shown only once,
    /// and only in scenes with a shop: in the menu or after a battle.
    /// </summary>
    private void ShowOutdatedMessage()
    {
        if (ShopPanelController.Instance == null || State == LoginState.VersionEnd) return;
        State = LoginState.VersionEnd;
        GetLastVersion(); // the reply also contains the download address of the new version
        WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion();
    }

    /// <summary>Stores the secret that the server has issued for this machine, and signs in with it.</summary>
    private void SignInWithNewSecret(Login login, bool hasOwnPassword)
    {
        ServerLogin.Store(login.Nick, login.Secret, hasOwnPassword);
        ServerLogin.DeletePassword();
        ServerLogin.Mail = login.EmailAddress;
        SetAccountName(login.Nick);
        _signInCount++; // replies to earlier requests are ignored from now on
        _unsentData.Reset();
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

    /// <summary>
    /// Gives the player a new name, because their current one belongs to another player on this server. They keep all their progress, and
    /// are told about the change.
    /// </summary>
    private void ReplaceTakenName()
    {
        UserSettings.Instance.daoManager.SaveBackupFile();
        if (!UserManager.Instance.HasNoProgress) Preferences.Set(LostNameKey, AccountName);
        ServerLogin.DeleteSecret();
        ServerLogin.Password = "";
        FindFreeNick(new UserName().CreateNickName());
    }

    /// <summary>
    /// Asks the player whether the account with their lost name is theirs. Every menu asks again until they answer, because the sign-in may
    /// fail or another message may replace this one.
    /// </summary>
    /// <returns>Whether the player has lost a name.</returns>
    public static bool AskAboutLostName()
    {
        if (MenuManager.Instance == null || Preferences.GetText(LostNameKey) is not { Length: > 0 } nick) return false;
        WindowManager.ShowWindowSystemMessage()?.SetLabelNameTaken(nick);
        return true;
    }

    /// <summary>Forgets the player's lost name. Called when they keep the new name, or have signed in to another account.</summary>
    public static void ClearLostName() => Preferences.Set(LostNameKey, "");

    /// <summary>
    /// The server's reply to a successful sign-in with a password. It contains the account's name in its original spelling, a new secret
    /// for this machine, and the mail address if there is one.
    /// </summary>
    private sealed record Login(string Nick, string Secret, string EmailAddress)
    {
        /// <summary>The third-party account that the player has signed in with. Null if they used a password.</summary>
        public LinkedAccount? ServiceLink { get; init; }

        public static Login? Read(string reply)
        {
            if (reply.Split(' ') is not [Replies.Info, var nick, var secret, .. var optionalFields]) return null;
            return DeviceSecret.Parse(secret) == null ? null : new(nick, secret, optionalFields is [var mail] ? mail : "");
        }
    }
}
