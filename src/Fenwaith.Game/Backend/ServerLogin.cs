using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// How this machine is signed in at the server that the game plays on. Each server has given it a secret of its own in place of the password, and
/// is never shown another's.
/// </summary>
internal static class ServerLogin
{
    private const string OwnPassword = "own";

    private static string Key => "login " + GameServer.Identity;
    private static string[] Words => Secrets.Text(Key).Split(' ');

    /// <summary>None before the first sign-in here.</summary>
    public static MachineSecret? Secret => Words is [_, var secret, ..] ? MachineSecret.Read(secret) : null;

    public static string Nick => Words[0];

    /// <summary>Enciphers what travels between game and server.</summary>
    public static Cipher Cipher => Secret?.Cipher ?? Encryptor.CipherOf("");

    /// <summary>The player knows a password that opens the account elsewhere. A guest's was drawn, and nobody has seen it.</summary>
    public static bool HasOwnPassword => Words is [_, _, OwnPassword];

    public static void Store(string nick, string secret, bool hasOwnPassword) => Secrets.Set(Key, $"{nick} {secret} {(hasOwnPassword ? OwnPassword : "")}".TrimEnd());

    public static void Forget() => Secrets.Set(Key, "");
}
