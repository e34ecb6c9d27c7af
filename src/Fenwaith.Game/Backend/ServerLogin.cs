using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// This machine's sign-in at the current server. Each server gives it a secret of its own, which replaces the password. No server ever sees
/// another's secret.
/// </summary>
internal static class ServerLogin
{
    private const string OwnPassword = "own";

    /// <summary>
    /// Length of the random passwords for guests. A player whose own password has this length is taken for a guest, and asked for it once
    /// more than needed.
    /// </summary>
    private const int LettersOfDrawn = 12;

    private static string Key => "login " + GameServer.Identity;
    private static string PasswordKey => "password " + GameServer.Identity;
    private static string MailKey => "mail " + GameServer.Identity;
    private static string[] Words => Secrets.Text(Key).Split(' ');

    /// <summary>Null before the first sign-in at this server.</summary>
    public static MachineSecret? Secret => Words is [_, var secret, ..] ? MachineSecret.Read(secret) : null;

    public static string Nick => Words[0];

    /// <summary>Encrypts what is sent between the game and the server.</summary>
    public static Cipher Cipher => Secret?.Cipher ?? Encryptor.CipherOf("");

    /// <summary>
    /// Whether the player knows a password that opens the account on other machines. A guest's is random and never shown.
    /// </summary>
    public static bool HasOwnPassword => Words is [_, _, OwnPassword];

    /// <summary>
    /// A password that the server may not have confirmed yet: of a new account, or newly chosen by the player. Before the first sign-in at
    /// this server, it is the password that the previous version used for all servers.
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
    /// Mail address of the account at this server. Other servers never get it. The previous version stored one address for all servers,
    /// which is used where the player has signed in before.
    /// </summary>
    public static string Mail
    {
        get => Preferences.Text(MailKey, Secret == null ? "" : Preferences.Text(ProfileKeys.Mail));
        set => Preferences.Set(MailKey, value);
    }

    public static string DrawPassword() => StringUtils.RandomPassword(LettersOfDrawn);
    public static bool IsDrawn(string password) => password.Length == LettersOfDrawn;

    /// <summary>Whether there is a secret or a password to sign in with.</summary>
    public static bool IsKnown => Secret != null || Password != "";

    public static void Store(string nick, string secret, bool hasOwnPassword)
    {
        var whose = hasOwnPassword ? OwnPassword : "";
        Secrets.Set(Key, $"{nick} {secret} {whose}".TrimEnd());
    }

    /// <summary>Deletes the password, once a secret has replaced it.</summary>
    public static void ForgetPassword()
    {
        Password = "";
        // The previous version's password also opens accounts at other servers. A random one is kept for them, because the guest doesn't
        // know it.
        if (GameServer.IsShared && !IsDrawn(Secrets.Text(ProfileKeys.Password))) Secrets.Set(ProfileKeys.Password, "");
    }

    public static void Forget() => Secrets.Set(Key, "");
}
