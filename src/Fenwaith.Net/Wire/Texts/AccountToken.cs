using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Net;

/// <summary>Tells accounts apart where nothing may be told of their passwords.</summary>
public static class AccountToken
{
    public static string Of(string nick, string password) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(password), Encoding.UTF8.GetBytes(nick)).AsSpan(0, 16));
}
