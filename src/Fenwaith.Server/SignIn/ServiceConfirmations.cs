using System.Security.Cryptography;

namespace Fenwaith.Server;

/// <summary>
/// Stores which players have signed in at another service. The game creates a random secret for each sign-in. After the service has
/// confirmed the player, this secret opens the player's account here for a few minutes. Only its hash ("print") is stored.
/// </summary>
internal static class ServiceConfirmations
{
    private const int ValiditySeconds = 600;

    /// <param name="playerId">The player's id at the service.</param>
    public static Task Add(Transaction transaction, string signInSecret, string playerId) => transaction.Execute(
        "INSERT INTO service_visit (print, social_id, time) VALUES (@print, @playerId, @now)",
        new { print = Hash(signInSecret), playerId, now = Timestamps.Now });

    /// <summary>Returns the player's id at the service if the service has confirmed the player recently, otherwise null.</summary>
    public static Task<string?> FindPlayerId(Transaction transaction, string signInSecret) => transaction.QueryFirst<string?>(
        "SELECT social_id FROM service_visit WHERE print = @print AND time > @time",
        new { print = Hash(signInSecret), time = Timestamps.Now - ValiditySeconds });

    public static Task Delete(Transaction transaction, string signInSecret) =>
        transaction.Execute("DELETE FROM service_visit WHERE print = @print", new { print = Hash(signInSecret) });

    private static string Hash(string signInSecret) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(signInSecret)));
}
