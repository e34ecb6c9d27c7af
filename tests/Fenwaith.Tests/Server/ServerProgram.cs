using System.Diagnostics;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Runs the server as a separate process, which tests can kill at any moment and restart in the same folder.</summary>
internal sealed class ServerProgram(string folder) : IDisposable
{
    private Process? _process;

    public int Port { get; private set; } = Ports.FindFreePort();

    /// <summary>The key with which the server encrypts secrets. If it is empty, the server generates one.</summary>
    public string MasterKey { get; init; } = "";

    /// <summary>The processor time that the server has used so far, in seconds.</summary>
    public double ProcessorSeconds
    {
        get
        {
            _process!.Refresh();
            return _process.TotalProcessorTime.TotalSeconds;
        }
    }

    /// <summary>The memory that the server uses, in bytes.</summary>
    public long MemoryBytes
    {
        get
        {
            _process!.Refresh();
            return _process.WorkingSet64;
        }
    }

    public void Start()
    {
        while (!TryStart()) Port++;
    }

    /// <returns>Whether the server is listening. If not, another program has taken its port.</returns>
    private bool TryStart()
    {
        var startInfo = new ProcessStartInfo("dotnet") { RedirectStandardOutput = true, RedirectStandardError = true };
        string[] arguments =
        [
            "exec", typeof(ServerHost).Assembly.Location,
            "--address", "127.0.0.1", "--port", $"{Port}",
            "--folder", folder,
            "--status", $"{int.MaxValue}", // a longer interval than .NET timers support
        ];
        foreach (var argument in arguments) startInfo.ArgumentList.Add(argument);
        startInfo.Environment["FENWAITH_MASTER_KEY"] = MasterKey;
        _process = Process.Start(startInfo)!;
        if (_process.StandardOutput.ReadLine() != null) return true;
        var reason = _process.StandardError.ReadToEnd();
        return reason.Contains($"Port {Port}", StringComparison.Ordinal) ? false : throw new InvalidOperationException(reason);
    }

    public void Kill()
    {
        _process!.Kill();
        _process.WaitForExit();
        _process.Dispose();
        _process = null;
    }

    public void Dispose()
    {
        if (_process != null) Kill();
    }
}
