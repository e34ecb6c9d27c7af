using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Lets players into the rooms under the names of their accounts, with the secrets of their machines.</summary>
internal sealed class RoomAccounts(Task<(Database Database, Accounts Accounts)> store) : IAccounts
{
    public async ValueTask<byte[]?> SecretOf(string login)
    {
        var accounts = (await store).Accounts;
        return await accounts.OfLogin(login) is { } account ? accounts.Logins.SecretOf(account)?.RoomKey : null;
    }

    public async ValueTask<string?> Check(SignIn signIn)
    {
        if (!int.TryParse(signIn[SignIn.VersionField], out var version) || version < Accounts.OldestVersion) return null;
        return await (await store).Accounts.OfLogin(signIn.Login) is { Banned: false } account ? account.Nick : null;
    }
}
