using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Signs players in with their accounts at other services. The game creates a random text for each sign-in. After the service has confirmed
/// the player, this text opens the player's account here for a few minutes.
/// </summary>
/// <param name="isThisServer">Returns whether a name belongs to this server. Its second argument is whether the sender is on this
/// machine.</param>
internal sealed class SignInScripts(
    IReadOnlyDictionary<int, SignInSettings> settings, Func<string, bool, bool> isThisServer,
    Database database, Action<string> log) : IDisposable
{
    private const int ConfirmationSeconds = 600;

    private readonly Dictionary<int, SignInService> _services =
        settings.ToDictionary(static one => one.Key, one => new SignInService(one.Value, log));

    public void Map(ScriptMap scripts)
    {
        scripts.Handle(Scripts.GetService, call => CallService(call, async service =>
            $"{await service.GetSignInPage()} {settings[call.GetInteger("acty")].Client}"));
        scripts.Handle(Scripts.ConfirmService, call => CallService(call, service => Confirm(call, service)));
    }

    private async Task<ScriptReply> Confirm(ScriptCall call, SignInService service)
    {
        if (call["sid"] == "" || !isThisServer(call["server"], call.IsLocal)) return Answers.False;
        var place = SignInSecret.GetReturnPath(call["server"], call.GetInteger("acty"));
        var back = string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{call.GetInteger("port")}/{place}");
        if (await service.Confirm(call["code"], new(call["secret"]), back, call["server"]) is not { } player)
            return Answers.False;
        await database.Write(transaction => transaction.Execute(
            "INSERT INTO service_visit (print, social_id, time) VALUES (@print, @Id, @now)",
            new { print = Hash(call["sid"]), player.Id, now = Times.Now }));
        return $"{Answers.True} {ScriptCall.ToSingleLine(player.Name)}";
    }

    /// <summary>
    /// Sends a request to a service. If the service can't be reached, the game shows the same error as if this server couldn't be reached,
    /// and the player can try again.
    /// </summary>
    private async Task<ScriptReply> CallService(ScriptCall call, Func<SignInService, Task<ScriptReply>> ask)
    {
        if (!_services.TryGetValue(call.GetInteger("acty"), out var service)) return Answers.False;
        try { return await ask(service); }
        catch (InvalidOperationException error)
        {
            log(error.Message);
            return new(503, "");
        }
    }

    /// <summary>Returns the player's id at the service if the service has confirmed the player recently, otherwise null.</summary>
    public static Task<string?> FindConfirmedId(Transaction transaction, string sent) => transaction.QueryFirst<string?>(
        "SELECT social_id FROM service_visit WHERE print = @print AND time > @time",
        new { print = Hash(sent), time = Times.Now - ConfirmationSeconds });

    public static Task DeleteConfirmation(Transaction transaction, string sent) =>
        transaction.Execute("DELETE FROM service_visit WHERE print = @print", new { print = Hash(sent) });

    private static string Hash(string sent) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(sent)));

    public void Dispose()
    {
        foreach (var service in _services.Values) service.Dispose();
    }
}
