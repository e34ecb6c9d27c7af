using System.Threading.Tasks;

namespace Fenwaith.Net;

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
