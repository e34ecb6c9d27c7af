using System.IO;
using System.Net;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Endpoint = Fenwaith.Net.Endpoint;

namespace Fenwaith.Server;

/// <summary>
/// Passes requests to the handlers of their endpoints. Identifies the sender of each request before reading the rest of it.
/// </summary>
internal sealed class EndpointRouter(IEndpointRouteBuilder routes, Accounts accounts, ClientLimits limits, ServerLog log)
{
    private const int MaxProfileBytes = 1024 * 1024;

    private readonly HashSet<Endpoint> _handledEndpoints = [];

    /// <summary>Endpoints that the game may call although they have no handler here.</summary>
    public IEnumerable<Endpoint> UnhandledEndpoints => Endpoints.All.Except(_handledEndpoints);

    /// <param name="handler">Handles the requests. If the endpoint requires an identified sender, it only gets requests with one.</param>
    public void Handle(Endpoint endpoint, Func<EndpointRequest, Task<EndpointReply>> handler)
    {
        _handledEndpoints.Add(endpoint);
        foreach (var folder in (string[])[Endpoints.Folder, Endpoints.TestFolder])
        {
            if (endpoint.IsGetRequest) routes.MapGet(folder + endpoint.FileName, context => HandleRequest(context, endpoint, handler));
            else routes.MapPost(folder + endpoint.FileName, context => HandleRequest(context, endpoint, handler));
        }
    }

    private async Task HandleRequest(HttpContext context, Endpoint endpoint, Func<EndpointRequest, Task<EndpointReply>> handler)
    {
        var reply = await CreateReply(context.Request, endpoint, handler);
        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = "text/plain; charset=utf-8";
        var text = Encoding.UTF8.GetBytes(reply.Text);
        context.Response.ContentLength = text.Length;
        await context.Response.Body.WriteAsync(text);
    }

    private async Task<EndpointReply> CreateReply(
        HttpRequest request, Endpoint endpoint, Func<EndpointRequest, Task<EndpointReply>> handler)
    {
        try
        {
            var address = request.HttpContext.Connection.RemoteIpAddress ?? IPAddress.None;
            if (!limits.AllowsRequest(endpoint, address)) return EndpointReply.TooManyRequests;
            var form = await Form.Read(request, Form.MaxBytes);
            if (endpoint.Refusal == Refusal.None)
            {
                if (form.IsTruncated) return EndpointRequest.CreateRefusal(endpoint);
                return await handler(new(endpoint, form, limits, sender: null, cipher: null) { SenderAddress = address });
            }
            var nick = form.GetText(endpoint.SenderFieldName!);
            var proof = form.GetText(endpoint.ProofField!.Name);
            var identifiedSender = await accounts.Authenticate(nick, proof, endpoint.GetExpectedProof(nick ?? ""));
            if (identifiedSender is not var (account, cipher)) return EndpointRequest.CreateRefusal(endpoint);
            if (account.Banned && !endpoint.IsAllowedWhenBanned) return EndpointRequest.CreateRefusal(endpoint);
            using var accountLease = form.IsTruncated ? limits.AcquireLargeUpload(account) : null;
            using var networkLease = form.IsTruncated ? limits.AcquireLargeUpload(address) : null;
            if (form.IsTruncated)
            {
                if (!endpoint.HasProfile) return EndpointRequest.CreateRefusal(endpoint);
                if (accountLease is { IsAcquired: false } || networkLease is { IsAcquired: false }) return EndpointReply.TooManyRequests;
                form = await Form.Read(request, MaxProfileBytes);
            }
            var call = new EndpointRequest(endpoint, form, limits, account, cipher, request.Headers[Endpoints.DeviceHeader].ToString())
            {
                SenderAddress = address,
            };
            if (!call.IsValid) return EndpointRequest.CreateRefusal(endpoint);
            return limits.AllowsRequest(endpoint, account) ? await handler(call) : EndpointReply.TooManyRequests;
        }
        catch (Exception error) when (error is InvalidFieldException or InvalidDataException or BadHttpRequestException or IOException)
        {
            return EndpointRequest.CreateRefusal(endpoint);
        }
        catch (Exception error)
        {
            // Don't tell the client what went wrong. The game treats this reply as a failed transfer, and repeats the request if it is
            // important.
            log.Write(
                Environment.TickCount64 / 1000.0, clientNumber: null,
                $"sent a request to {endpoint.FileName} that caused an error: ", $"{error}");
            return new(500, "");
        }
    }
}
