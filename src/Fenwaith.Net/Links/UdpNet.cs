using System.Runtime.InteropServices;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>The real network, over UDP.</summary>
public sealed partial class UdpNet : INet
{
    /// <summary>Sets the Windows timer resolution to 1 ms. Otherwise, waits take up to 16 ms too long and delay every shot.</summary>
    static UdpNet()
    {
        if (OperatingSystem.IsWindows()) _ = TimeBeginPeriod(milliseconds: 1);
    }

    public UdpNet() => NetDebug.Logger ??= new SilentLogger();

    /// <summary>The local address on which servers listen; all addresses by default.</summary>
    public string Address { get; init; } = "0.0.0.0";

    /// <summary>Whether links have no threads and only work while events are taken, so that a process can have thousands.</summary>
    internal bool IsUpdatedManually { get; init; }

    public UdpServerLink Listen(int port) => UdpServerLink.Listen(Address, port); // port 0 picks a free one

    public ILink Connect(string address, int port, SignIn signIn) => UdpClientLink.Connect(address, port, signIn, IsUpdatedManually);

    ILink INet.Listen(int port) => Listen(port);

    [LibraryImport("winmm", EntryPoint = "timeBeginPeriod")]
    private static partial uint TimeBeginPeriod(uint milliseconds);

    /// <summary>Discards the library's log messages. Damaged datagrams, which anybody can send, would fill the console.</summary>
    private sealed class SilentLogger : INetLogger
    {
        public void WriteNet(NetLogLevel level, string text, params object[] arguments) { }
    }
}
