using System.Diagnostics;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>A server in a separate process that reports its resource use.</summary>
internal sealed class ServerProcess : IDisposable
{
    public const string Verb = "serve", Rooms = "rooms", Relay = "relay";

    private readonly Process _process;

    public ServerProcess(string kind)
    {
        var start = CreateStartInfo(Verb, kind);
        start.RedirectStandardInput = start.RedirectStandardOutput = true;
        _process = Process.Start(start)!;
        Port = int.Parse(_process.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
    }

    public int Port { get; }

    /// <summary>Prepares to start this program again in another process, with other arguments.</summary>
    public static ProcessStartInfo CreateStartInfo(params string[] arguments)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, arguments);
        var isHosted = System.IO.Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet";
        if (isHosted) start.ArgumentList.Insert(0, typeof(ServerProcess).Assembly.Location);
        return start;
    }

    /// <summary>Returns the server's processor time in seconds, the bytes it has allocated, and the bytes of memory it uses.</summary>
    public (double Processor, double Allocated, double Memory) Used()
    {
        _process.StandardInput.WriteLine();
        var line = _process.StandardOutput.ReadLine()!;
        var figures = line.Split(' ').Select(static figure => double.Parse(figure, CultureInfo.InvariantCulture)).ToArray();
        return (figures[0], figures[1], figures[2]);
    }

    public void Dispose()
    {
        _process.StandardInput.Close();
        _process.WaitForExit();
    }

    /// <summary>The main method of the server process.</summary>
    public static int Serve(string kind)
    {
        using IDisposable server = kind == Relay ? new BareRelay() : new RoomHost(static _ => { }, new UncheckedAccounts());
        Console.WriteLine(server is RoomHost rooms ? rooms.Port : ((BareRelay)server).Port);
        while (Console.ReadLine() != null)
        {
            using var own = Process.GetCurrentProcess();
            var seconds = own.TotalProcessorTime.TotalSeconds;
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{seconds} {GC.GetTotalAllocatedBytes()} {own.WorkingSet64}"));
        }
        return 0;
    }
}
