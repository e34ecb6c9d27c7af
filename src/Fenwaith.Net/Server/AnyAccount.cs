using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Lets in everybody whose values have the right form.</summary>
public sealed class AnyAccount : IAccounts
{
    public const string ClientVersion = "94";

    public ValueTask<string?> Check(SignIn signIn)
    {
        var isWellFormed = signIn[SignIn.VersionField] == ClientVersion && signIn.User != "" && signIn[SignIn.CipherField] != "";
        return ValueTask.FromResult(isWellFormed ? signIn.User : null);
    }
}
