using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Lets in everybody whose values have the right form, as long as there is no account store to ask.</summary>
public sealed class AnyAccount : IAccounts
{
    public const string ClientVersion = "94";

    /// <param name="log">Is told once that nobody is checked.</param>
    public AnyAccount(Action<string> log) => log("There is no account store yet: every well-formed sign-in is accepted.");

    public ValueTask<string?> Check(SignIn signIn)
    {
        var isWellFormed = signIn[SignIn.VersionField] == ClientVersion && signIn.User != "" && signIn[SignIn.CipherField] != "";
        return ValueTask.FromResult(isWellFormed ? signIn.User : null);
    }
}
