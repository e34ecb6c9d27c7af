namespace Fenwaith.Net;

/// <summary>Decides who may sign in to the room server. The methods may complete later and on any thread.</summary>
public interface IAccounts
{
    /// <summary>Returns the secret of a login, which is never sent. Null rejects the login, and an empty secret lets anybody in.</summary>
    ValueTask<byte[]?> FindSecret(string login);

    /// <summary>Returns the user's name, or null to reject them. The client has already proved that it knows the login's secret.</summary>
    ValueTask<string?> CheckSignIn(SignIn signIn);

    /// <summary>Returns the logins that were revoked since the last call, and perhaps older ones. Their clients are disconnected.</summary>
    ValueTask<IReadOnlySet<string>> GetRevokedLogins();

    /// <summary>Returns the player's side in the clan war that is fought in this room; null on servers without clans.</summary>
    ValueTask<WarAssignment?> GetWarAssignment(string user, string room) => ValueTask.FromResult<WarAssignment?>(null);
}

/// <summary>A player's side in a clan war, and the seconds until the war begins.</summary>
/// <param name="WarSide">1 for the clan that declared the war, 2 for the other clan, 0 if neither clan has chosen the player.</param>
public readonly record struct WarAssignment(int WarSide, double SecondsToWar);

/// <summary>Lets in everybody whose sign-in values are well formed.</summary>
public sealed class UncheckedAccounts : IAccounts
{
    public const string ClientVersion = "94";

    public ValueTask<byte[]?> FindSecret(string login) => ValueTask.FromResult<byte[]?>([]);

    public ValueTask<string?> CheckSignIn(SignIn signIn)
    {
        var isWellFormed = signIn[SignIn.VersionField] == ClientVersion && signIn[SignIn.UserField] != "";
        return ValueTask.FromResult(isWellFormed ? signIn[SignIn.UserField] : null);
    }

    public ValueTask<IReadOnlySet<string>> GetRevokedLogins() => ValueTask.FromResult<IReadOnlySet<string>>(ImmutableHashSet<string>.Empty);
}
