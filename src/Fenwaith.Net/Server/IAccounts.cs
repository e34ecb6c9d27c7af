using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Decides who may sign in. Answers may arrive later and on any thread, and don't block the server.</summary>
public interface IAccounts
{
    /// <summary>
    /// Returns the secret that the server shares with a login's clients. It is never sent. Null if the login doesn't exist; empty to let
    /// anybody in.
    /// </summary>
    ValueTask<byte[]?> FindSecret(string login);

    /// <summary>Returns the user's name, or null to reject them. The client has already proved that it knows the login's secret.</summary>
    ValueTask<string?> CheckSignIn(SignIn signIn);

    /// <summary>
    /// Returns logins that were revoked since the last call, perhaps with older ones. Clients that use them are disconnected.
    /// </summary>
    ValueTask<IReadOnlySet<string>> GetEndedLogins();

    /// <summary>Returns the player's side in the clan war of that room; null on servers without clans.</summary>
    ValueTask<WarPlace?> GetWarPlace(string user, string room) => ValueTask.FromResult<WarPlace?>(null);
}

/// <summary>A player's side in a clan war, and the seconds until the war begins.</summary>
/// <param name="Side">1 for the clan that declared the war, 2 for the other clan, 0 if neither clan has chosen the player.</param>
/// <param name="SecondsToWar">Negative once the war has begun.</param>
public readonly record struct WarPlace(int Side, double SecondsToWar);
