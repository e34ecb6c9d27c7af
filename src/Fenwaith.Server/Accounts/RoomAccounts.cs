using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Lets players into the rooms under the names of their accounts.</summary>
internal sealed class RoomAccounts(Task<(Database Database, Accounts Accounts)> store) : IAccounts
{
    public async ValueTask<string?> Check(SignIn signIn)
    {
        if (!int.TryParse(signIn[SignIn.VersionField], out var version) || version < Accounts.OldestVersion) return null;
        var known = await (await store).Accounts.Prove(signIn.User, signIn[SignIn.CipherField]);
        return known is var (account, _) && !account.Banned ? account.Nick : null;
    }
}
