using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;
using Endpoint = Fenwaith.Net.Endpoint;

namespace Fenwaith.Server;

/// <summary>Connects the addresses of the endpoints with their handlers.</summary>
internal sealed class EndpointRouter(IEndpointRouteBuilder routes, Accounts accounts, ClientLimits limits, ServerLog log)
{
    private readonly HashSet<Endpoint> _handledEndpoints = [];

    /// <summary>Endpoints that the game may call although they have no handler here.</summary>
    public IEnumerable<Endpoint> UnhandledEndpoints => Endpoints.All.Except(_handledEndpoints);

    /// <param name="handler">Handles the requests. If the endpoint requires an identified sender, it only gets requests with one.</param>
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
}
