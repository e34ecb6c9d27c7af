using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Knows who may sign in. The answers may come later and from any thread; the server goes on meanwhile.</summary>
public interface IAccounts
{
    /// <summary>What the user and the server both have and never send; none when there is no such user, and an empty one to believe anybody.</summary>
    ValueTask<byte[]?> SecretOf(string user);

    /// <summary>The id of a user who has shown that he is it, or null when the values are refused.</summary>
    ValueTask<string?> Check(SignIn signIn);
}
