using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// This machine's credentials for the current server. Each server issues its own secret, which replaces the password. So no server ever
/// sees the secret of another one.
/// </summary>
internal static class ServerLogin
{
    /// <summary>Length of the random passwords that guests get. Every password of this length is assumed to be random.</summary>
    private const int GeneratedPasswordLength = 12;

    private static string Key => "login " + GameServer.CredentialName;
    private static string PasswordKey => "password " + GameServer.CredentialName;
    private static string MailKey => "mail " + GameServer.CredentialName;
    private static Credentials Current => Credentials.Parse(Secrets.GetText(Key));

    /// <summary>The secret that the server has issued for this machine. Null before the first sign-in to this server.</summary>
    public static DeviceSecret? Secret => DeviceSecret.Parse(Current.SecretText);

    public static string Nick => Current.Nick;

    /// <summary>Encrypts the data sent between the game and the server.</summary>
    public static Cipher Cipher => Secret?.Cipher ?? Encryptor.GetCipher("");

    /// <summary>
    /// Whether the player has chosen a password, so that they can sign in on other machines. A guest's password is random and never shown.
    /// </summary>
    public static bool HasOwnPassword => Current.HasOwnPassword;

    /// <summary>
    /// The password of a new account, or one that the player has just chosen, until the server has confirmed it. Before the first sign-in
    /// to this server, this is the password that older versions of the game used for all servers.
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
    /// Mail address of the account on this server. Once the player has signed in, the default is the address that older versions of the
    /// game stored for all servers.
    /// </summary>
    public static string Mail
    {
        get => Preferences.GetText(MailKey, Secret == null ? "" : Preferences.GetText(ProfileKeys.Mail));
        set => Preferences.Set(MailKey, value);
    }

    public static string GeneratePassword() => RandomText.CreatePassword(GeneratedPasswordLength);
    public static bool IsGeneratedPassword(string password) => password.Length == GeneratedPasswordLength;

    /// <summary>Whether there is a secret or a password to sign in with.</summary>
    public static bool HasCredentials => Secret != null || Password != "";

    public static void Store(string nick, string secret, bool hasOwnPassword) =>
        Secrets.Set(Key, Credentials.Format(nick, secret, hasOwnPassword));

    /// <summary>Deletes the password after a secret has replaced it.</summary>
    public static void DeletePassword()
    {
        Password = "";
        // Older versions of the game used one password for all servers. Keep it if it's random: other servers may still ask for it, and the
        // player doesn't know it.
        if (GameServer.IsShared && !IsGeneratedPassword(Secrets.GetText(ProfileKeys.Password))) Secrets.Set(ProfileKeys.Password, "");
    }

    public static void DeleteSecret() => Secrets.Set(Key, "");

    /// <summary>What this machine stores about the player's account on a server, as text with spaces between the fields.</summary>
    private readonly record struct Credentials(string Nick, string SecretText, bool HasOwnPassword)
    {
        private const string OwnPasswordMarker = "own";

        public static Credentials Parse(string text)
        {
            var fields = text.Split(' ');
            return new(fields[0], fields.Length > 1 ? fields[1] : "", fields is [_, _, OwnPasswordMarker]);
        }

        public static string Format(string nick, string secret, bool hasOwnPassword) =>
            $"{nick} {secret} {(hasOwnPassword ? OwnPasswordMarker : "")}".TrimEnd();
    }
}
