using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;
using Endpoint = Fenwaith.Net.Endpoint;

namespace Fenwaith.Server;

/// <summary>Handles a request that changes the database.</summary>
/// <param name="sender">The sender's account as it is now. The request has an older copy.</param>
internal delegate Task<EndpointReply> WriteHandler(Transaction transaction, Account sender, EndpointRequest request);

/// <summary>Connects the addresses of the endpoints with their handlers, and runs the handlers' transactions.</summary>
internal sealed class EndpointRouter(
    IEndpointRouteBuilder routes, Database database, Accounts accounts, ClientLimits limits, ServerLog log)
{
    private readonly HashSet<Endpoint> _handledEndpoints = [];

    public Database Database => database;

    /// <summary>Endpoints that the game may call, but that have no handler yet because a developer forgot it.</summary>
    public IEnumerable<Endpoint> UnhandledEndpoints => Endpoints.All.Except(_handledEndpoints);

    /// <param name="handler">Handles the requests. If the endpoint requires an identified sender, it only gets requests
    /// with one.</param>
    public void Handle(Endpoint endpoint, Func<EndpointRequest, Task<EndpointReply>> handler)
    {
        _handledEndpoints.Add(endpoint);
        var route = new EndpointRoute(endpoint, handler, accounts, limits, log);
        foreach (var folder in (string[])[Endpoints.Folder, Endpoints.TestFolder])
        {
            if (endpoint.IsGetRequest) routes.MapGet(folder + endpoint.FileName, route.HandleRequest);
            else routes.MapPost(folder + endpoint.FileName, route.HandleRequest);
        }
    }

    /// <summary>Handles requests that only read from the database.</summary>
    public void HandleRead(Endpoint endpoint, Func<Transaction, EndpointRequest, Task<EndpointReply>> handler) =>
        Handle(endpoint, request => database.Read(transaction => handler(transaction, request)));

    /// <summary>Handles requests that change something of the sender's.</summary>
    public void HandleWrite(Endpoint endpoint, WriteHandler handler) =>
        Handle(endpoint, request => Write(request, handler));

    /// <summary>Handles requests that also affect other players; see <see cref="Transaction.LockGlobally"/>.</summary>
    public void HandleLockedWrite(Endpoint endpoint, WriteHandler handler) =>
        Handle(endpoint, request => WriteLocked(request, handler));

    /// <summary>Like <see cref="HandleWrite"/>, for handlers that do more before or after the change.</summary>
    public Task<EndpointReply> Write(EndpointRequest request, WriteHandler handler) =>
        limits.RunQueued(request.Sender, request.SenderAddress, () =>
            database.Write(transaction => Run(transaction, request, handler)));

    /// <summary>Like <see cref="HandleLockedWrite"/>, for handlers that do more before or after the change.</summary>
    public Task<EndpointReply> WriteLocked(EndpointRequest request, WriteHandler handler) =>
        limits.RunQueued(request.Sender, request.SenderAddress, () => database.Write(async transaction =>
        {
            await transaction.LockGlobally();
            return await Run(transaction, request, handler);
        }));

    private static async Task<EndpointReply> Run(Transaction transaction, EndpointRequest request, WriteHandler handler)
    {
        // Since the sender was identified, the account may have changed, or another device may have signed in.
        var sender = await AccountTable.LockAndReload(transaction, request.Sender);
        if (sender == null || sender.Login != request.Sender.Login) return request.Refusal;
        return await handler(transaction, sender, request);
    }
}

/// <summary>The server's reply to a request. A text alone is a reply with the status 200.</summary>
public readonly record struct EndpointReply(int Status, string Text)
{
    public static readonly EndpointReply TooManyRequests = new(429, ""); // the game can try again later
    public static readonly EndpointReply ServerError = new(500, ""); // the game repeats important requests

    /// <summary>Returns the reply to an invalid request, or to a sender who isn't allowed to make it.</summary>
    public static EndpointReply CreateRefusal(Endpoint endpoint) => new(endpoint.Refusal.Status, endpoint.Refusal.Text);

    public static implicit operator EndpointReply(string text) => new(200, text);
}
