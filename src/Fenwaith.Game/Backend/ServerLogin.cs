using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// How this machine is signed in at the server that the game plays on.
/// Each server has given it a secret of its own in place of the password, and is never shown another's.
/// </summary>
internal static class ServerLogin
{
    private const string OwnPassword = "own";

    /// <summary>What the game draws for a guest. Nobody else has passwords of that length, or he is asked once more than needed.</summary>
    private const int LettersOfDrawn = 12;

    private static string Key => "login " + GameServer.Identity;
    private static string PasswordKey => "password " + GameServer.Identity;
    private static string MailKey => "mail " + GameServer.Identity;
    private static string[] Words => Secrets.Text(Key).Split(' ');

    /// <summary>None before the first sign-in here.</summary>
    public static MachineSecret? Secret => Words is [_, var secret, ..] ? MachineSecret.Read(secret) : null;

    public static string Nick => Words[0];

    /// <summary>Enciphers what travels between game and server.</summary>
    public static Cipher Cipher => Secret?.Cipher ?? Encryptor.CipherOf("");

    /// <summary>The player knows a password that opens the account elsewhere. A guest's was drawn, and nobody has seen it.</summary>
    public static bool HasOwnPassword => Words is [_, _, OwnPassword];

    /// <summary>
    /// A password that this server may not have answered yet: of a new account, or one that the player has just chosen.
    /// Where he has never signed in, it is the one that the last version used everywhere.
    /// </summary>
    public static string Password
    {
        get
        {
            var own = Secrets.Text(PasswordKey);
            return own == "" && Nick == "" ? Secrets.Text(ProfileKeys.Password) : own;
        }
        set => Secrets.Set(PasswordKey, value);
    }

    /// <summary>
    /// The address that the account here has. No other server hears of it. The last version knew one for all, which counts where the player
    /// has signed in before.
    /// </summary>
    public static string Mail
    {
        get => Preferences.Text(MailKey, Secret == null ? "" : Preferences.Text(ProfileKeys.Mail));
        set => Preferences.Set(MailKey, value);
    }

    public static string DrawPassword() => StringUtils.RandomPassword(LettersOfDrawn);
    public static bool IsDrawn(string password) => password.Length == LettersOfDrawn;

    /// <summary>There is something to sign in with.</summary>
    public static bool IsKnown => Secret != null || Password != "";

    public static void Store(string nick, string secret, bool hasOwnPassword)
    {
        var whose = hasOwnPassword ? OwnPassword : "";
        Secrets.Set(Key, $"{nick} {secret} {whose}".TrimEnd());
    }

    /// <summary>The secret takes the password's place.</summary>
    public static void ForgetPassword()
    {
        Password = "";
        // The last version's also opens the accounts at other servers. A drawn one stays for them: no guest could sign in there without it.
        if (GameServer.IsShared && !IsDrawn(Secrets.Text(ProfileKeys.Password))) Secrets.Set(ProfileKeys.Password, "");
    }

    public static void Forget() => Secrets.Set(Key, "");
}
