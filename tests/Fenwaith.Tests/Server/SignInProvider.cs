using System.Collections.Concurrent;
using System.Security.Claims;
using System.Security.Cryptography;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.IdentityModel.Tokens;
using OpenIddict.Abstractions;
using static OpenIddict.Abstractions.OpenIddictConstants;
using static OpenIddict.Server.OpenIddictServerEvents;

namespace Fenwaith.Tests;

/// <summary>
/// A sign-in service (OpenID Connect) that runs on this machine. Its only user is already signed in and agrees to every sign-in. The
/// service needs no database, because it only has to remember which codes were used.
/// </summary>
internal sealed class SignInProvider : IAsyncDisposable
{
    public const string ClientId = "fenwaith";
    public const string OtherClientId = "other-game";
    public const string ClientSecret = "not very secret";
    public const string DefaultUserId = "4711";
    public const string UserName = "Ada Falk";

    private readonly ConcurrentDictionary<string, bool> _usedCodes = [];
    private readonly WebApplication _app;

    private SignInProvider(int port)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.Services.AddRoutingCore();
        builder.WebHost.UseKestrelCore().UseUrls($"http://127.0.0.1:{port}");
        builder.Services.AddAuthentication();
        builder.Services.AddOpenIddict().AddServer(server =>
        {
            // By default, the library would generate RSA keys with 4096 bits, which takes seconds.
            server.EnableDegradedMode()
                .AddSigningKey(new RsaSecurityKey(RSA.Create(2048)))
                .AddEncryptionKey(new SymmetricSecurityKey(RandomNumberGenerator.GetBytes(32)));
            server.Configure(options => options.TimeProvider = Clock);
            server.SetAuthorizationEndpointUris("authorize").SetTokenEndpointUris("token");
            server.AllowAuthorizationCodeFlow().RequireProofKeyForCodeExchange();
            server.RegisterScopes(Scopes.Profile);
            server.UseAspNetCore().DisableTransportSecurityRequirement();
            server.AddEventHandler<ValidateAuthorizationRequestContext>(handler => handler.UseInlineHandler(CheckRequest));
            server.AddEventHandler<HandleAuthorizationRequestContext>(handler => handler.UseInlineHandler(ApproveSignIn));
            server.AddEventHandler<ValidateTokenRequestContext>(handler => handler.UseInlineHandler(CheckCode));
        });
        _app = builder.Build();
        _app.UseAuthentication();
    }

    /// <summary>Starts the service with new keys.</summary>
    public static async Task<SignInProvider> Start(int port = 0)
    {
        var provider = new SignInProvider(port);
        await provider._app.StartAsync();
        return provider;
    }

    public Uri Address
    {
        get
        {
            var server = _app.Services.GetRequiredService<Microsoft.AspNetCore.Hosting.Server.IServer>();
            return new(server.Features.Get<IServerAddressesFeature>()!.Addresses.First());
        }
    }

    /// <summary>The id of the user who signs in with the browser.</summary>
    public string UserId { get; set; } = DefaultUserId;

    /// <summary>Whether the user refuses the sign-in.</summary>
    public bool RefusesSignIn { get; set; }
    public SlowClock Clock { get; } = new();

    /// <summary>The last code verifier that the server has sent.</summary>
    public string LastCodeVerifier { get; private set; } = "";

    public sealed class SlowClock : TimeProvider
    {
        public TimeSpan Lag { get; set; }

        public override DateTimeOffset GetUtcNow() => DateTimeOffset.UtcNow - Lag;
    }

    private static ValueTask CheckRequest(ValidateAuthorizationRequestContext request)
    {
        var isLocalRedirect = Uri.TryCreate(request.RedirectUri, UriKind.Absolute, out var redirectUri) && redirectUri.IsLoopback;
        if (request.ClientId is not (ClientId or OtherClientId)) request.Reject(Errors.InvalidClient);
        else if (!isLocalRedirect) request.Reject(Errors.InvalidRequest);
        return default;
    }

    private ValueTask ApproveSignIn(HandleAuthorizationRequestContext request)
    {
        if (RefusesSignIn)
        {
            request.Reject(Errors.AccessDenied);
            return default;
        }
        var user = new ClaimsIdentity("test", Claims.Name, Claims.Role);
        user.SetClaim(Claims.Subject, UserId).SetClaim(Claims.Name, UserName).SetScopes(request.Request.GetScopes());
        user.SetDestinations(static _ => [Destinations.IdentityToken]);
        request.SignIn(new ClaimsPrincipal(user));
        return default;
    }

    private ValueTask CheckCode(ValidateTokenRequestContext request)
    {
        LastCodeVerifier = request.Request.CodeVerifier!;
        if (request.ClientSecret != ClientSecret) request.Reject(Errors.InvalidClient);
        else if (!_usedCodes.TryAdd(request.Request.Code!, true)) request.Reject(Errors.InvalidGrant);
        return default;
    }

    public ValueTask DisposeAsync() => _app.DisposeAsync();
}
