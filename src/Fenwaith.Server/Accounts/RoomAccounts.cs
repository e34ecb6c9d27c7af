using System.Collections.Frozen;

namespace Fenwaith.Server;

/// <summary>Lets the room server check the accounts of players who connect to it.</summary>
internal sealed class RoomAccounts(Task<(Database Database, Accounts Accounts)> storage) : IAccounts
{
    private const int MaxClockDifference = 60; // maximum difference between the clocks of several servers, in seconds

    private long _lastCheckTime = Timestamps.Now;

    public async ValueTask<byte[]?> FindSecret(string login)
    {
        var accounts = (await storage).Accounts;
        return await accounts.FindByLogin(login) is { } account ? accounts.Logins.GetSecret(account)?.RoomServerKey : null;
    }

    public async ValueTask<string?> CheckSignIn(SignIn signIn)
    {
        if (!int.TryParse(signIn[SignIn.VersionField], out var version) || version < Accounts.OldestGameVersion) return null;
        return await (await storage).Accounts.FindByLogin(signIn.Login) is { Banned: false } account ? account.Nick : null;
    }

    public async ValueTask<IReadOnlySet<string>> GetRevokedLogins()
    {
        var database = (await storage).Database;
        var now = Timestamps.Now;
        var revokedLogins = await database.Read(transaction => Logins.FindInvalidLogins(transaction, _lastCheckTime - MaxClockDifference));
        _lastCheckTime = now;
        return revokedLogins.ToFrozenSet();
    }

    public async ValueTask<WarAssignment?> GetWarAssignment(string user, string room) =>
        await (await storage).Database.Read(transaction => Rosters.GetWarAssignment(transaction, user, room));
}
