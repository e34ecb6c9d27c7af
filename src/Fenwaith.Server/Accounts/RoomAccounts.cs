using System.Collections.Frozen;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Lets the room server check the accounts of players who connect to it.</summary>
internal sealed class RoomAccounts(Task<(Database Database, Accounts Accounts)> store) : IAccounts
{
    /// <summary>Maximum difference between the clocks of several servers, in seconds.</summary>
    private const int MaxClockDifference = 60;

    private long _lastCheck = Times.Now;

    public async ValueTask<byte[]?> FindSecret(string login)
    {
        var accounts = (await store).Accounts;
        return await accounts.FindByLogin(login) is { } account ? accounts.Logins.GetSecret(account)?.RoomKey : null;
    }

    public async ValueTask<string?> CheckSignIn(SignIn signIn)
    {
        if (!int.TryParse(signIn[SignIn.VersionField], out var version) || version < Accounts.OldestVersion) return null;
        return await (await store).Accounts.FindByLogin(signIn.Login) is { Banned: false } account ? account.Nick : null;
    }

    public async ValueTask<IReadOnlySet<string>> GetEndedLogins()
    {
        var database = (await store).Database;
        var now = Times.Now;
        var ended = await database.Read(transaction => Logins.GetEndedSince(transaction, _lastCheck - MaxClockDifference));
        _lastCheck = now;
        return ended.ToFrozenSet();
    }

    public async ValueTask<WarPlace?> GetWarPlace(string user, string room) =>
        await (await store).Database.Read(transaction => WarScripts.GetWarPlace(transaction, user, room));
}
