using System.Diagnostics;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>A server in a separate process that reports its resource use.</summary>
internal sealed class ServerProcess : IDisposable
{
    public const string LaunchArgument = "serve", RoomServerKind = "rooms", RelayKind = "relay";

    private readonly Process _process;

    public ServerProcess(string serverKind)
    {
        var startInfo = CreateStartInfo(LaunchArgument, serverKind);
        startInfo.RedirectStandardInput = startInfo.RedirectStandardOutput = true;
        _process = Process.Start(startInfo)!;
        Port = int.Parse(_process.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
    }

    public int Port { get; }

    /// <summary>Prepares to start this program again in another process, with other arguments.</summary>
    public static ProcessStartInfo CreateStartInfo(params string[] arguments)
    {
        var startInfo = new ProcessStartInfo(Environment.ProcessPath!, arguments);
        var isStartedByDotnet = System.IO.Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet";
        if (isStartedByDotnet) startInfo.ArgumentList.Insert(0, typeof(ServerProcess).Assembly.Location);
        return startInfo;
    }

    /// <summary>Returns the server's processor time in seconds, the bytes it has allocated, and the bytes of memory it uses.</summary>
    public (double ProcessorSeconds, double AllocatedBytes, double MemoryBytes) GetUsage()
    {
        _process.StandardInput.WriteLine();
        var line = _process.StandardOutput.ReadLine()!;
        var values = line.Split(' ').Select(static value => double.Parse(value, CultureInfo.InvariantCulture)).ToArray();
        return (values[0], values[1], values[2]);
    }

    public void Dispose()
    {
        _process.StandardInput.Close();
        _process.WaitForExit();
    }

    /// <summary>The main method of the server process.</summary>
    public static int RunServer(string serverKind)
    {
        using IDisposable server = serverKind == RelayKind ? new BareRelay() : new RoomHost(static _ => { }, new UncheckedAccounts());
        Console.WriteLine(server is RoomHost rooms ? rooms.Port : ((BareRelay)server).Port);
        while (Console.ReadLine() != null)
        {
            using var process = Process.GetCurrentProcess();
            var seconds = process.TotalProcessorTime.TotalSeconds;
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{seconds} {GC.GetTotalAllocatedBytes()} {process.WorkingSet64}"));
        }
        return 0;
    }
}
