using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// This machine's credentials for the current server. Each server issues its own secret, which replaces the password. So no server ever
/// sees the secret of another one.
/// </summary>
internal static class ServerLogin
{
    private const string OwnPasswordMarker = "own";

    /// <summary>
    /// Length of the random passwords that guests get. If a player chooses a password of this length, it's mistaken for a random one, and
    /// the player has to enter it once more than necessary.
    /// </summary>
    private const int GeneratedPasswordLength = 12;

    private static string Key => "login " + GameServer.CredentialName;
    private static string PasswordKey => "password " + GameServer.CredentialName;
    private static string MailKey => "mail " + GameServer.CredentialName;
    private static string[] StoredFields => Secrets.GetText(Key).Split(' ');

    /// <summary>The secret that the server has issued for this machine. Null before the first sign-in to this server.</summary>
    public static DeviceSecret? Secret => StoredFields is [_, var secret, ..] ? DeviceSecret.Parse(secret) : null;

    public static string Nick => StoredFields[0];

    /// <summary>Encrypts the data sent between the game and the server.</summary>
    public static Cipher Cipher => Secret?.Cipher ?? Encryptor.GetCipher("");

    /// <summary>
    /// Whether the player has chosen a password, so that they can sign in on other machines. A guest's password is random and never shown.
    /// </summary>
    public static bool HasOwnPassword => StoredFields is [_, _, OwnPasswordMarker];

    /// <summary>
    /// A password that the server may not have confirmed yet. It belongs to a new account, or the player has just chosen it. Before the
    /// first sign-in to this server, this is the password that the previous version of the game used for all servers.
    /// </summary>
    public static string Password
    {
        get
        {
            var serverPassword = Secrets.GetText(PasswordKey);
            return serverPassword == "" && Nick == "" ? Secrets.GetText(ProfileKeys.Password) : serverPassword;
        }
        set => Secrets.Set(PasswordKey, value);
    }

    /// <summary>
    /// Mail address of the account on this server. It's never sent to other servers. The previous version of the game stored one address
    /// for all servers, which is used if the player has signed in to this server before.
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
        var passwordMarker = hasOwnPassword ? OwnPasswordMarker : "";
        Secrets.Set(Key, $"{nick} {secret} {passwordMarker}".TrimEnd());
    }

    /// <summary>Deletes the password after a secret has replaced it.</summary>
    public static void DeletePassword()
    {
        Password = "";
        // The previous version of the game used a single password for all servers. If that password is random, keep it for the other
        // servers: a guest doesn't know it and couldn't enter it there.
        if (GameServer.IsShared && !IsGeneratedPassword(Secrets.GetText(ProfileKeys.Password))) Secrets.Set(ProfileKeys.Password, "");
    }

    public static void DeleteSecret() => Secrets.Set(Key, "");
}
