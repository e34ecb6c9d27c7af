using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Signs players in with a confirmation from another service, which can be used once within a few minutes. The player's id at that
/// service isn't enough, because it is public.
/// </summary>
internal sealed class ServiceLogin(Accounts accounts, Database database)
{
    public Task<EndpointReply> SignIn(LoginRequest login) => database.Write<EndpointReply>(async transaction =>
    {
        if (await ServiceConfirmations.FindPlayerId(transaction, login.ServiceSecret) is not { } id) return Replies.NoSuchSocialId;
        var account = await transaction.QueryFirst(
            $"SELECT {Account.ColumnList} FROM account WHERE social_kind = @kind AND social_id = @id" + transaction.ForUpdateClause,
            new { kind = login.ServiceKind, id }, Account.ReadRow);
        if (account == null) return Replies.NoSuchSocialId;
        if (account.Banned) return Replies.Banned;
        await ServiceConfirmations.Delete(transaction, login.ServiceSecret);
        return LoginRequest.CreateReply(account, await accounts.Logins.BeginLogin(transaction, account));
    });
}
