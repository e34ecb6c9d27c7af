using System.Net.Sockets;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;

namespace Fenwaith.Server;

/// <summary>
/// Handles the game's HTTP requests. Each request first passes through <see cref="HttpsEndpoint"/>, which requires
/// HTTPS from other machines, and <see cref="EndpointRouter"/>, which identifies the sender. Then it is handled by one
/// of the classes that <see cref="Start"/> registers.
/// </summary>
public sealed class Backend : IAsyncDisposable
{
    /// <summary>Disconnects clients that send requests more slowly, because they could block all connections.</summary>
    private static readonly MinDataRate _minDataRate = new(bytesPerSecond: 1000, gracePeriod: TimeSpan.FromSeconds(5));

    private const int MaxRequestBytes = 1024 * 1024;

    private readonly WebApplication _app;
    private readonly IDisposable[] _disposables;

    private Backend(WebApplication app, IDisposable[] disposables) => (_app, _disposables) = (app, disposables);

    /// <param name="listener">The socket to listen on. It is already open, so that early requests wait until the
    /// backend has started.</param>
    internal static async Task<Backend> Start(
        Socket listener, HttpsEndpoint httpsEndpoint, Database database, Accounts accounts, Outbox outbox,
        GuessLimiter guessLimiter, RoomHost roomHost, HostSettings settings, ServerAddress address)
    {
        var limits = new ClientLimits();
        var connectionLimiter = new ConnectionLimiter();
        var app = CreateApp(listener, httpsEndpoint, connectionLimiter, settings);
        var log = new ServerLog(settings.Log, getTime: static () => Environment.TickCount64 / 1000.0);
        var endpoints = new EndpointRouter(app, database, accounts, limits, log);

        var signInEndpoints = new SignInEndpoints(settings.SignInServices, address, database, log);
        signInEndpoints.RegisterHandlers(endpoints);
        var mails = new AccountMails(outbox, settings.Clock);
        new AccountEndpoints(accounts, database, guessLimiter, limits).RegisterHandlers(endpoints);
        new AccountChanges(endpoints, mails).RegisterHandlers();
        new PasswordReset(accounts, database, mails, guessLimiter, settings.Clock).RegisterHandlers(endpoints);
        NewsEndpoints.RegisterHandlers(endpoints, accounts, settings);
        new PlayerEndpoints(() => roomHost.FightingUsers).RegisterHandlers(endpoints);
        ProfileEndpoints.RegisterHandlers(endpoints);
        ProgressEndpoints.RegisterHandlers(endpoints);
        PurchaseEndpoints.RegisterHandlers(endpoints);
        PriceEndpoints.RegisterHandlers(endpoints);
        SettingsEndpoints.RegisterHandlers(endpoints);
        NoteEndpoints.RegisterHandlers(endpoints);
        ChatEndpoints.RegisterHandlers(endpoints);
        ClanEndpoints.RegisterHandlers(endpoints);
        WarEndpoints.RegisterHandlers(endpoints);
        ClanRanking.RegisterHandlers(endpoints);
        Rosters.RegisterHandlers(endpoints);
        ModeratorEndpoints.RegisterHandlers(endpoints);

        foreach (var endpoint in endpoints.UnhandledEndpoints)
        {
            settings.Log(
                $"Nothing handles {endpoint.FileName}: call endpoints.Handle for it in the class for its subject. "
                + "A new class also needs a line in Backend.");
        }

        app.MapGet("/", static _ => Task.CompletedTask); // lets monitoring tools check whether the server is running
        app.UseEndpoints(static _ => { }); // runs the handlers, after the steps that CreateApp has added
        await app.StartAsync();
        return new(app, disposables: [signInEndpoints, limits, connectionLimiter]);
    }

    private static WebApplication CreateApp(
        Socket listener, HttpsEndpoint httpsEndpoint, ConnectionLimiter connectionLimiter, HostSettings settings)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.Services.AddRoutingCore();
        builder.WebHost.UseKestrelCore().ConfigureKestrel(options =>
        {
            options.AddServerHeader = false;
            options.Limits.MaxRequestBodySize = MaxRequestBytes;
            options.Limits.MinRequestBodyDataRate = _minDataRate;
            options.Limits.RequestHeadersTimeout = TimeSpan.FromSeconds(10);
            options.Limits.MaxConcurrentConnections = ConnectionLimiter.MaxConnections;
            options.Listen(listener.LocalEndPoint!, listenOptions =>
                httpsEndpoint.ConfigureListener(listenOptions, connectionLimiter));
        }).UseSockets(options => options.CreateBoundListenSocket = _ => listener);
        var app = builder.Build();

        // Each request passes through these steps in this order.
        if (settings.AllowsPlainHttp) app.UseForwardedHeaders(HttpsEndpoint.ProxyOptions);
        app.Use(HttpsEndpoint.NormalizeClientAddress);
        app.Use(httpsEndpoint.RequireHttps);
        app.UseRouting();
        return app;
    }

    public async ValueTask DisposeAsync()
    {
        await _app.StopAsync();
        await _app.DisposeAsync();
        foreach (var part in _disposables) part.Dispose();
    }
}
