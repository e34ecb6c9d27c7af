using System.Text;

namespace Fenwaith.Game;

public static class CryptUtils
{
    /// <summary>Encrypts a string by XOR with a repeating key. A second call with the same key decrypts it.</summary>
    public static string XorCrypt(string text, string key) =>
        string.Create(text.Length, (text, key), static (result, input) =>
        {
            for (var i = 0; i < result.Length; i++) result[i] = (char)(input.text[i] ^ input.key[i % input.key.Length]);
        });

    public static string EncodeToBase64(string plainText) => Convert.ToBase64String(Encoding.UTF8.GetBytes(plainText));
    public static string DecodeFromBase64(string base64Text) => Encoding.UTF8.GetString(Convert.FromBase64String(base64Text));
}
