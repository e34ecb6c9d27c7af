using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Game;

public static class RandomText
{
    private const string Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";

    // Leaves out l and I, which look alike.
    private const string PasswordLetters = "abcdefghijkmnopqrstuvwxyzABCDEFGHJKLMNOPQRSTUVWXYZ1234567890";

    /// <summary>Creates a name for something that only programs read, such as a room.</summary>
    public static string CreateName(int length)
    {
        var name = new StringBuilder();
        for (var i = 0; i < length; i++) name.Append(Letters[Dice.NextInteger(0, Letters.Length)]);
        return name.ToString();
    }

    /// <summary>Creates a password of 5 to 20 characters, which can't be guessed from other random values.</summary>
    public static string CreatePassword(int length) =>
        RandomNumberGenerator.GetString(PasswordLetters, Math.Clamp(length, TextRules.MinPasswordLength, TextRules.MaxPasswordLength));
}
