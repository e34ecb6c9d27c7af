using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Knows who may sign in.</summary>
public interface IAccounts
{
    /// <summary>The user's id, or null when the values are refused. The answer may come later and from any thread; the server goes on meanwhile.</summary>
    ValueTask<string?> Check(SignIn signIn);
}
