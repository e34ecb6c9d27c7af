using System.Runtime.InteropServices;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>The real network, over UDP.</summary>
public sealed partial class UdpNet : INet
{
    /// <summary>
    /// Sets the timer of Windows to 1 ms until the program ends. Otherwise waits end up to 16 ms late, and each shot with them. A game's
    /// window does the same, but servers and bot hosts have no window.
    /// </summary>
    static UdpNet()
    {
        if (OperatingSystem.IsWindows()) _ = TimeBeginPeriod(everyMilliseconds: 1);
    }

    public UdpNet() => NetDebug.Logger ??= new SilentLogger();

    /// <summary>The local address on which <see cref="Listen"/> opens its port; all addresses by default.</summary>
    public string Address { get; init; } = "0.0.0.0";

    /// <summary>
    /// Whether links have no threads and only work when events are taken from them, so that one process can simulate thousands of clients.
    /// </summary>
    internal bool IsManual { get; init; }

    /// <summary>Opens a port; 0 picks a free one.</summary>
    public UdpLink Listen(int port) => UdpLink.Listen(Address, port);

    public ILink Connect(string address, int port, SignIn signIn) => UdpLink.Connect(address, port, signIn, IsManual);

    ILink INet.Listen(int port) => Listen(port);

    [LibraryImport("winmm", EntryPoint = "timeBeginPeriod")]
    private static partial uint TimeBeginPeriod(uint everyMilliseconds);

    /// <summary>
    /// Discards the library's messages. Anybody can send damaged datagrams, and the messages about them would fill the console.
    /// </summary>
    private sealed class SilentLogger : INetLogger
    {
        public void WriteNet(NetLogLevel level, string text, params object[] arguments) { }
    }
}
