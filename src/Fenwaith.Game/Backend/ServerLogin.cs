using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// This machine's sign-in at the current server. Each server gives it a secret of its own, which replaces the password. No server ever sees
/// another's secret.
/// </summary>
internal static class ServerLogin
{
    private const string OwnPasswordMark = "own";

    /// <summary>
    /// Length of the random passwords for guests. A player whose own password has this length is taken for a guest, and asked for it once
    /// more than needed.
    /// </summary>
    private const int GeneratedPasswordLength = 12;

    private static string Key => "login " + GameServer.Identity;
    private static string PasswordKey => "password " + GameServer.Identity;
    private static string MailKey => "mail " + GameServer.Identity;
    private static string[] StoredFields => Secrets.GetText(Key).Split(' ');

    /// <summary>Null before the first sign-in at this server.</summary>
    public static DeviceSecret? Secret => StoredFields is [_, var secret, ..] ? DeviceSecret.Read(secret) : null;

    public static string Nick => StoredFields[0];

    /// <summary>Encrypts what is sent between the game and the server.</summary>
    public static Cipher Cipher => Secret?.Cipher ?? Encryptor.GetCipher("");

    /// <summary>
    /// Whether the player knows a password that opens the account on other machines. A guest's is random and never shown.
    /// </summary>
    public static bool HasOwnPassword => StoredFields is [_, _, OwnPasswordMark];

    /// <summary>
    /// A password that the server may not have confirmed yet: of a new account, or newly chosen by the player. Before the first sign-in at
    /// this server, it is the password that the previous version used for all servers.
    /// </summary>
    public static string Password
    {
        get
        {
            var own = Secrets.GetText(PasswordKey);
            return own == "" && Nick == "" ? Secrets.GetText(ProfileKeys.Password) : own;
        }
        set => Secrets.Set(PasswordKey, value);
    }

    /// <summary>
    /// Mail address of the account at this server. Other servers never get it. The previous version stored one address for all servers,
    /// which is used where the player has signed in before.
    /// </summary>
    public static string Mail
    {
        get => Preferences.GetText(MailKey, Secret == null ? "" : Preferences.GetText(ProfileKeys.Mail));
        set => Preferences.Set(MailKey, value);
    }

    public static string GeneratePassword() => StringUtils.RandomPassword(GeneratedPasswordLength);
    public static bool IsGeneratedPassword(string password) => password.Length == GeneratedPasswordLength;

    /// <summary>Whether there is a secret or a password to sign in with.</summary>
    public static bool HasCredentials => Secret != null || Password != "";

    public static void Store(string nick, string secret, bool hasOwnPassword)
    {
        var whose = hasOwnPassword ? OwnPasswordMark : "";
        Secrets.Set(Key, $"{nick} {secret} {whose}".TrimEnd());
    }

    /// <summary>Deletes the password, once a secret has replaced it.</summary>
    public static void DeletePassword()
    {
        Password = "";
        // The previous version's password also opens accounts at other servers. A random one is kept for them, because the guest doesn't
        // know it.
        if (GameServer.IsShared && !IsGeneratedPassword(Secrets.GetText(ProfileKeys.Password))) Secrets.Set(ProfileKeys.Password, "");
    }

    public static void DeleteSecret() => Secrets.Set(Key, "");
}
