using System.Net.Sockets;
using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;

namespace Fenwaith.Server;

/// <summary>
/// Handles the game's HTTP requests. Each request first passes through <see cref="HttpsEndpoint"/>, which requires HTTPS from other
/// machines, and <see cref="ScriptMap"/>, which identifies the sender. Then the class for its subject handles it. <see cref="Start"/>
/// has a line for each of these classes.
/// </summary>
public sealed class Backend : IAsyncDisposable
{
    /// <summary>
    /// Clients that send a request more slowly than this are disconnected. Otherwise, somebody could block all connections with requests
    /// that never end.
    /// </summary>
    private static readonly MinDataRate _minDataRate = new(bytesPerSecond: 1000, gracePeriod: TimeSpan.FromSeconds(5));

    private const int LongestRequest = 1024 * 1024;

    private readonly WebApplication _app;
    private readonly Limits _limits;
    private readonly SignInScripts _signInScripts;

    private Backend(WebApplication app, SignInScripts services, Limits limits)
    {
        _app = app;
        _signInScripts = services;
        _limits = limits;
    }

    /// <param name="listener">The socket to listen on. It is already open, so that early requests wait until the backend has
    /// started.</param>
    internal static async Task<Backend> Start(
        Socket listener, HttpsEndpoint door, Database database, Accounts accounts, Outbox outbox, GuessLimiter tries,
        RoomHost rooms, HostSettings settings, Func<string, bool, bool> isThisServer)
    {
        var limits = new Limits();
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.Services.AddRoutingCore();
        builder.WebHost.UseKestrelCore().ConfigureKestrel(options =>
        {
            options.AddServerHeader = false;
            options.Limits.MaxRequestBodySize = LongestRequest;
            options.Limits.MinRequestBodyDataRate = _minDataRate;
            options.Limits.RequestHeadersTimeout = TimeSpan.FromSeconds(10);
            options.Limits.MaxConcurrentConnections = Limits.MaxConnections;
            options.Listen(listener.LocalEndPoint!, listen => door.Open(listen, limits));
        }).UseSockets(options => options.CreateBoundListenSocket = _ => listener);
        var app = builder.Build();
        if (settings.AllowsPlainHttp) app.UseForwardedHeaders(HttpsEndpoint.ProxyOptions);
        app.Use(door.Check);
        app.UseRouting();
        var log = new ServerLog(settings.Log);
        var scripts = new ScriptMap(app, accounts, limits, log);
        var services = new SignInScripts(settings.Services, isThisServer, database, why =>
            log.Write(Environment.TickCount64 / 1000.0, client: null, "couldn't sign in with another service: ", why));
        services.Map(scripts);
        new AccountScripts(accounts, database, tries, limits).Map(scripts);
        new AccountChanges(accounts, database, outbox, tries, settings.Clock).Map(scripts);
        ProfileScripts.Map(scripts, database);
        NewsScripts.Map(scripts, accounts, database, settings);
        BattleScripts.Map(scripts, database);
        PurchaseScripts.Map(scripts, database);
        WalletScripts.Map(scripts, database);
        PriceScripts.Map(scripts, database);
        SettingsScripts.Map(scripts, database);
        NoteScripts.Map(scripts, database);
        ChatScripts.Map(scripts, database);
        ClanScripts.Map(scripts, database);
        WarScripts.Map(scripts, database);
        Rosters.Map(scripts, database);
        PlayerScripts.Map(scripts, accounts, database, () => rooms.FightingUsers);
        foreach (var script in scripts.Unhandled)
        {
            settings.Log($"Nothing handles {script.File}: call scripts.Handle for it in the class for its subject. "
                + "A new class also needs a line in Backend.Start.");
        }
        app.MapGet("/", static _ => Task.CompletedTask); // lets monitoring tools check whether the server is running
        app.UseEndpoints(static _ => { });
        await app.StartAsync();
        return new(app, services, limits);
    }

    public async ValueTask DisposeAsync()
    {
        await _app.StopAsync();
        await _app.DisposeAsync();
        _signInScripts.Dispose();
        _limits.Dispose();
    }
}
