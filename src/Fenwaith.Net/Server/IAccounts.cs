using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Knows which users may sign in. The answers may come later and from any thread; the server doesn't wait for them.</summary>
public interface IAccounts
{
    /// <summary>
    /// The secret that the server and the clients of this login both have, and that is never sent. Null if there is no such login, and
    /// empty to let anybody in.
    /// </summary>
    ValueTask<byte[]?> FindSecret(string login);

    /// <summary>The user's name, or null if they may not come in. The client has already proved that it has the login's secret.</summary>
    ValueTask<string?> Check(SignIn signIn);

    /// <summary>The logins that have ended since the last call, and perhaps older ones. Clients that use them are disconnected.</summary>
    ValueTask<IReadOnlySet<string>> Ended();

    /// <summary>The player's place in the clan war of that room; null on servers without clans.</summary>
    ValueTask<WarPlace?> GetWarPlace(string user, string room) => ValueTask.FromResult<WarPlace?>(null);
}

/// <param name="Side">1 for the clan that has declared the war, 2 for the other one, 0 for a player whom neither has chosen.</param>
/// <param name="SecondsToWar">Negative once the war has begun.</param>
public readonly record struct WarPlace(int Side, double SecondsToWar);
