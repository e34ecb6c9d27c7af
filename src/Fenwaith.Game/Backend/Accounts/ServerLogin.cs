namespace Fenwaith.Game;

/// <summary>What this machine stores to sign the player in to the current server. Other servers never see it.</summary>
/// <remarks>
/// A new account has a password, which is random for guests. At the first sign-in, the server issues a secret for this machine, which replaces
/// the password. If the player chooses a new password later, it is stored until the server has accepted it.
/// </remarks>
/// <param name="getServerName">Returns the name under which this machine stores data about the current server.</param>
internal sealed class ServerLogin(Func<string> getServerName)
{
    /// <summary>Length of the random passwords that guests get. Every password of this length is assumed to be random.</summary>
    private const int GuestPasswordLength = 12;

    /// <summary>Stored behind the name and the secret if the player has chosen a password.</summary>
    private const string OwnPasswordMarker = "own";

    private string AccountKey => "login " + getServerName();
    private string PasswordKey => "password " + getServerName();
    private string MailKey => "mail " + getServerName();

    /// <summary>The account's name, this machine's secret, and the marker if the player has chosen a password.</summary>
    private string[] StoredAccount => Secrets.GetText(AccountKey).Split(' ');

    /// <summary>Name of the player's account. Empty before the first sign-in to this server.</summary>
    public string Nick => StoredAccount[0];

    /// <summary>The secret that the server has issued for this machine. Null before the first sign-in to this server.</summary>
    public DeviceSecret? Secret => DeviceSecret.Parse(StoredAccount.ElementAtOrDefault(1));

    /// <summary>Whether the player has chosen the account's password, so that they can sign in elsewhere. Guests don't know theirs.</summary>
    public bool HasOwnPassword => StoredAccount is [_, _, OwnPasswordMarker];

    /// <summary>Encrypts the data sent between the game and the server. Before the first sign-in, this only uses the game's own key.</summary>
    public Cipher Cipher => Secret?.Cipher ?? Encryptor.GetCipher("");

    /// <summary>The password of a new account, or a new password, until the server has confirmed it. Otherwise empty.</summary>
    public string Password
    {
        get
        {
            var password = Secrets.GetText(PasswordKey);
            return password == "" && Nick == "" ? SharedPassword : password;
        }
        set => Secrets.Set(PasswordKey, value);
    }

    /// <summary>The password that older versions of the game used for all servers.</summary>
    private static string SharedPassword => Secrets.GetText(ProfileKeys.Password);

    /// <summary>Whether <see cref="Password"/> is one that the player has chosen, and not a guest's random one.</summary>
    public bool IsUnconfirmedPasswordOwn => Password != "" && !IsRandom(Password);

    public bool HasCredentials => Secret != null || Password != "";

    /// <summary>Mail address of the account. After the first sign-in, the default is the one that older versions stored.</summary>
    public string Mail
    {
        get => Preferences.GetText(MailKey, Secret == null ? "" : Preferences.GetText(ProfileKeys.Mail));
        set => Preferences.Set(MailKey, value);
    }

    /// <summary>Returns the password for a new account: the stored one, or a random one if there is none yet.</summary>
    public string PreparePassword()
    {
        var password = Password;
        if (password == "") password = RandomText.CreatePassword(GuestPasswordLength);
        Password = password; // stores it for this server, even if it was the shared one of older versions
        return password;
    }

    public void Store(SignInReply reply, bool hasOwnPassword)
    {
        StoreAccount(reply.Nick, reply.Secret, hasOwnPassword);
        Password = "";
        DeleteSharedPassword();
        Mail = reply.EmailAddress;
    }

    public void StoreAccount(string nick, string secret, bool hasOwnPassword) =>
        Secrets.Set(AccountKey, $"{nick} {secret} {(hasOwnPassword ? OwnPasswordMarker : "")}".TrimEnd());

    public void Rename(string newNick)
    {
        if (Secret is { } secret) StoreAccount(newNick, secret.Text, HasOwnPassword);
    }

    /// <summary>Deletes the account's name and this machine's secret, but not the password.</summary>
    public void ForgetAccount() => Secrets.Set(AccountKey, "");

    /// <summary>Deletes the password of older versions, unless it's still needed to sign in to other servers.</summary>
    private void DeleteSharedPassword()
    {
        var isUnknownToPlayer = IsRandom(SharedPassword); // they couldn't enter it on another server
        if (getServerName() != GameServer.LocalName && !isUnknownToPlayer) Secrets.Set(ProfileKeys.Password, "");
    }

    private static bool IsRandom(string password) => password.Length == GuestPasswordLength;
}
