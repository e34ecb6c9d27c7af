using Microsoft.AspNetCore.Http;
using Endpoint = Fenwaith.Net.Endpoint;

namespace Fenwaith.Server;

/// <summary>Checks the requests to one endpoint, passes them to its handler, and sends the replies.</summary>
internal sealed class EndpointRoute(
    Endpoint endpoint, Func<EndpointRequest, Task<EndpointReply>> handler,
    Accounts accounts, ClientLimits limits, ServerLog log)
{
    private const int MaxProfileBytes = 1024 * 1024;

    /// <summary>The reply to invalid requests, and to those from a wrong sender.</summary>
    private readonly EndpointReply _refusal = EndpointReply.CreateRefusal(endpoint);

    public async Task HandleRequest(HttpContext context)
    {
        var reply = await CreateReply(context.Request);
        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = "text/plain; charset=utf-8";
        var text = Encoding.UTF8.GetBytes(reply.Text);
        context.Response.ContentLength = text.Length;
        await context.Response.Body.WriteAsync(text);
    }

    private async Task<EndpointReply> CreateReply(HttpRequest request)
    {
        try { return await CheckAndHandle(request); }
        catch (Exception error)
            when (error is InvalidFieldException or InvalidDataException or BadHttpRequestException or IOException)
        {
            return _refusal;
        }
        catch (Exception error)
        {
            // The log writes "A client" before this text.
            log.Write(clientNumber: null, $"sent a request to {endpoint.FileName} that caused an error: ", $"{error}");
            return EndpointReply.ServerError;
        }
    }

    /// <summary>Checks the cheapest things first, so that an attacker's requests cause little work.</summary>
    private async Task<EndpointReply> CheckAndHandle(HttpRequest request)
    {
        var address = request.HttpContext.Connection.RemoteIpAddress ?? IPAddress.None;
        if (!limits.AllowsUnidentifiedRequest(endpoint, address)) return EndpointReply.TooManyRequests;
        var form = await Form.Read(request, Form.MaxBytes);
        if (!endpoint.NeedsSender)
        {
            if (form.IsTruncated) return _refusal;
            return await handler(new(endpoint, form, new RequestSender(address)));
        }

        if (await IdentifySender(form) is not { } identity) return _refusal;
        var device = request.Headers[Endpoints.DeviceHeader].ToString();
        var sender = new RequestSender(address, identity.Account, identity.Cipher, device);
        // A truncated form has only the fields that identify the sender. The rest is read now that the sender is known.
        if (!form.IsTruncated) return await HandleIdentified(form, sender);
        return endpoint.HasProfile ? await HandleProfileUpload(request, sender, identity.Account) : _refusal;
    }

    /// <summary>Identifies the sender by the nick and the proof, which all endpoints that need a sender have.</summary>
    private async Task<(Account Account, Cipher Cipher)?> IdentifySender(Form form)
    {
        var nick = form.GetText(endpoint.SenderFieldName!);
        var proof = form.GetText(endpoint.ProofField!.Name);
        var sender = await accounts.Authenticate(nick, proof, endpoint.GetExpectedProof(nick ?? ""));
        return sender is { Account.Banned: true } && !endpoint.IsAllowedWhenBanned ? null : sender;
    }

    /// <summary>Reads a form with a whole profile, unless the sender is already sending too many of them.</summary>
    private async Task<EndpointReply> HandleProfileUpload(HttpRequest request, RequestSender sender, Account account)
    {
        using var accountLease = limits.AcquireProfileUpload(account);
        using var networkLease = limits.AcquireProfileUpload(sender.Address);
        if (!accountLease.IsAcquired || !networkLease.IsAcquired) return EndpointReply.TooManyRequests;
        return await HandleIdentified(await Form.Read(request, MaxProfileBytes), sender);
    }

    private async Task<EndpointReply> HandleIdentified(Form form, RequestSender sender)
    {
        var request = new EndpointRequest(endpoint, form, sender);
        if (!request.IsValid) return _refusal;
        return limits.AllowsRequest(endpoint, request.Sender) ? await handler(request) : EndpointReply.TooManyRequests;
    }
}
