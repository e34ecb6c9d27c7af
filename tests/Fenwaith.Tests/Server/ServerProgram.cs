using System.Diagnostics;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>The server's own program, which can be killed at any moment and starts again at the same place.</summary>
internal sealed class ServerProgram(string folder) : IDisposable
{
    private Process? _process;

    public int Port { get; private set; } = Ports.Free();

    /// <summary>Chosen by its host; none: the server draws one.</summary>
    public string Key { get; init; } = "";

    /// <summary>Seconds that it has worked so far.</summary>
    public double Processor
    {
        get
        {
            _process!.Refresh();
            return _process.TotalProcessorTime.TotalSeconds;
        }
    }

    /// <summary>Bytes that it holds.</summary>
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

    /// <returns>Whether it listens, and not another program at its port.</returns>
    private bool TryStart()
    {
        var start = new ProcessStartInfo("dotnet") { RedirectStandardOutput = true, RedirectStandardError = true };
        string[] words =
        [
            "exec", typeof(ServerHost).Assembly.Location,
            "--address", "127.0.0.1", "--port", $"{Port}",
            "--folder", folder,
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
