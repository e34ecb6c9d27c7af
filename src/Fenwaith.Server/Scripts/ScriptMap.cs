using System.IO;
using System.Net;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Fenwaith.Server;

/// <summary>Puts scripts at their addresses. Who sends is proved here, before anybody looks at the rest of a request.</summary>
public sealed class ScriptMap(IEndpointRouteBuilder routes, Accounts accounts, Action<string> log)
{
    private readonly HashSet<Script> _answered = [];

    /// <summary>Games ask for these in vain.</summary>
    public IEnumerable<Script> Unanswered => Scripts.All.Except(_answered);

    /// <param name="answer">Gets only requests whose sender is known, if the script asks for one.</param>
    public void Answer(Script script, Func<ScriptCall, Task<ScriptReply>> answer)
    {
        _answered.Add(script);
        foreach (var folder in (string[])[Scripts.Folder, Scripts.TestFolder])
        {
            if (script.IsGet) routes.MapGet(folder + script.File, context => Answer(context, script, answer));
            else routes.MapPost(folder + script.File, context => Answer(context, script, answer));
        }
    }

    private async Task Answer(HttpContext context, Script script, Func<ScriptCall, Task<ScriptReply>> answer)
    {
        var reply = await Reply(context.Request, script, answer);
        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = "text/plain; charset=utf-8";
        var text = Encoding.UTF8.GetBytes(reply.Text);
        context.Response.ContentLength = text.Length;
        await context.Response.Body.WriteAsync(text);
    }

    private async Task<ScriptReply> Reply(HttpRequest request, Script script, Func<ScriptCall, Task<ScriptReply>> answer)
    {
        try
        {
            var form = await Form.Read(request);
            var from = request.HttpContext.Connection.RemoteIpAddress ?? IPAddress.None;
            if (script.Refusal == Refusal.None) return await answer(new(script, form, sender: null, cipher: null) { From = from });
            var nick = form.Text(script.Sender!);
            var proof = form.Text(script.Proof!.Name);
            if (await accounts.Prove(nick, proof, script.ProofOf(nick ?? "")) is not var (account, cipher)) return ScriptCall.Refuse(script);
            var call = new ScriptCall(script, form, account, cipher, request.Headers[Scripts.DeviceHeader].ToString()) { From = from };
            return call.IsWhole ? await answer(call) : ScriptCall.Refuse(script);
        }
        catch (Exception error) when (error is BadFieldException or InvalidDataException or BadHttpRequestException or IOException)
        {
            return ScriptCall.Refuse(script);
        }
        catch (Exception error)
        {
            // Nobody outside learns what went wrong. To the game it is a failed transfer, which it repeats if it matters.
            log($"{script.File}: {error}");
            return new(500, "");
        }
    }
}
