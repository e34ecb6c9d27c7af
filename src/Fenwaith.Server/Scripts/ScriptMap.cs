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
internal sealed class ScriptMap(IEndpointRouteBuilder routes, Accounts accounts, Limits limits, ServerLog log)
{
    private const int LongestProfile = 1024 * 1024;

    private readonly HashSet<Script> _handled = [];

    /// <summary>Scripts that the game may call although they have no handler here.</summary>
    public IEnumerable<Script> Unhandled => Scripts.All.Except(_handled);

    /// <param name="answer">Handles the requests. If the script requires an identified sender, it only gets requests with one.</param>
    public void Handle(Script script, Func<ScriptCall, Task<ScriptReply>> answer)
    {
        _handled.Add(script);
        foreach (var folder in (string[])[Scripts.Folder, Scripts.TestFolder])
        {
            if (script.IsGet) routes.MapGet(folder + script.File, context => HandleRequest(context, script, answer));
            else routes.MapPost(folder + script.File, context => HandleRequest(context, script, answer));
        }
    }

    private async Task HandleRequest(HttpContext context, Script script, Func<ScriptCall, Task<ScriptReply>> answer)
    {
        var reply = await CreateReply(context.Request, script, answer);
        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = "text/plain; charset=utf-8";
        var text = Encoding.UTF8.GetBytes(reply.Text);
        context.Response.ContentLength = text.Length;
        await context.Response.Body.WriteAsync(text);
    }

    private async Task<ScriptReply> CreateReply(HttpRequest request, Script script, Func<ScriptCall, Task<ScriptReply>> answer)
    {
        try
        {
            var from = request.HttpContext.Connection.RemoteIpAddress ?? IPAddress.None;
            if (!limits.Allows(script, from)) return ScriptReply.TooOften;
            var form = await Form.Read(request, Form.MaxBytes);
            if (script.Refusal == Refusal.None)
            {
                if (form.IsTruncated) return ScriptCall.Refuse(script);
                return await answer(new(script, form, limits, sender: null, cipher: null) { From = from });
            }
            var nick = form.GetText(script.Sender!);
            var proof = form.GetText(script.Proof!.Name);
            var proven = await accounts.Authenticate(nick, proof, script.GetExpectedProof(nick ?? ""));
            if (proven is not var (account, cipher)) return ScriptCall.Refuse(script);
            if (account.Banned && !script.IsForBanned) return ScriptCall.Refuse(script);
            using var own = form.IsTruncated ? limits.AcquireLongProfile(account) : null;
            using var place = form.IsTruncated ? limits.AcquireLongProfile(from) : null;
            if (form.IsTruncated)
            {
                if (!script.HasProfile) return ScriptCall.Refuse(script);
                if (own is { IsAcquired: false } || place is { IsAcquired: false }) return ScriptReply.TooOften;
                form = await Form.Read(request, LongestProfile);
            }
            var call = new ScriptCall(script, form, limits, account, cipher, request.Headers[Scripts.DeviceHeader].ToString())
            {
                From = from,
            };
            if (!call.IsValid) return ScriptCall.Refuse(script);
            return limits.Allows(script, account) ? await answer(call) : ScriptReply.TooOften;
        }
        catch (Exception error) when (error is BadFieldException or InvalidDataException or BadHttpRequestException or IOException)
        {
            return ScriptCall.Refuse(script);
        }
        catch (Exception error)
        {
            // Don't tell the client what went wrong. The game treats this reply as a failed transfer, and repeats the request if it is
            // important.
            log.Write(
                Environment.TickCount64 / 1000.0, client: null, $"sent a request to {script.File} that caused an error: ", $"{error}");
            return new(500, "");
        }
    }
}
