using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Lets players into the rooms under the names of their accounts.</summary>
internal sealed class RoomAccounts(Task<(Database Database, Accounts Accounts)> store) : IAccounts
{
    public async ValueTask<byte[]?> SecretOf(string user)
    {
        var accounts = (await store).Accounts;
        return await accounts.Find(user) is { } account ? SignIn.SecretOf(accounts.PasswordOf(account)) : null;
    }

    public async ValueTask<string?> Check(SignIn signIn)
    {
        if (!int.TryParse(signIn[SignIn.VersionField], out var version) || version < Accounts.OldestVersion) return null;
        return await (await store).Accounts.Find(signIn.User) is { Banned: false } account ? account.Nick : null;
    }
}
