using System.Security.Cryptography;

namespace Fenwaith.Server;

/// <summary>
/// Lets players sign in with accounts of other services. The player signs in on a page of the service, which returns a
/// code to the game. This class exchanges it for the player's identity. <see cref="ServiceConfirmations"/> explains
/// what follows.
/// </summary>
internal sealed class SignInEndpoints(
    IReadOnlyDictionary<int, SignInSettings> serviceSettings, ServerAddress address, Database database, ServerLog log)
    : IDisposable
{
    private readonly Dictionary<int, SignInService> _services = serviceSettings.ToDictionary(
        static entry => entry.Key, entry => new SignInService(entry.Value, error => WriteLog(log, error)));

    public void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.Handle(Endpoints.GetService, request =>
            CallService(request, service => GetSignInPage(request, service)));
        endpoints.Handle(Endpoints.ConfirmService, request =>
            CallService(request, service => ConfirmSignIn(request, service)));
    }

    /// <summary>Returns the address of the service's sign-in page, and the id that this server has there.</summary>
    private async Task<EndpointReply> GetSignInPage(EndpointRequest request, SignInService service) =>
        $"{await service.GetSignInPage()} {serviceSettings[GetServiceKind(request)].ClientId}";

    /// <summary>Confirms a player's identity, and returns the player's name at the service.</summary>
    private async Task<EndpointReply> ConfirmSignIn(EndpointRequest request, SignInService service)
    {
        var serviceSecret = request["sid"]; // what the game will send instead of a password to sign in here
        var serverName = request["server"];
        if (serviceSecret == "" || !address.IsThisServer(serverName, request.IsLocal)) return Replies.False;

        var redirectPath = SignInSecret.GetRedirectPath(serverName, GetServiceKind(request));
        var port = request.GetInteger("port");
        var redirectUri = string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{port}/{redirectPath}");
        var signInSecret = new SignInSecret(request["secret"]); // proves that the game has started this sign-in
        var player = await service.ConfirmSignIn(request["code"], signInSecret, redirectUri, serverName);
        if (player == null) return Replies.False;

        await database.Write(transaction => ServiceConfirmations.Add(transaction, serviceSecret, player.Id));
        return $"{Replies.True} {EndpointRequest.ToSingleLine(player.Name)}";
    }

    /// <summary>Calls a service. If that fails, the game shows the same error as without a server.</summary>
    private async Task<EndpointReply> CallService(
        EndpointRequest request, Func<SignInService, Task<EndpointReply>> sendRequest)
    {
        if (!_services.TryGetValue(GetServiceKind(request), out var service)) return Replies.False;
        try { return await sendRequest(service); }
        catch (InvalidOperationException error) // the service can't be reached
        {
            WriteLog(log, error.Message);
            return new(503, "");
        }
    }

    private static int GetServiceKind(EndpointRequest request) => request.GetInteger("acty");

    private static void WriteLog(ServerLog log, string error) =>
        log.Write(clientNumber: null, "couldn't sign in with another service: ", error);

    public void Dispose()
    {
        foreach (var service in _services.Values) service.Dispose();
    }
}

/// <summary>
/// Stores which players have signed in at another service. The game creates a random secret for each sign-in. After the
/// service has confirmed the player, this secret opens the player's account here for a few minutes. Only its hash
/// ("print") is stored.
/// </summary>
internal static class ServiceConfirmations
{
    private const int ValiditySeconds = 600;

    public static Task Add(Transaction transaction, string serviceSecret, string playerId) => transaction.Execute(
        "INSERT INTO service_visit (print, social_id, time) VALUES (@print, @playerId, @now)",
        new { print = Hash(serviceSecret), playerId, now = Timestamps.Now });

    /// <summary>
    /// Returns the player's id at the service; null unless the service has just confirmed the player.
    /// </summary>
    public static Task<string?> FindPlayerId(Transaction transaction, string serviceSecret) =>
        transaction.QueryFirst<string?>(
            "SELECT social_id FROM service_visit WHERE print = @print AND time > @time",
            new { print = Hash(serviceSecret), time = Timestamps.Now - ValiditySeconds });

    public static Task Delete(Transaction transaction, string serviceSecret) =>
        transaction.Execute("DELETE FROM service_visit WHERE print = @print", new { print = Hash(serviceSecret) });

    private static string Hash(string serviceSecret) =>
        Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(serviceSecret)));
}
