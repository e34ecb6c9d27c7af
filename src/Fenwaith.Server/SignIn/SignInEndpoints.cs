using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Asks other services to confirm players who sign in with their accounts there. See <see cref="ServiceConfirmations"/> for what follows.
/// </summary>
/// <param name="isThisServer">Returns whether a name belongs to this server. Its second argument is whether the sender is on this
/// machine.</param>
internal sealed class SignInEndpoints(
    IReadOnlyDictionary<int, SignInSettings> serviceSettings, Func<string, bool, bool> isThisServer,
    Database database, Action<string> log) : IDisposable
{
    private readonly Dictionary<int, SignInService> _services =
        serviceSettings.ToDictionary(static entry => entry.Key, entry => new SignInService(entry.Value, log));

    public void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.Handle(Endpoints.GetService, request => CallService(request, async service =>
            $"{await service.GetSignInPage()} {serviceSettings[request.GetInteger("acty")].ClientId}"));
        endpoints.Handle(Endpoints.ConfirmService, request => CallService(request, service => ConfirmSignIn(request, service)));
    }

    private async Task<EndpointReply> ConfirmSignIn(EndpointRequest request, SignInService service)
    {
        if (request["sid"] == "" || !isThisServer(request["server"], request.IsLocal)) return Replies.False;
        var returnPath = SignInSecret.GetRedirectPath(request["server"], request.GetInteger("acty"));
        var redirectUri = string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{request.GetInteger("port")}/{returnPath}");
        if (await service.ConfirmSignIn(request["code"], new(request["secret"]), redirectUri, request["server"]) is not { } player)
            return Replies.False;
        await database.Write(transaction => ServiceConfirmations.Add(transaction, request["sid"], player.Id));
        return $"{Replies.True} {EndpointRequest.ToSingleLine(player.Name)}";
    }

    /// <summary>
    /// Sends a request to a service. If the service can't be reached, the game shows the same error as if this server couldn't be reached,
    /// and the player can try again.
    /// </summary>
    private async Task<EndpointReply> CallService(EndpointRequest request, Func<SignInService, Task<EndpointReply>> sendRequest)
    {
        if (!_services.TryGetValue(request.GetInteger("acty"), out var service)) return Replies.False;
        try { return await sendRequest(service); }
        catch (InvalidOperationException error)
        {
            log(error.Message);
            return new(503, "");
        }
    }

    public void Dispose()
    {
        foreach (var service in _services.Values) service.Dispose();
    }
}
