namespace Fenwaith.Server;

/// <summary>
/// Lets players sign in with accounts of other services. The player signs in on a page of the service, which returns a code to the game.
/// This class exchanges it for the player's identity. <see cref="ServiceConfirmations"/> explains what follows.
/// </summary>
/// <param name="serviceSettings">The settings by the kind of service.</param>
internal sealed class SignInEndpoints(
    IReadOnlyDictionary<int, SignInSettings> serviceSettings, ServerAddress address, Database database, ServerLog log) : IDisposable
{
    private readonly Dictionary<int, SignInService> _services = serviceSettings.ToDictionary(
        static entry => entry.Key, entry => new SignInService(entry.Value, error => WriteLog(log, error)));

    private static void WriteLog(ServerLog log, string error) =>
        log.Write(clientNumber: null, "couldn't sign in with another service: ", error);

    public void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.Handle(Endpoints.GetService, request => CallService(request, async service =>
            $"{await service.GetSignInPage()} {serviceSettings[GetServiceKind(request)].ClientId}"));
        endpoints.Handle(Endpoints.ConfirmService, request => CallService(request, service => ConfirmSignIn(request, service)));
    }

    private static int GetServiceKind(EndpointRequest request) => request.GetInteger("acty");

    /// <summary>Confirms a player's identity, and returns the player's name at the service.</summary>
    private async Task<EndpointReply> ConfirmSignIn(EndpointRequest request, SignInService service)
    {
        var confirmationId = request["sid"]; // what the game will show here instead of a password
        var serverName = request["server"];
        if (confirmationId == "" || !address.IsThisServer(serverName, request.IsLocal)) return Replies.False;
        var returnPath = SignInSecret.GetRedirectPath(serverName, GetServiceKind(request));
        var redirectUri = string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{request.GetInteger("port")}/{returnPath}");
        var player = await service.ConfirmSignIn(request["code"], new(request["secret"]), redirectUri, serverName);
        if (player == null) return Replies.False;
        await database.Write(transaction => ServiceConfirmations.Add(transaction, confirmationId, player.Id));
        return $"{Replies.True} {EndpointRequest.ToSingleLine(player.Name)}";
    }

    /// <summary>Sends a request to a service. If that fails, the game shows the same error as without a server.</summary>
    private async Task<EndpointReply> CallService(EndpointRequest request, Func<SignInService, Task<EndpointReply>> sendRequest)
    {
        if (!_services.TryGetValue(GetServiceKind(request), out var service)) return Replies.False;
        try { return await sendRequest(service); }
        catch (InvalidOperationException error) // the service can't be reached
        {
            WriteLog(log, error.Message);
            return new(503, "");
        }
    }

    public void Dispose()
    {
        foreach (var service in _services.Values) service.Dispose();
    }
}
