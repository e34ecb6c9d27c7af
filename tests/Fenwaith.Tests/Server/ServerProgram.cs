using System.Diagnostics;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>The server as a separate process that can be killed at any moment and restarted in the same folder.</summary>
internal sealed class ServerProgram(string folder) : IDisposable
{
    private Process? _process;

    public int Port { get; private set; } = Ports.Free();

    /// <summary>The server's key. If it is empty, the server generates one.</summary>
    public string Key { get; init; } = "";

    /// <summary>Processor time used so far, in seconds.</summary>
    public double ProcessorSeconds
    {
        get
        {
            _process!.Refresh();
            return _process.TotalProcessorTime.TotalSeconds;
        }
    }

    /// <summary>Memory in use, in bytes.</summary>
    public long Memory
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

    /// <returns>Whether the server listens at its port. Another program may have taken that port.</returns>
    private bool TryStart()
    {
        var start = new ProcessStartInfo("dotnet") { RedirectStandardOutput = true, RedirectStandardError = true };
        string[] words =
        [
            "exec", typeof(ServerHost).Assembly.Location,
            "--address", "127.0.0.1", "--port", $"{Port}",
            "--folder", folder,
            "--status", $"{int.MaxValue}", // more seconds than .NET can wait at a time
        ];
        foreach (var word in words) start.ArgumentList.Add(word);
        start.Environment["FENWAITH_MASTER_KEY"] = Key;
        _process = Process.Start(start)!;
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
