using System.Threading.Tasks;
using Fenwaith.Server;

/// <summary>The game's own server in this process. It only starts if the player hasn't chosen another one.</summary>
internal sealed class InProcessServer(string dataFolder)
{
    private Task<ServerHost>? _server;

    /// <summary>Starts the server at the first call. Returns its port, or null while it is still starting.</summary>
    public int? StartAndGetPort()
    {
        _server ??= Task.Run(() => new ServerHost(new() { DataFolder = dataFolder, AllowsAnyName = true, Log = Log.Error }));
        return _server.IsCompleted ? _server.Result.Port : null;
    }

    public void Stop() => _server?.Result.Dispose();
}
