using System.IO;
using System.Net;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Fenwaith.Server;

/// <summary>
/// Passes requests to the handlers of their scripts. Identifies the sender of each request before reading the rest of it.
/// </summary>
internal sealed class ScriptRouter(IEndpointRouteBuilder routes, Accounts accounts, ClientLimits limits, ServerLog log)
{
    private const int MaxProfileBytes = 1024 * 1024;

    private readonly HashSet<Script> _handledScripts = [];

    /// <summary>Scripts that the game may call although they have no handler here.</summary>
    public IEnumerable<Script> UnhandledScripts => Scripts.All.Except(_handledScripts);

    /// <param name="handler">Handles the requests. If the script requires an identified sender, it only gets requests with one.</param>
    public void Handle(Script script, Func<ScriptCall, Task<ScriptReply>> handler)
    {
        _handledScripts.Add(script);
        foreach (var folder in (string[])[Scripts.Folder, Scripts.TestFolder])
        {
            if (script.IsGet) routes.MapGet(folder + script.FileName, context => HandleRequest(context, script, handler));
            else routes.MapPost(folder + script.FileName, context => HandleRequest(context, script, handler));
        }
    }

    private async Task HandleRequest(HttpContext context, Script script, Func<ScriptCall, Task<ScriptReply>> handler)
    {
        var reply = await CreateReply(context.Request, script, handler);
        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = "text/plain; charset=utf-8";
        var text = Encoding.UTF8.GetBytes(reply.Text);
        context.Response.ContentLength = text.Length;
        await context.Response.Body.WriteAsync(text);
    }

    private async Task<ScriptReply> CreateReply(HttpRequest request, Script script, Func<ScriptCall, Task<ScriptReply>> handler)
    {
        try
        {
            var address = request.HttpContext.Connection.RemoteIpAddress ?? IPAddress.None;
            if (!limits.AllowsRequest(script, address)) return ScriptReply.TooManyRequests;
            var form = await Form.Read(request, Form.MaxBytes);
            if (script.Refusal == Refusal.None)
            {
                if (form.IsTruncated) return ScriptCall.CreateRefusal(script);
                return await handler(new(script, form, limits, sender: null, cipher: null) { SenderAddress = address });
            }
            var nick = form.GetText(script.SenderFieldName!);
            var proof = form.GetText(script.ProofField!.Name);
            var identifiedSender = await accounts.Authenticate(nick, proof, script.GetExpectedProof(nick ?? ""));
            if (identifiedSender is not var (account, cipher)) return ScriptCall.CreateRefusal(script);
            if (account.Banned && !script.IsAllowedForBanned) return ScriptCall.CreateRefusal(script);
            using var accountLease = form.IsTruncated ? limits.AcquireLongProfile(account) : null;
            using var networkLease = form.IsTruncated ? limits.AcquireLongProfile(address) : null;
            if (form.IsTruncated)
            {
                if (!script.HasProfile) return ScriptCall.CreateRefusal(script);
                if (accountLease is { IsAcquired: false } || networkLease is { IsAcquired: false }) return ScriptReply.TooManyRequests;
                form = await Form.Read(request, MaxProfileBytes);
            }
            var call = new ScriptCall(script, form, limits, account, cipher, request.Headers[Scripts.DeviceHeader].ToString())
            {
                SenderAddress = address,
            };
            if (!call.IsValid) return ScriptCall.CreateRefusal(script);
            return limits.AllowsRequest(script, account) ? await handler(call) : ScriptReply.TooManyRequests;
        }
        catch (Exception error) when (error is InvalidFieldException or InvalidDataException or BadHttpRequestException or IOException)
        {
            return ScriptCall.CreateRefusal(script);
        }
        catch (Exception error)
        {
            // Don't tell the client what went wrong. The game treats this reply as a failed transfer, and repeats the request if it is
            // important.
            log.Write(
                Environment.TickCount64 / 1000.0, clientNumber: null, $"sent a request to {script.FileName} that caused an error: ", $"{error}");
            return new(500, "");
        }
    }
}
