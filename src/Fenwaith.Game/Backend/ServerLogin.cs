using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// This machine's credentials for the current server. Each server issues its own secret, which replaces the password, so no server ever
/// sees another one's secret.
/// </summary>
internal static class ServerLogin
{
    private const string OwnPasswordMark = "own";

    /// <summary>
    /// Length of the random passwords of guests. A player's own password of this length is mistaken for a random one, so the player is
    /// asked for it once more than necessary.
    /// </summary>
    private const int GeneratedPasswordLength = 12;

    private static string Key => "login " + GameServer.Identity;
    private static string PasswordKey => "password " + GameServer.Identity;
    private static string MailKey => "mail " + GameServer.Identity;
    private static string[] StoredFields => Secrets.GetText(Key).Split(' ');

    /// <summary>The secret that the server has issued. Null before the first sign-in to this server.</summary>
    public static DeviceSecret? Secret => StoredFields is [_, var secret, ..] ? DeviceSecret.Read(secret) : null;

    public static string Nick => StoredFields[0];

    /// <summary>Encrypts the data sent between the game and the server.</summary>
    public static Cipher Cipher => Secret?.Cipher ?? Encryptor.GetCipher("");

    /// <summary>
    /// Whether the player has chosen a password, which lets them sign in on other machines. A guest's password is random and never shown.
    /// </summary>
    public static bool HasOwnPassword => StoredFields is [_, _, OwnPasswordMark];

    /// <summary>
    /// A password that the server may not have confirmed yet, either of a new account or newly chosen by the player. Before the first
    /// sign-in to this server, the password that the previous version of the game used for all servers.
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
    /// Mail address of the account on this server. It is never sent to other servers. The previous version of the game stored one address
    /// for all servers, which is used if the player has signed in to this one before.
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
        // The previous version used one password for all servers. A random one is kept for the others, because the guest doesn't know it.
        if (GameServer.IsShared && !IsGeneratedPassword(Secrets.GetText(ProfileKeys.Password))) Secrets.Set(ProfileKeys.Password, "");
    }

    public static void DeleteSecret() => Secrets.Set(Key, "");
}
