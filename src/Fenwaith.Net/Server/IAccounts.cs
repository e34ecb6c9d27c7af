using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Knows who may sign in. The answers may come later and from any thread; the server goes on meanwhile.</summary>
public interface IAccounts
{
    /// <summary>
    /// What a client of that login and the server both have and never send; none when there is no such login,
    /// and an empty one to believe anybody.
    /// </summary>
    ValueTask<byte[]?> SecretOf(string login);

    /// <summary>The name of whoever has shown that the login is his, or null when he may not come in.</summary>
    ValueTask<string?> Check(SignIn signIn);

    /// <summary>
    /// The logins that have ended since this was asked last, and perhaps others that ended before.
    /// Whoever came with one has to go.
    /// </summary>
    ValueTask<IReadOnlySet<string>> Ended();

    /// <summary>Where a player fights in the war of that room; nothing where there are no clans.</summary>
    ValueTask<WarPlace?> PlaceInWar(string user, string room) => ValueTask.FromResult<WarPlace?>(null);
}

/// <param name="Side">1 has declared the war, 2 was invited. 0 is for whom no clan has chosen for it.</param>
/// <param name="SecondsToWar">Less than none when it has begun.</param>
public readonly record struct WarPlace(int Side, double SecondsToWar);
